using Motion;

namespace Ombrel.Simulation.Tests.Motion;

public sealed class MotionHandlerTests : IDisposable
{
    private static readonly fix FrameTime = 0.1f;

    private readonly TestGame _game = new();
    private readonly MotionHandler _handler;
    private readonly Queue<IMovable> _active = [];
    private readonly List<(bool Reached, uint Id)> _ends = [];
    private readonly MotionProxy.MotionParams _params = new();

    public MotionHandlerTests()
    {
        MapProxy maps = _game.Get<MapProxy>();
        maps.Manager.SetCurrentMapData(TestMaps.Field());
        _handler = new MotionHandler(maps);
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void AThingArrivesExactlyAndIsStaticAgain()
    {
        var thing = new TestThing { Position = new fix3(10, 0, 15), Speed = 4 };
        Move(thing, Pattern.Destination, to: new fix3(30, 0, 15));
        Assert.False(thing.IsStatic);

        Step(49);
        Assert.Empty(_ends);
        Assert.InRange((float)thing.Position.x, 29.59f, 29.61f);
        Step(1);
        Assert.Equal([(true, 1u)], _ends);
        Assert.Equal(new fix3(30, 0, 15), thing.Position);
        Assert.True(thing.IsStatic);
        Assert.False(_handler.IsMovingPub(thing));
    }

    [Theory]
    [InlineData(Ease.None, 0.1f)]
    [InlineData(Ease.Out, 0.271f)]
    [InlineData(Ease.In, 0.001f)]
    public void PushesTakeTheirTimeWithEasing(Ease ease, float afterOneStep)
    {
        var thing = new TestThing { Position = new fix3(5, 0, 5) };
        Move(thing, Pattern.Straight, direction: fix3.right, distance: 10, duration: 1, ease: ease);
        Step(1);
        Assert.Equal(5 + 10 * afterOneStep, (float)thing.Position.x, 0.01f);
        Step(9);
        Assert.Equal(new fix3(15, 0, 5), thing.Position);
        Assert.Single(_ends);
    }

    [Fact]
    public void ADelayedMovementStartsWhereTheThingIsThen()
    {
        var thing = new TestThing { Position = new fix3(5, 0, 5) };
        Move(thing, Pattern.Straight, direction: fix3.right, distance: 10, duration: 1, delay: FrameTime * 2);
        Step(1);
        Assert.Empty(_active);
        thing.Position = new fix3(8, 0, 5);
        Step(1);
        Assert.Equal(new fix3(8, 0, 5), thing.Position);
        Step(10);
        Assert.Equal(new fix3(18, 0, 5), thing.Position);
    }

    [Fact]
    public void TheMapHoldsWalkersButNotThrownThings()
    {
        var walker = new TestThing { Id = 1, Position = new fix3(38, 0, 15), Speed = 100, Radius = fix.Half };
        var free = new TestThing { Id = 2, Position = new fix3(38, 0, 15), Speed = 100, IgnoreMapLimit = true };
        Move(walker, Pattern.Direction, direction: fix3.right);
        Move(free, Pattern.Destination, to: new fix3(80, 0, 15));
        Step(1);
        Assert.Equal(new fix3(38.5f, 0, 15), walker.Position);
        Assert.InRange((float)free.Position.x, 47.9f, 48.1f);
    }

    [Fact]
    public void ChasersFollowUntilTheyMayStop()
    {
        var prey = new TestThing { Id = 9, Position = new fix3(10, 2, 10) };
        var chaser = new TestThing { Id = 1, Speed = 200 };
        Move(chaser, Pattern.Chase, target: prey, autoStop: false);
        Step(1);
        prey.Position = new fix3(12, 2, 10);
        Step(1);
        Assert.Equal(prey.Position, chaser.Position);
        Assert.Empty(_ends);

        Move(chaser, Pattern.Chase, target: prey);
        Step(1);
        Assert.Equal([(false, 1u), (true, 1u)], _ends);
    }

    [Fact]
    public void ThrownThingsFlyAnArcAndLand()
    {
        var thing = new TestThing { Position = new fix3(5, 1, 5) };
        Move(thing, Pattern.Parabola, to: new fix3(15, 0, 5), duration: 1, wave: new fix2(fix.Half, 2));
        Step(5);
        Assert.Equal(7, (float)thing.Position.z, 0.01f);
        Assert.Equal(0, thing.Position.y);
        Step(5);
        Assert.Equal(15, (float)thing.Position.x, 0.01f);
        Assert.Single(_ends);
    }

    [Fact]
    public void OrbitsAndCurvesFollowTheirTarget()
    {
        var sun = new TestThing { Id = 9, Position = new fix3(20, 1, 15) };
        var moon = new TestThing { Id = 1 };
        _params.AngularSpeed = fix.PiOver2 / FrameTime;
        Move(moon, Pattern.Satellite, target: sun, distance: 3, keep: true);
        Step(1);
        Assert.Equal(18, (float)moon.Position.z, 0.001f);

        var dart = new TestThing { Id = 2, Position = new fix3(5, 0, 5), Speed = 10 };
        _params.DeflectionDirection = fix3.forward;
        _params.DeflectionStrength = 5;
        _params.DeflectionAttenuation = 1;
        Move(dart, Pattern.Curve, to: new fix3(15, 0, 5), keep: true);
        Step(1);
        Assert.InRange((float)dart.Position.z, 5.4f, 5.5f);
        Step(20);
        Assert.Equal(new fix3(15, 0, 5), dart.Position);
    }

    [Fact]
    public void ThingsAreSteppedByTheirUnsignedIds()
    {
        foreach (uint id in new[] { 7u, 1u << 31, 3u })
            Move(new TestThing { Id = id }, Pattern.Direction, direction: fix3.right);
        Step(1);
        Assert.Equal([3u, 7u, 1u << 31], _active.Select(thing => thing.Id));
    }

    [Fact]
    public void CallbacksMayStartAndStopMovements()
    {
        var second = new TestThing { Id = 2, Position = new fix3(5, 0, 5), Speed = 1 };
        Move(second, Pattern.Destination, to: new fix3(20, 0, 5));

        var first = new TestThing { Id = 1, Position = new fix3(5, 0, 5), Speed = 1 };
        _params.Clear();
        _params.Source = first;
        _params.Pattern = Pattern.Destination;
        _params.Destination = first.Position;
        _params.EndCallback = (_, _) =>
        {
            Move(first, Pattern.Direction, direction: fix3.right);
            _handler.Stop(second);
            Move(second, Pattern.Direction, direction: fix3.forward);
        };
        _handler.Move(_params);

        // What begins in a step moves from the next one on, also when the old movement was still to come.
        Step(1);
        Assert.Equal([(false, 2u)], _ends);
        Assert.Equal((new fix3(5, 0, 5), new fix3(5, 0, 5)), (first.Position, second.Position));
        Step(1);
        Assert.True(first.Position.x > 5 && second.Position.z > 5);
    }

    [Fact]
    public void StopAndClearEndMovements()
    {
        var thing = new TestThing { IsStatic = false };
        Assert.False(_handler.Stop(thing));
        Assert.True(thing.IsStatic);

        Move(thing, Pattern.Direction);
        Assert.True(_handler.Stop(thing));
        Move(thing, Pattern.Direction);
        _handler.Clear();
        Assert.False(_handler.IsMovingPub(thing));
        Assert.Equal([(false, 1u)], _ends);
    }

    private void Step(int frames)
    {
        for (int i = 0; i < frames; i++)
        {
            _active.Clear();
            _handler.Update(FrameTime, _active);
        }
    }

    private void Move(
        TestThing thing, Pattern pattern, fix3 to = default, fix3 direction = default, fix distance = default,
        fix duration = default, fix delay = default, Ease ease = Ease.None, TestThing? target = null,
        bool autoStop = true, fix2 wave = default, bool keep = false)
    {
        if (!keep)
            _params.Clear();
        _params.Source = thing;
        _params.Pattern = pattern;
        _params.Destination = to;
        _params.Direction = direction;
        _params.Distance = distance;
        _params.Duration = duration;
        _params.Delay = delay;
        _params.Ease = ease;
        _params.Target = target;
        _params.AutoStop = autoStop;
        _params.Wave = wave;
        _params.EndCallback = (reached, source) => _ends.Add((reached, source.Id));
        _handler.Move(_params);
    }
}
