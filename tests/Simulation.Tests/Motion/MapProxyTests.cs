namespace Ombrel.Simulation.Tests.Motion;

public sealed class MapProxyTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly MapProxy _maps;

    public MapProxyTests()
    {
        _maps = _game.Get<MapProxy>();
        _game.Facade.LogicFrame.SetRandomSeed(1);
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void EnteringAndLeavingAMapIsAnnounced()
    {
        var heard = new List<(string, object?)>();
        _game.Facade.AddEventListener(MEventType.EnterScene, args => heard.Add(("enter", ((MEventArgs)args).Data)), 0);
        _game.Facade.AddEventListener(MEventType.ExitScene, args => heard.Add(("exit", ((MEventArgs)args).Data)), 0);

        _maps.EnterScene(1001);
        MapData map = _maps.Manager.Current;
        map.NewSize = new fix2(20, 20);
        _maps.EnterScene(1001);
        Assert.Equal(new fix2(20, 20), map.Size);
        _maps.ExitScene();
        _maps.ExitScene();
        Assert.Null(_maps.Manager.Current);
        Assert.Equal([("enter", map), ("enter", map), ("exit", map)], heard);

        _maps.EnterScene(77);
        Assert.Null(_maps.Manager.Current);
        Assert.Equal(3, heard.Count);
        Assert.Single(_game.Complaints);
    }

    [Fact]
    public void RandomPointsTakeAFixedNumberOfDraws()
    {
        _maps.Manager.SetCurrentMapData(TestMaps.Field());
        for (int i = 0; i < 50; i++)
        {
            fix3 point = _maps.GetPointInMap(2);
            Assert.True(point.x >= 3 && point.x < 37 && point.z >= 3 && point.z < 27);
        }
        Assert.Equal(100, Draws());

        Assert.True(_maps.GetPointInMap(1, 2, out _));
        Assert.Equal(2, Draws());

        var center = new fix3(20, 0, 15);
        Assert.Equal(5, (float)fix3.Distance(center, _maps.GetRandomPoint(center, 5, 5, 0)), 0.001f);
        Draws();

        // Nothing is free: the centre has to do.
        _game.Get<MotionProxy>().AddStaticCollider(new fix2(40, 30), "2000,20000,15000,40000,30000");
        Assert.Equal(center, _maps.GetRandomPoint(center, new fix2(2, 2), new fix2(10, 10), 1));
        Assert.Equal(33, Draws());
    }

    private int Draws()
    {
        int draws = _game.Facade.LogicFrame.CallRandomTimes;
        _game.Facade.LogicFrame.CallRandomTimes = 0;
        return draws;
    }

    [Fact]
    public void AMapsDataIsKeptByName()
    {
        MapConfigLoader.Read([2, 1, (byte)'a', 3, 0, 0, 0, 7, 8, 9, 2, .. "bc"u8, 0, 0, 0, 0]);
        Assert.Equal([7, 8, 9], MapConfigLoader.Load("a")!);
        Assert.Empty(MapConfigLoader.Load("bc")!);

        int loaded = 0;
        MapConfigLoader.Preload(1203, id => loaded = id);
        Assert.Equal(1203, loaded);
        Assert.Null(MapConfigLoader.Load("a"));

        // A length beyond the end, and a name that stands there twice.
        MapConfigLoader.Read([3, 1, (byte)'a', 1, 0, 0, 0, 5, 1, (byte)'a', 1, 0, 0, 0, 6, 1, (byte)'b', 255, 255, 255, 127, 1]);
        Assert.Equal([5], MapConfigLoader.Load("a")!);
        Assert.Equal([1], MapConfigLoader.Load("b")!);
    }
}
