using CSCommon.UltraRapidFire;

namespace Ombrel.Simulation.Tests.Modes;

public class RapidFireTests
{
    private const string Row = "7|300000|1002|20000||10000|10|0|1|5000,8000|0||0|0|0|0|0,0";

    private static (BattleDriver Driver, TroopData Mine) Enter(TestGame game, CsPworldType type, string row = Row)
    {
        CsPworldEnterRes response = BattleDriver.Sample("rapid-fire");
        (response.Req.Type, response.Req.DefId) = (type, 7);
        response.Players[0].State = PworldPlayerState.PpsOnline;
        var driver = new BattleDriver(game.Facade);
        driver.Enter(response);
        return (driver, game.Get<TroopsProxy>().Manager.MyTroop!);
    }

    [Fact]
    public void AngerComesOnceASecond()
    {
        using var game = new TestGame(("UltraRapidFire", Row));
        (BattleDriver driver, TroopData mine) = Enter(game, CsPworldType.PworldtypeUrf);
        HeroData hero = mine.Heroes[0];
        fix start = hero.Anger;
        var anger = new List<int>();
        for (int frame = 1; frame <= 30; frame++)
        {
            driver.Play(1);
            if (frame % 10 is 9 or 0)
                anger.Add((int)(hero.Anger - start));
        }
        Assert.Equal([0, 10, 10, 20, 20, 30], anger);
    }

    [Fact]
    public void NobodyStaysDead()
    {
        using var game = new TestGame(("UltraRapidFire", Row));
        (BattleDriver driver, TroopData mine) = Enter(game, CsPworldType.PworldtypeUrf);
        TroopsManager troops = game.Get<TroopsProxy>().Manager;
        var waits = new List<int>();
        for (int death = 0; death < 3; death++)
        {
            game.Kill(troops.GetTroopData(mine.Id)!);
            waits.Add(Limited.While(() => troops.GetTroopData(mine.Id) is not { IsDead: false }, () => driver.Play(1)) / 10);
        }
        Assert.Equal([5, 8, 5], waits);
    }

    /// <summary>Two camps with one score: the first to have it wins.</summary>
    [Fact]
    public void TheTournamentCountsDefeatedTroops()
    {
        using var game = new TestGame(("UltraRapidFire", Row.Replace("|10|0|1|", "|10|5|1|")), ("Misc", "143|3000"));
        (BattleDriver driver, TroopData mine) = Enter(game, CsPworldType.PworldtypeTournamentUrfMatch);
        UltraRapidFireProxy mode = game.Get<UltraRapidFireProxy>();
        TroopData other = game.Get<TroopsProxy>().Manager.Troops.First(troop => troop.Camp != mine.Camp);
        driver.Play(1);
        mode.KillTroop(other, mine);
        driver.Play(1);
        mode.KillTroop(mine, other);
        Assert.Equal(3, game.Get<StageProxy>().GetScoreInfo(mine.Camp)!.Score);
        mode.TimeUp();
        Assert.Equal(new CsPworldLeaveCentralMatchOfTournament { Rank = 2, KillNum = 1, Point = 1 }, driver.Result.CentralMatchOfTournament);
    }
}
