using CSCommon.ArenaTop;

namespace Ombrel.Simulation.Tests.Stage;

/// <summary>Battles of one line-up against another, round by round.</summary>
public sealed class RoundBattleTests : IDisposable
{
    private readonly TestGame _game = new(("ArenaTopRobotDef", "9|5000|1,1|Irma|3"));
    private readonly HeardScripts _scripts = new();
    private readonly BattleDriver _driver;

    public RoundBattleTests()
    {
        HostLuaBridge.Functions = _scripts;
        _driver = new BattleDriver(_game.Facade);
    }

    public void Dispose() => _game.Dispose();

    private List<TroopData> Troops => _game.Get<TroopsProxy>().Manager.Troops;

    private IEnumerable<string> Rounds => _scripts.Heard
        .Where(call => call.StartsWith("Wave"))
        .Select(call => call.StartsWith("WaveStart") ? call[..11] : call);

    private void Enter(string sample, Action<CsPworldEnterRes>? change = null)
    {
        CsPworldEnterRes response = BattleDriver.Sample(sample);
        change?.Invoke(response);
        _driver.Enter(response);
    }

    [Fact]
    public void TheFallenSideBringsItsNextLineupAndTheSurvivorFightsOn()
    {
        Enter("arena-mine", response => response.Req.AidefId = 9);
        TroopData mine = Troops[0];
        mine.Heroes[0].Hp = 1000;
        mine.Position = new fix3(3, 0, 3);
        _game.Kill(Troops[1]);

        _driver.Play(9);
        Assert.Equal(["WaveStart 0", "WaveEnd 0 2"], Rounds);
        _driver.Play(1);
        Assert.Equal(["WaveStart 0", "WaveEnd 0 2", "WaveStart 1"], Rounds);
        Assert.Equal(2, Troops.Count);
        Assert.Same(mine, Troops[0]);
        Assert.Equal(_game.Get<StageProxy>().SpawnPointAt(0), mine.Position);
        Assert.InRange(mine.Heroes[0].HpForLua, 1, 1000);

        _game.Kill(Troops[1]);
        Assert.True(_driver.IsFinished);
        CsPworldLeaveArenaMine result = _driver.Result.ArenaMine;
        Assert.True(result.IsWin);
        Assert.Equal([true, true], result.Rounds.Select(round => round.IsWin));
        Assert.Equal([2, 2], result.Rounds.Select(round => round.HerosSelf.Count));
        Assert.Equal([2, 2], result.Rounds.Select(round => round.HerosEnemy.Count));
    }

    [Fact]
    public void AnEnemyThatSurvivesFightsOnFromItsOwnSide()
    {
        Enter("arena-mine", response => response.Req.AidefId = 9);
        TroopData enemy = Troops[1];
        enemy.Position = new fix3(3, 0, 3);
        _game.Kill(Troops[0]);
        _driver.Play(10);
        Assert.Equal(_game.Get<StageProxy>().SpawnPointAt(1), enemy.Position);
    }

    [Fact]
    public void WhenBothFallBothBringTheirNextLineup()
    {
        Enter("arena-mine", response => response.Req.AidefId = 9);
        List<TroopData> first = [.. Troops];
        first.ForEach(_game.Kill);
        _driver.Play(30);
        Assert.Equal(2, Troops.Count);
        Assert.All(Troops, troop => Assert.False(troop.IsDead || first.Contains(troop)));
        Assert.False(_driver.IsFinished);
    }

    /// <summary>Sides: b and r fall, t is the end of the time. The result names each round's winners.</summary>
    [Theory]
    [InlineData(true, "b r b b", "r b r r", "r")]
    [InlineData(true, "r r r", "b b b", "b")]
    [InlineData(true, "b t", "r r", "r")]
    [InlineData(true, "t", "b", "b")]
    [InlineData(false, "r r", "b b", "b")]
    [InlineData(false, "r b b", "b r r", "r")]
    public void ChampionshipRules(bool teamMode, string fallen, string rounds, string winner)
    {
        Enter("championship", response => response.ArenaCham = new() { TeamMode = teamMode });
        foreach (string side in fallen.Split(' '))
        {
            if (side == "t")
                _game.Get<StageProxy>().TimeUp();
            else
                _game.Kill(Troops.Find(troop => troop.Camp == Config.BlueCamp == (side == "b"))!);
            _driver.Play(10);
        }
        Assert.True(_driver.IsFinished);
        CsPworldLeaveArenaCham result = _driver.Result.ArenaCham;
        Assert.Equal(winner, Winner(result.LeftWin, result.RightWin));
        Assert.Equal(rounds, string.Join(' ', result.Rounds.Select(round => Winner(round.LeftWin, round.RightWin))));
    }

