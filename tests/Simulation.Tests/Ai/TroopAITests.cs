using CSCommon.Building;
using CSCommon.Building.Category;
using CSCommon.Building.Data;
using CSCommon.GroupAdapter;
using CSCommon.TroopsAI;
using CSCommon.TroopsAI.Data;
using static NSBehaviourTree.Node;

namespace Ombrel.Simulation.Tests.Ai;

public class TroopAITests
{
    private const int WakeUpSeconds = 10;

    // Always goes for the nearest enemy, always leaves the poison, never flees.
    private const string Fighter =
        "1|1|0|1000|0,1000,1000|0,1000|0,1000,1000|0,1000,1000|0|1000|0,1000,1000|0,1000,1000|0,1000,1000|0,1000,1000|1000|1000|"
        + "0,1000,1000|0,1000|0,1000,1000|0,1000,1000|0,1000,1000|0|1000|0,1000,1000|0,1000|0,1000,1000|0,1000,1000|0|1000|"
        + "0,1000,1000|0,1000|0,1000,1000|0,1000,1000|0|1000|0,1000,1000|0,1000|0,1000,1000|0,1000,1000|0,1000,1000|1000|"
        + "0,1000,1000|0,1000,1000|0,1000,1000|0|0,1000,1000|0|0,1000,1000|0|0,1000,1000|0,1000,1000|0|0,1000,1000";

    private const string Stage = "2|180000|1|1|0|0|0|60000|1000,1001|0|0|1|10000|1||0|0|0|||1000";

    [Fact]
    public void WhoPlaysAutomaticallyDoesSoAfterARevival()
    {
        using var game = new TestGame();
        new BattleDriver(game.Facade).Enter(BattleDriver.Sample("season"));
        TroopsProxy troops = game.Get<TroopsProxy>();
        uint id = troops.Manager.MyTroop!.Id;
        troops.SwitchAutoState(troops.Manager.MyTroop);
        game.Get<StageProxy>().Revive(id, 0, StageProxy.RevivePositionEnum.Default, 0);
        Assert.True(troops.Manager.GetTroopData(id)!.IsAutomatic);
    }

    [Fact]
    public void RobotsSleepThenHuntEachOtherToTheEnd()
    {
        string first = PlayTwoRobots();
        Assert.Equal(first, PlayTwoRobots());
    }

    /// <summary>The state after the battle, draws included.</summary>
    private static string PlayTwoRobots()
    {
        using var game = new TestGame(("AI", Fighter), ("SeasonStage", Stage), ("Robot", "1|1||1|1"));
        var driver = new BattleDriver(game.Facade);
        driver.Enter(BattleDriver.Sample("season"));
        TroopsProxy troops = game.Get<TroopsProxy>();
        TroopData a = troops.Manager.Troops[0], b = troops.Manager.Troops[1];
        troops.SwitchAutoState(a);
        Assert.True(a.IsControlByAI && b.IsControlByAI);

        (fix3, fix3) start = (a.Position, b.Position);
        driver.Play(WakeUpSeconds * 10 - 1);
        Assert.Equal(start, (a.Position, b.Position));
        driver.Play(2);
        Assert.NotEqual(start, (a.Position, b.Position));

        bool chased = false, fought = false;
        Limited.While(() => !driver.IsFinished, () =>
        {
            driver.Play(1);
            bool areTargets = a.Target == b && b.Target == a;
            chased |= areTargets && !a.IsAttacking && !a.IsStatic;
            fought |= areTargets && a.IsAttacking && b.IsAttacking;
        });
        Assert.True(chased && fought);
        Assert.True(a.IsDead != b.IsDead);
        Assert.Empty(game.Complaints);
        return $"{driver.Result} {game.Get<GameStateProxy>().Manager.CallRandomTimes} {a.Position} {b.Position}";
    }

