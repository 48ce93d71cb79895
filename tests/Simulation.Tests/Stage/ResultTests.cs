namespace Ombrel.Simulation.Tests.Stage;

/// <summary>What a battle reports, and how that comes to the server.</summary>
public sealed class ResultTests : IDisposable
{
    private readonly TestGame _game = new();
    private FakeSocket _server = new(MNetwork.NetChannel.Game);
    private readonly BattleDriver _driver;

    public ResultTests()
    {
        _driver = new BattleDriver(_game.Facade);
        _game.Get<GameStateProxy>().Manager.IsOnline = true;
    }

    public void Dispose()
    {
        _server.Dispose();
        _game.Dispose();
    }

    private StageProxy Stage => _game.Get<StageProxy>();
    private TroopsManager Troops => _game.Get<TroopsProxy>().Manager;

    private IEnumerable<CsPworldLeaveReq> Sent => _server.Sent
        .Where(message => message.Type == (int)CsMsgType.MsgPworldLeaveReq)
        .Select(message => CsPworldLeaveReq.Parser.ParseFrom(message.Body));

    private string TakeSent()
    {
        string ids = string.Join(' ', Sent.Select(request => request.Id["sample-".Length..]));
        _server.Sent.Clear();
        return ids;
    }

    /// <summary>The server answers every request, and some of the answers come late.</summary>
    [Fact]
    public void ResultsWaitForTheirAnswersAndLateOnesEndNoBattle()
    {
        _driver.Enter(BattleDriver.Sample("duel"));
        Stage.TimeUp();
        _driver.Leave();
        _driver.Enter(BattleDriver.Sample("arena"));
        _driver.Play(35);
        Assert.Equal("duel duel", TakeSent());

        Stage.TimeUp();
        _driver.Leave();
        Assert.Equal("duel arena", TakeSent());
        Stage.MsgPWorldLeaveRes();
        _game.Update(200);
        Assert.Equal("arena", TakeSent());

        _driver.Enter(BattleDriver.Sample("duel"));
        var battle = new BattleState(_game.Facade);
        battle.Changes();
        for (int answer = 0; answer < 4; answer++)
            Stage.MsgPWorldLeaveRes();
        _game.Get<GameStateProxy>().Manager.IsOnline = false;
        Assert.Equal("", battle.Changes());
        Assert.Equal(65, _driver.Play(65));
        Assert.Equal("", TakeSent());
        // Nobody has asked for this one: the server has ended the battle.
        Stage.MsgPWorldLeaveRes();
        Assert.True(_driver.IsFinished);
    }

    /// <summary>One result was sent twice, and the second answer is lost with the connection.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void AnAnswerThatWasLostIsNotWaitedForInLaterBattles(int answersBefore)
    {
        _driver.Enter(BattleDriver.Sample("duel"));
        Stage.TimeUp();
        _driver.Leave();
        _game.Update(200);
        Assert.Equal("duel duel", TakeSent());
        for (int answer = 0; answer < answersBefore; answer++)
            Stage.MsgPWorldLeaveRes();

        _server = new(MNetwork.NetChannel.Game);
        _game.Update(200);
        Assert.Equal(answersBefore == 0 ? "duel" : "", TakeSent());
        if (answersBefore == 0)
            Stage.MsgPWorldLeaveRes();

        _driver.Enter(BattleDriver.Sample("arena"));
        Stage.MsgPWorldLeaveRes();
        Assert.True(_driver.IsFinished);
    }

    [Fact]
    public void TwoBattlesWithEqualResultsAreTwo()
    {
        for (int i = 0; i < 2; i++)
        {
            _driver.Enter(BattleDriver.Sample("duel"));
            Stage.TimeUp();
            _driver.Leave();
        }
        Assert.Equal("duel duel duel", TakeSent());
    }

    [Theory]
    [InlineData("duel", false, "duel")]
    [InlineData("duel", true, "")]
    [InlineData("championship", false, "")]
    public void ScriptsMayLeaveAsSoonAsTheBattleIsOver(string sample, bool isReplay, string sent)
    {
        HostLuaBridge.Functions = new ActingScripts("GameOver", _driver.Leave);
        _game.Facade.LogicFrame.IsReplay = isReplay;
        _driver.Enter(BattleDriver.Sample(sample));
        _game.Step(3);
        Stage.TimeUp();
        Assert.False(Stage.IsInStage);
        Assert.Equal(sent, TakeSent());
    }

    [Fact]
    public void AReplayLeavesTheResultAloneThatIsStillSent()
    {
        _driver.Enter(BattleDriver.Sample("equipment-hold"));
        _driver.Play(4000);
        CsPworldLeaveReq result = _driver.Result;
        Assert.Equal(3, result.Equipment.Star);
        _driver.Leave();
        _game.Facade.LogicFrame.IsReplay = true;
        _driver.Enter(BattleDriver.Sample("equipment-hold"));
        Stage.TimeUp();
        Assert.Equal(3, result.Equipment.Star);
    }