    /// <summary>A hero that still fights its last skill falls with the round, not with the next one.</summary>
    [Fact]
    public void LastSkillsEndWithTheirRound()
    {
        Enter("championship");
        SkillData skill = SkillRow.Record(SkillRow.Attack(200, (1, "0"), (29, "1000,9000")));
        foreach (HeroData hero in Troops[0].Heroes)
            _game.Get<FightProxy>().StartDeathSkill(hero, skill);
        _game.Kill(Troops[0]);
        Assert.False(Troops[0].IsDead);
        _game.Kill(Troops[1]);
        _driver.Play(35);
        _game.Kill(Troops[1]);
        Assert.Equal(2, _driver.Result.ArenaCham.Rounds.Count);
    }

    [Fact]
    public void ADrawWhenNobodyHasALineupLeft()
    {
        Enter("championship", response =>
        {
            foreach (CsPworldPlayer player in response.Players)
            {
                while (player.Info.Formation.Count > 1)
                    player.Info.Formation.RemoveAt(1);
            }
        });
        _game.Kill(Troops[1]);
        _driver.Play(20);
        CsPworldLeaveArenaCham result = _driver.Result.ArenaCham;
        Assert.Equal("-", Winner(result.LeftWin, result.RightWin));
        Assert.Equal(["b", "-", "-"], result.Rounds.Select(round => Winner(round.LeftWin, round.RightWin)));
    }

    [Fact]
    public void ALineupWithoutHeroesIsBeatenAtOnce()
    {
        Enter("championship", response =>
        {
            response.ArenaCham = new() { TeamMode = true };
            response.Players[1].Info.Formation[1].FormationItems.Clear();
        });
        _game.Kill(Troops[1]);
        _driver.Play(20);
        Assert.False(_driver.IsFinished);
        _game.Kill(Troops[1]);
        Assert.True(_driver.Result.ArenaCham.LeftWin);
        Assert.Equal(3, _driver.Result.ArenaCham.Rounds.Count);
    }

    /// <summary>As soon as a fallen one does.</summary>
    [Fact]
    public void AnEmptyFirstLineupGivesWayInTenFrames()
    {
        Enter("championship", response => response.Players[1].Info.Formation[0].FormationItems.Clear());
        _driver.Play(9);
        Assert.Single(Troops, troop => !troop.IsDead);
        _driver.Play(1);
        Assert.Equal(2, Troops.Count(troop => !troop.IsDead));
    }

    /// <summary>Whichever of the two people sits here.</summary>
    [Theory]
    [InlineData("duel", 0)]
    [InlineData("duel", 1)]
    [InlineData("duel-plus", 0)]
    [InlineData("duel-plus", 1)]
    public void NobodyWinsADuelByTheClock(string sample, int player)
    {
        Enter(sample, response =>
        {
            response.Players[1].State = response.Players[0].State;
            response.Uin = response.Players[player].Uin;
        });
        _game.Get<StageProxy>().TimeUp();
        Assert.True(_driver.IsFinished);
        Assert.False(_driver.Result.Duel.IsWin);
    }

    private static string Winner(bool left, bool right) => left ? "b" : right ? "r" : "-";

    /// <summary>Two people watch one battle, each from his own side, and one of them wins it.</summary>
    [Theory]
    [InlineData("duel")]
    [InlineData("duel-plus")]
    [InlineData("clan-league")]
    [InlineData("sand-table")]
    [InlineData("championship")]
    public void TwoPeopleSeeOneBattle(string sample)
    {
        CsPworldEnterRes response = BattleDriver.Sample(sample);
        response.Players[1].State = response.Players[0].State;
        (BattleTrace first, CsPworldLeaveReq one) = PlayAs(0);
        (BattleTrace second, CsPworldLeaveReq other) = PlayAs(1);
        Assert.Null(first.DifferenceTo(second));
        if (one.Duel != null)
            Assert.NotEqual(one.Duel.IsWin, other.Duel.IsWin);
        else
            Assert.Equal(one, other);

        (BattleTrace, CsPworldLeaveReq) PlayAs(int player)
        {
            response.Uin = response.Players[player].Uin;
            var trace = new BattleTrace { WithoutModes = true };
            _game.Facade.LogicFrame.ResetVerification(response);
            for (int i = 0; i < 4000 && !_driver.IsFinished; i++)
            {
                _game.Facade.LogicFrame.VerifyOneStep(new CsFrame { Index = i });
                if (i % 10 == 0)
                    trace.Take(_game.Facade);
            }
            Assert.True(_driver.IsFinished);
            CsPworldLeaveReq result = _driver.Result.Clone();
            // What each client counts for its own player.
            result.Data = null;
            return (trace, result);
        }
    }
}