    /// <summary>The handler by itself: picking things up never fails, so no robot's tree gives it a turn.</summary>
    [Fact]
    public void WhoIsWoundedLooksForASpringAndStaysInIt()
    {
        using var game = new TestGame(("AI", Fighter), ("SeasonStage", Stage), ("Robot", "1|1||1|1"));
        var driver = new BattleDriver(game.Facade);
        driver.Enter(BattleDriver.Sample("season"));
        TroopsProxy troops = game.Get<TroopsProxy>();
        TroopData troop = troops.Manager.Troops[0];
        troops.RemoveAliveTroop(troops.Manager.Troops[1]);
        troop.Position = new fix3(15, 0, 11);
        BuildingProxy buildings = game.Get<BuildingProxy>();
        var placed = new BuildingGroupData(new(["1", "4000", "", "3000,1000", ""]));
        BuildingBase spring = buildings.SpawnBuilding(placed, buildings.Manager.GetBuildingConfig(3), new fix3(15, 0, 23), null, true)!;
        TroopsAIProxy ai = game.Get<TroopsAIProxy>();
        var behaviour = new TroopBehaviour(ai);
        behaviour.Init(troop, ai.Manager.GetAIConfig(1)!);
        var handler = new SpringWaterHandler(behaviour, troops);
        driver.Play(20);
        Wound(0.9f);
        Assert.Equal(StatusEnum.Failure, handler.Execute());
        Wound(0.5f);
        driver.Play(20);
        Assert.Equal(StatusEnum.Running, handler.Execute());
        Limited.While(() => !spring.Contains(troop), () => driver.Play(1));
        Assert.True(handler.IsStayInSpringWater);
        Assert.Equal(StatusEnum.Running, handler.Execute());
        Assert.True(troop.IsStatic);

        void Wound(fix share)
        {
            foreach (RoleData role in troop.GetAllRoles())
                role.Hp = role.MaxHp * share;
            game.Get<GroupAdapterProxy>().UpdateGroupPower(troop, false);
        }
    }

    [Theory]
    // One zone list, one value, the factor against troops and against monsters.
    [InlineData("0,500,1000;500,1000,2000", 400, 1000, 1000)]
    [InlineData("0,500,1000;500,1000,2000", 500, 2000, 2000)]
    [InlineData("0,500,1000;500,1000,2000", 7000, 2000, 2000)]
    [InlineData("0,1000,500,800", 100, 500, 800)]
    public void AChanceFollowsTheRangeOfTheSituation(string zones, int value, int forTroop, int forMonster)
    {
        using var game = new TestGame();
        string[] cells = Fighter.Split('|');
        cells[4] = zones;
        cells[2] = "1000";
        TroopAIData.Zone[]? power = new TroopAIData(new(cells)).Threat.Power;
        Assert.Equal((fix)forTroop / 1000, TroopAIData.GetZone(power, (fix)value / 1000, true));
        Assert.Equal((fix)forMonster / 1000, TroopAIData.GetZone(power, (fix)value / 1000, false));
    }

    [Fact]
    public void ScoresFallBackToTheLastRange()
    {
        using var game = new TestGame();
        var scale = new TroopAIComprehensiveScale(new(["1", "0,2,1,3;2,5,2,1", "3,3,1,1", "0,5,5;1,4,4", "0,1,1,1", "0"]));
        Assert.Equal((1, 3), Points(1, scale.AttackerCount));
        Assert.Equal((2, 1), Points(9, scale.AttackerCount));
        Assert.Equal(new(3, 4, 1, 1), scale.Ranking[0]);
        Assert.Equal((4, 4), Points(0, scale.AliveAI));
        Assert.Equal(2, game.Complaints.Count);

        static (int, int) Points(int value, TroopAIComprehensiveScale.Score[] scores)
        {
            TroopAIComprehensiveScale.Score score = TroopAIComprehensiveScale.GetScore(value, scores);
            return (score.RunAway, score.Attack);
        }
    }

    [Fact]
    public void RobotPowersLieAroundTheStandard()
    {
        using var game = new TestGame(("Misc", "109|0,1000,2000|\n115|900,1100|\n134|1000|"));
        TroopsAIManager manager = game.Get<CSCommon.TroopsAI.TroopsAIProxy>().Manager;
        var random = new FixRandom(7);
        List<long> powers = manager.GetRobotsPower(random, 200, 100_000, 900_000, null, 0, out int noobCount);
        Assert.Equal((200, 0), (powers.Count, noobCount));
        Assert.Single(powers, power => power == 900_000);
        Assert.All(powers.Where(power => power != 900_000), power => Assert.True(power is >= 89_900 and <= 109_900 && power % 100 == 0));

        manager.GetRobotsPower(random, 5, 100_000, 0, null, 9, out noobCount);
        Assert.Equal(2, noobCount);
    }
}
