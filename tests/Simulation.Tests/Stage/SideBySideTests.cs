using Ombrel.Kernal;

namespace Ombrel.Simulation.Tests.Stage;

public class SideBySideTests
{
    private const int Frames = 400;

    /// <summary>Nothing of a battle is shared: two that are played in turn are those of two processes.</summary>
    [Theory]
    [InlineData("season", "tower-defence")]
    [InlineData("rift", "black-hole")]
    [InlineData("mid-road", "clan-guardian")]
    [InlineData("equipment", "simulation")]
    [InlineData("bounty", "bounty")]
    public void TwoBattlesInOneProcess(string one, string other)
    {
        using var game = new TestGame();
        using var second = new GameFacade();
        BattleTrace[] together = Play((game.Facade, one), (second, other));
        Assert.Null(Play((game.Facade, one))[0].DifferenceTo(together[0]));
        Assert.Null(Play((second, other))[0].DifferenceTo(together[1]));
    }

    /// <summary>What round it is stays a battle's own affair: the monsters of its first are no stronger for another's last.</summary>
    [Fact]
    public void TheLastRoundOfAnotherBattleMakesNoMonsterStronger()
    {
        using var game = new TestGame(
            ("RogueAbilityDefCategory", "900|0|0|x|1|1|1|1|1||||0|901|0||1"), ("CustomAbilityDefCategory", "901|SlowPlay|0.5"),
            ("TowerDefenceStageDef", "1|1|2|1|0|0|\n1|2|2|1|0|0|\n3|1|2|1|0|0|"));
        CsPworldEnterRes response = BattleDriver.Sample("tower-defence");
        response.PworldRoom.RoomInfo.Day = 1;
        response.PworldRoom.RoomInfo.Rooms[0].Skills.Add(new CsPworldRoomSkill { SkillId = 900, Count = 1, Day = 1, Effect = 1 });
        var driver = new BattleDriver(game.Facade);
        driver.Enter(response);
        driver.Play(5);
        using var second = new GameFacade();
        var other = new BattleDriver(second);
        other.Enter(BattleDriver.Sample("gold-dungeon"));
        other.Play(5);
        driver.Play(60);
        MonsterGroupData[] wave = [.. game.Get<WildMonsterProxy>().Manager.Groups.Where(group => group.DamageExt != null)];
        Assert.NotEmpty(wave);
        Assert.All(wave, group => Assert.Equal(fix.Zero, group.MainLeader!.Attribute.IncDamage));
    }

    private static BattleTrace[] Play(params (GameFacade Facade, string Sample)[] battles)
    {
        BattleDriver[] drivers = [.. battles.Select(battle => new BattleDriver(battle.Facade))];
        BattleTrace[] traces = [.. battles.Select(_ => new BattleTrace())];
        for (int i = 0; i < battles.Length; i++)
            drivers[i].Enter(BattleDriver.Sample(battles[i].Sample));
        for (int frame = 0; frame < Frames; frame++)
        {
            for (int i = 0; i < battles.Length; i++)
            {
                if (drivers[i].Play(1) > 0 && frame % 10 == 0)
                    traces[i].Take(battles[i].Facade);
            }
        }
        foreach (BattleDriver driver in drivers)
            driver.Leave();
        return traces;
    }
}
