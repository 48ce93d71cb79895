using CSCommon.ClanWarRound1;
using CSCommon.SafeArea;
using CSCommon.SeasonStage.Data;
using CSCommon.Utilities;
using Ombrel.Simulation.Tests.Motion;

namespace Ombrel.Simulation.Tests.Objects;

public sealed class SafeAreaTests : IDisposable
{
    private const string Rows = """
        7|0|0|80000,0|0
        7|10000|0|40000,0|10000
        8|0|0|100000,100000|0
        8|0|4|60000,100000|1000
        8|0|0|20000,20000|1000
        """;

    private static readonly fix FrameTime = 0.1f;

    private readonly TestGame _game = new(("SafeArea", Rows), ("Misc", "14|1000,500,5000"));
    private readonly SafeAreaProxy _area;
    private readonly StageProxy _stage;

    public SafeAreaTests()
    {
        _area = _game.Get<SafeAreaProxy>();
        _stage = _game.Get<StageProxy>();
        _game.Get<GameStateProxy>().IsFinished = false;
        _game.Get<MapProxy>().Manager.SetCurrentMapData(TestMaps.Create(1, 200, 100, ""));
        _game.Facade.LogicFrame.SetRandomSeed(3);
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void ACircleShrinksWhenItsTimeComes()
    {
        Begin(7, circular: true);
        Assert.Equal((new fix3(100, 0, 50), new fix2(80, 80)), (_area.SafeAreaShape!.Center, _area.SafeAreaShape.Size));
        Assert.True(_area.IsInSafeArea(new fix3(139, 0, 50), 1, false));
        Assert.False(_area.IsInSafeArea(new fix3(139.1f, 0, 50), 1, false));
        Assert.Equal(0.25f, (float)_area.Intersect(new fix3(139.5f, 0, 50), 1), 0.001f);
        Assert.Equal(-10, (float)_area.GetMinDistance(new fix3(130, 0, 50)), 0.001f);

        Step(1);
        Assert.False(_area.IsFinals);
        _stage.Time = 10;
        Step(1);
        Assert.True(_area.IsFinals);
        Assert.Equal(79.6f, (float)_area.SafeAreaShape.Size.x, 0.001f);
        Step(100);
        Assert.Equal(new fix2(40, 40), _area.SafeAreaShape.Size);
        Assert.InRange((float)_area.GetMinDistance(_area.GetPointInPoison(0)), 0f, 20f);
    }

    [Fact]
    public void ARectangleKeepsTheBorderItIsTold()
    {
        Begin(8, circular: false);
        Step(1);
        // One phase a frame, also when several are due.
        Assert.Equal(new fix2(60, 100), _area.Current!.Size);
        Assert.True(_area.IsInSafeArea(new fix3(51, 0, 50), 1, true));
        for (int i = 0; i < 10; i++)
            _area.SafeAreaShape!.Update(FrameTime);
        Assert.Equal((new fix3(80, 0, 50), new fix2(60, 100)), (_area.SafeAreaShape!.Center, _area.SafeAreaShape.Size));
        Assert.True(_area.IsInSafeArea(new fix3(51, 0, 50), 1, true));
        Assert.False(_area.IsInSafeArea(new fix3(110, 0, 50), 1, true));
        Assert.Equal(new fix3(1, 0, 0), _area.GetDirectionToSafeArea(new fix3(20, 0, 50)));

        fix3 middle = _area.GetPointInSafeArea9Slice(0, [4]);
        Assert.InRange((float)middle.x, 70f, 90f);
        Assert.Equal(_area.SafeAreaShape.Center, _area.GetPointInSafeArea(30));
    }

    [Fact]
    public void WithoutAZoneTheMapAnswers()
    {
        Begin(0, circular: true);
        Assert.True(_area.IsSafeAreaDisabled);
        Assert.False(_area.IsFinals);
        Assert.True(_area.IsInSafeArea(new fix3(199, 0, 50), 0, false));
        Assert.False(_area.IsInSafeArea(new fix3(201, 0, 50), 0, true));
        Assert.Equal(fix3.zero, _area.GetPointInPoison(1));

        Begin(99, circular: true);
        Assert.True(_area.IsSafeAreaDisabled);
        Assert.Equal("Error 找不到毒圈配置， id：99", Assert.Single(_game.Complaints));
    }

    [Fact]
    public void TheNextPhaseCanBeForcedAndABattleStartsAnew()
    {
        Begin(7, circular: true);
        _area.ForceNextSafeArea();
        _area.ForceNextSafeArea();
        Assert.Equal(20, _area.Current!.Radius);
        _stage.Time = 10;
        Step(1);
        _area.ForceNextSafeArea();
        Assert.Equal("Error 强制进入下个毒圈错误，毒圈配置长度：2 请求进入索引：2", Assert.Single(_game.Complaints));

        _area.Clear();
        Begin(7, circular: true);
        Assert.Equal(40, _area.Current!.Radius);
    }

    [Fact]
    public void PoisonHurtsOnEntryAndThenEverySecond()
    {
        Begin(7, circular: true);
        var troop = new TestGroup(1, 5, 3, 3);
        troop.Followers.Add(new TestUnit(2, 5, 10, 0));
        troop.Followers.Add(new TestUnit(3, 100, 50, 0));
        troop.Leaders.Add(new TestUnit(4, 5, 10, 0));
        _area.AddGroup(troop);

        // Each hit on a unit draws once; heroes with soldiers and soldiers inside are spared.
        Step(1);
        Assert.True(troop.IsStayPoison);
        Assert.Equal(1, _game.Facade.LogicFrame.CallRandomTimes);
        Step(9);
        Assert.Equal(1, _game.Facade.LogicFrame.CallRandomTimes);
        Step(1);
        Assert.Equal(2, _game.Facade.LogicFrame.CallRandomTimes);
        Assert.Equal(1f, (float)troop.PoisonTime, 0.001f);

        troop.Position = new fix3(100, 0, 50);
        Step(1);
        Assert.False(troop.IsStayPoison);
    }

    private void Begin(int id, bool circular) =>
        _area.SetPoisonInfo(new StageStyleData.PoisonInfo { Id = id, IsCircular = circular, DamageToSoldier = 10, DamageToHero = 10 });

    private void Step(int frames)
    {
        for (int i = 0; i < frames; i++)
            _area.EnterFrame(FrameTime, new CsFrame());
    }
}
