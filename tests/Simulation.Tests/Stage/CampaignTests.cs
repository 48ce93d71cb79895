using CSCommon.Campaign;
using CSCommon.Campaign.Data;
using Google.Protobuf.Collections;

namespace Ombrel.Simulation.Tests.Stage;

public sealed class CampaignTests : IDisposable
{
    private const uint Blue = 100001, Green = 100002;

    private readonly TestGame _game = new(
        ("PworldBattleDef", "7|300000|1001|71,72,73\n8|300000|1001|71\n9|300000|1001|71,79"),
        ("PworldBattleLevelDef", "71|20000|5000|1||\n72|20000|5000|1||\n73|20000|5000|1||"));

    private readonly HeardScripts _scripts = new();
    private readonly BattleDriver _driver;

    public CampaignTests()
    {
        HostLuaBridge.Functions = _scripts;
        _driver = new BattleDriver(_game.Facade);
    }

    public void Dispose() => _game.Dispose();

    private CampaignProxy Campaign => _game.Get<CampaignProxy>();

    private TroopData Enemy => _game.Get<TroopsProxy>().Manager.Troops.FindLast(troop => troop.IsRobot)!;

    private TroopData Troop(uint id) => _game.Get<TroopsProxy>().Manager.GetTroopData(id)!;

    private int Heard(string function) => _scripts.Heard.Count(call => call.StartsWith(function));

    private void Enter(int campaign)
    {
        CsPworldEnterRes response = BattleDriver.Sample("campaign");
        response.Req.DefId = campaign;
        _driver.Enter(response);
    }

    private void Fight(uint troop, bool win)
    {
        Campaign.GoFight(troop);
        _driver.Play(10);
        _game.Kill(win ? Enemy : Troop(troop));
        _driver.Play(1);
    }

    [Fact]
    public void TheResultNamesTheLastWaveWonAndWhoFought()
    {
        Enter(7);
        Fight(Blue, win: true);
        Fight(Blue, win: true);
        Fight(Green, win: false);
        Assert.False(_driver.IsFinished);
        Campaign.GoFight(Green); // is used up
        Campaign.GoFight(77);
        _driver.Play(15);
        Assert.Equal(3, Heard("WaveStart"));
        Fight(Blue, win: false);

        CsPworldLeaveBattle result = _driver.Result.Battle;
        Assert.Equal(72, result.Level);
        Assert.Equal([71, 72, 73], result.Records.Select(level => level.Level));
        Assert.Equal([Green, Blue], result.Records[2].Players.Select(player => player.Uin));
        Assert.All(result.Records.SelectMany(level => level.Players), player => Assert.Equal(2, player.Heros.Count));

        // Whoever checks the battle sees how all came out of it, not only those of the last fight.
        var states = new RepeatedField<CsPlayerState>();
        _game.Get<StageProxy>().FillPlayerState(states);
        Assert.Equal(_game.Get<TroopsProxy>().Manager.Troops.Select(troop => troop.Id), states.Select(state => state.Uin));
    }

    [Fact]
    public void AFightStartsTenFramesAfterTheChoiceAndEndsWithItsTime()
    {
        Enter(7);
        _driver.Play(20);
        Campaign.GoFight(Blue);
        _driver.Play(9);
        Assert.Equal(0, Heard("WaveStart"));
        _driver.Play(1);
        Assert.Equal(1, Heard("WaveStart"));
        Campaign.GoFight(Green); // the fight runs
        Enemy.Position = Troop(Blue).Position + new fix3(0, 0, 1000);
        Troop(Blue).Target = Enemy.Target = null;
        _driver.Play(198);
        Assert.Equal(0, Heard("WaveEnd"));
        _driver.Play(1);
        Assert.Equal("WaveEnd 0 3", _scripts.Heard.Last(call => call.StartsWith("Wave")));

        Campaign.GoFight(Blue); // lives, but has lost
        _driver.Play(10);
        Assert.Equal(1, Heard("WaveStart"));
        Campaign.GoFight(Green);
        Assert.Equal(_game.Get<StageProxy>().SpawnPointAt(1), Enemy.Position);
        Assert.Equal(-100, Troop(Blue).Position.z);
    }

    [Theory]
    [InlineData(8, 71)] // the last wave
    [InlineData(9, 71)] // the next wave isn't in the table
    public void WhoBeatsTheEnemyAndFallsHasWon(int campaign, int level)
    {
        Enter(campaign);
        Campaign.GoFight(Blue);
        _driver.Play(10);
        _game.Kill(Troop(Blue));
        _game.Kill(Enemy);
        _driver.Play(1);
        Campaign.GoFight(Green);
        Assert.True(_driver.IsFinished);
        Assert.Equal(level, _driver.Result.Battle.Level);
    }

    [Fact]
    public void TheScriptsSeeHowATroopIs()
    {
        Enter(8);
        CampaignPlayerInfo info = Campaign.GetCampaignPlayerInfo(Blue)!;
        Assert.Equal(("Blue", 2), (info.Name, info.Heroes.Count));
        Assert.All(info.Heroes, hero => Assert.True(hero.Hp == hero.MaxHp && hero.Hp > 0 && hero.MercenaryCount == 15));
        _game.Kill(Troop(Blue));
        _driver.Play(50);
        Assert.All(Campaign.GetCampaignPlayerInfo(Blue)!.Heroes, hero => Assert.Equal((0, 0), (hero.Hp, hero.MercenaryCount)));
        Assert.Null(Campaign.GetCampaignPlayerInfo(77));
    }

    /// <summary>The choice travels as a frame's input.</summary>
    [Fact]
    public void ThePlayersInputSendsATroop()
    {
        Enter(8);
        _driver.Play(5);
        _game.Get<GamepadProxy>().Manager.TargetId = Green;
        _driver.Play(15);
        Assert.Equal(1, Heard("WaveStart"));
        Assert.True(Campaign.IsMyTeam(Troop(Green)));
    }
}