    /// <summary>A side without anybody alive has lost, and where no opponent comes there is nothing to win.</summary>
    [Theory]
    [InlineData("duel", "no heroes", true)]
    [InlineData("arena", "no heroes", true)]
    [InlineData("arena-mine", "no heroes", true)]
    [InlineData("arena-top", "an empty line-up", true)]
    [InlineData("season-arena", "an empty line-up", true)]
    [InlineData("duel", "all mine are dead", false)]
    [InlineData("arena", "all mine are dead", false)]
    [InlineData("sand-table", "all mine are dead", false)]
    [InlineData("arena", "an unknown robot", false)]
    [InlineData("arena-mine", "an unknown robot", false)]
    [InlineData("arena-top", "an unknown robot", false)]
    [InlineData("season-arena", "an unknown robot", false)]
    [InlineData("sand-table-robots", "an unknown robot", false)]
    public void NobodyWaitsForTheTimeToRunOut(string sample, string who, bool isWon)
    {
        CsPworldEnterRes response = BattleDriver.Sample(sample);
        response.Req.AidefId = who == "an unknown robot" ? 77 : 0;
        CsPworldPlayer mine = response.Players[0];
        if (response.Players.Count == 1 && response.Req.AidefId == 0)
        {
            response.Players.Add(mine.Clone());
            response.Players[1].Uin = 100002;
            response.Players[1].State = PworldPlayerState.PpsRobot;
        }
        if (who == "no heroes")
        {
            foreach (CsFormation lineup in response.Players[1].Info.Formation)
                lineup.FormationItems.Clear();
        }
        if (who == "an empty line-up")
            response.Players[1].Info.Formation.Add(new CsFormation());
        if (who == "all mine are dead")
            BuryHeroes(mine);

        _driver.Enter(response);
        _driver.Play(30);
        if (who == "an empty line-up")
            Troops.Troops.Where(troop => troop.Camp == Config.RedCamp && !troop.IsDead).ToList().ForEach(_game.Kill);
        Assert.True(_driver.IsFinished);
        IMessage result = (IMessage)CsPworldLeaveReq.Descriptor.FindFieldByNumber((int)_driver.Result.ExtendCase).Accessor.GetValue(_driver.Result);
        object won = result is CsPworldLeaveSandbox fight
            ? fight.WinUin == mine.Uin
            : result.Descriptor.FindFieldByName("isWin").Accessor.GetValue(result);
        Assert.Equal(isWon, won);
    }

    private static void BuryHeroes(CsPworldPlayer player)
    {
        player.Info.HeroInfo.Clear();
        foreach (CsFormationItem item in player.Info.Formation.SelectMany(lineup => lineup.FormationItems.Values))
            player.Info.HeroInfo.Add(new CsPworldClanCityHero { HeroId = item.Hero.DefId, HeroHp = -1 });
    }

    [Theory]
    [InlineData("season")]
    [InlineData("rift")]
    [InlineData("equipment")]
    [InlineData("city-siege")]
    [InlineData("clan-boss")]
    [InlineData("weekly-cycle")]
    public void AnArmyThatComesDeadHasLostAtOnce(string sample)
    {
        CsPworldEnterRes response = BattleDriver.Sample(sample);
        response.Players.ToList().ForEach(BuryHeroes);
        _driver.Enter(response);
        Assert.Equal(1, _driver.Play(5));
        Assert.NotEqual(CsPworldLeaveReq.ExtendOneofCase.None, _driver.Result.ExtendCase);
    }

    /// <summary>A summoned likeness of a hero has its number, but neither its death nor its life is the hero's.</summary>
    [Fact]
    public void SummonedLikenessesAreNobodyInTheResult()
    {
        _driver.Enter(BattleDriver.Sample("sand-table"));
        HeroData hero = Summon(lifeTime: 1);
        _driver.Play(20);
        Stage.TimeUp();
        Assert.Equal(0, _driver.Result.Sandbox.AtkDiedHeros);
        Assert.Equal(hero.HpForLua > 0, _driver.Result.Sandbox.AtkHeroInfo.First(record => record.HeroId == hero.SerialNumber).HeroHp > 0);
        _driver.Leave();

        _driver.Enter(BattleDriver.Sample("clan-league"));
        int[] defenders = [.. Troops.Troops[1].Heroes.Select(each => each.SerialNumber)];
        Summon(lifeTime: 600);
        _driver.Play(2);
        _game.Kill(Troops.Troops.Find(troop => troop.Camp == Config.BlueCamp && troop.FightsOn)!);
        _driver.Play(12);
        Stage.TimeUp();
        Assert.Equal(2, _driver.Result.ClanWar.Rounds.Count);
        Assert.Equal(defenders, _driver.Result.ClanWar.Rounds[1].HerosDef.Select(record => record.HeroId));
    }

    private HeroData Summon(int lifeTime)
    {
        HeroData hero = Troops.Troops[0].Heroes[0];
        _game.Get<RoleProxy>().summonedHeroManager.Summon(
            new(hero.Position, hero, hero.SerialNumber) { LifeTime = lifeTime, InheritSummonerAttributes = true, InheritHp = 1, InheritDamage = 1 });
        return hero;
    }

    /// <summary>Only the towers and heroes of the own slots strike here, so theirs is all that the monsters lose.</summary>
    [Fact]
    public void ASlotsDamageIsWhatItsHitsTook()
    {
        _driver.Enter(BattleDriver.Sample("tower-defence"));
        long lost = 0;
        _game.Facade.AddEventListener(MEventType.ShowRoleHpChange, args =>
        {
            MEventType.DamageParamClass change = args.GetData<MEventType.DamageParamClass>();
            if (change.Target?.Group is MonsterGroupData { DamageExt: not null })
                lost -= change.Hp;
        }, 0);
        _driver.Play(300);
        long counted = Stage.TowerDefenceProxy.Statistics.Values.Sum();
        Assert.InRange(counted, 1, lost);
    }
}
