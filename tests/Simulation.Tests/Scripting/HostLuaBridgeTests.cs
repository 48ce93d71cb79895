using CSCommon.Scripting;

namespace Ombrel.Simulation.Tests.Scripting;

/// <summary>What the battle's words to the scripts carry.</summary>
public sealed class HostLuaBridgeTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly HeardScripts _scripts = new();

    public HostLuaBridgeTests()
    {
        new BattleDriver(_game.Facade).Enter(BattleDriver.Sample("duel"));
        HostLuaBridge.Functions = _scripts;
    }

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData(2.75, 2)]
    [InlineData(0, 0)]
    public void AngerIsAWholeNumberOfTheObservedTroop(double anger, long expected)
    {
        List<TroopData> troops = _game.Get<TroopsProxy>().Manager.Troops;
        TroopData own = troops.Single(troop => troop.IsObserved), other = troops.Single(troop => !troop.IsObserved);
        var hero = (HeroData)own.MainLeader!;
        hero.Anger = anger;
        HostLuaBridge.UpdateAnger(hero);
        HostLuaBridge.UpdateAnger((HeroData)other.MainLeader!);
        Assert.Equal([$"UpdateAnger {hero.SkillSlotIndex} {expected} False"], _scripts.Heard);
    }

    [Fact]
    public void ClockNeverFallsBelowZero()
    {
        HostLuaBridge.UpdateStageTime(-3f);
        HostLuaBridge.UpdateStageTime(1.5f);
        Assert.Equal(["UpdateStageTime 0", "UpdateStageTime 1.5"], _scripts.Heard);
    }
}
