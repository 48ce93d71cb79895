namespace Ombrel.Simulation.Tests.Stage;

public class BattleKindTests
{
    /// <summary>Every sample battle is played from its enter response to the result in its leave request.</summary>
    [Theory]
    [InlineData("duel", CsPworldLeaveReq.DuelFieldNumber)]
    [InlineData("duel-plus", CsPworldLeaveReq.DuelFieldNumber)]
    [InlineData("arena", CsPworldLeaveReq.ArenaFieldNumber)]
    [InlineData("arena-top", CsPworldLeaveReq.ArenaTopFieldNumber)]
    [InlineData("season-arena", CsPworldLeaveReq.ArenaSeasonFieldNumber)]
    [InlineData("season-tower", CsPworldLeaveReq.SeasonChapterFieldNumber)]
    [InlineData("tower-dungeon", CsPworldLeaveReq.TowerFieldNumber)]
    [InlineData("camp-tower", CsPworldLeaveReq.TowerCampFieldNumber)]
    [InlineData("simulation", CsPworldLeaveReq.TowerFieldNumber)]
    [InlineData("arena-mine", CsPworldLeaveReq.ArenaMineFieldNumber)]
    [InlineData("championship", CsPworldLeaveReq.ArenaChamFieldNumber)]
    [InlineData("sand-table", CsPworldLeaveReq.SandboxFieldNumber)]
    [InlineData("sand-table-robots", CsPworldLeaveReq.SandboxFieldNumber)]
    [InlineData("clan-brawl", CsPworldLeaveReq.ClanSmashFieldNumber)]
    [InlineData("campaign", CsPworldLeaveReq.BattleFieldNumber)]
    [InlineData("clan-league", CsPworldLeaveReq.ClanWarFieldNumber)]
    [InlineData("clan-war-1", CsPworldLeaveReq.CityFieldNumber)]
    [InlineData("clan-war-2", CsPworldLeaveReq.CityFieldNumber)]
    [InlineData("city-siege", CsPworldLeaveReq.TeamBossFieldNumber)]
    [InlineData("clan-boss", CsPworldLeaveReq.LegionFieldNumber)]
    [InlineData("clan-guardian", CsPworldLeaveReq.GuardianFieldNumber)]
    [InlineData("mid-road", CsPworldLeaveReq.CentralFieldNumber)]
    [InlineData("weekly-cycle", CsPworldLeaveReq.WeekLoopFieldNumber)]
    [InlineData("bounty", CsPworldLeaveReq.CentralFieldNumber)]
    [InlineData("bounty-crystals", CsPworldLeaveReq.CentralFieldNumber)]
    [InlineData("rapid-fire", CsPworldLeaveReq.CentralFieldNumber)]
    [InlineData("rift", CsPworldLeaveReq.ChallengeRiftsFieldNumber)]
    [InlineData("equipment", CsPworldLeaveReq.EquipmentFieldNumber)]
    [InlineData("equipment-hold", CsPworldLeaveReq.EquipmentFieldNumber)]
    [InlineData("dummies", CsPworldLeaveReq.DpsDummyFieldNumber)]
    [InlineData("server-boss", CsPworldLeaveReq.CsBossFieldNumber)]
    [InlineData("activity-boss", CsPworldLeaveReq.GlobalBossFieldNumber)]
    [InlineData("tower-defence", CsPworldLeaveReq.RoomLeaveFieldNumber)]
    [InlineData("gold-dungeon", CsPworldLeaveReq.RoomLeaveFieldNumber)]
    [InlineData("shared-room", CsPworldLeaveReq.RoomLeaveFieldNumber)]
    [InlineData("black-hole", CsPworldLeaveReq.BlackHoleFieldNumber)]
    [InlineData("commander-seal", CsPworldLeaveReq.SoliderStampFieldNumber)]
    public void RunsToItsResult(string sample, int resultField)
    {
        using var game = new TestGame();
        var driver = new BattleDriver(game.Facade);
        driver.Enter(BattleDriver.Sample(sample));
        driver.Play(4000);
        Assert.True(driver.IsFinished);
        Assert.NotNull(CsPworldLeaveReq.Descriptor.FindFieldByNumber(resultField).Accessor.GetValue(driver.Result));
        driver.Leave();
        Assert.Empty(game.Complaints);
    }

    /// <summary>Nobody can do more in them than watch, and they end alike each time.</summary>
    [Theory]
    [InlineData("clan-brawl")]
    [InlineData("clan-league")]
    public void ThePlayerWinsWhatFightsItself(string sample)
    {
        using var game = new TestGame();
        var driver = new BattleDriver(game.Facade);
        driver.Enter(BattleDriver.Sample(sample));
        driver.Play(4000);
        Assert.Equal(100001u, driver.Result.ClanSmash?.WinUin ?? driver.Result.ClanWar.WinUin);
        driver.Leave();
    }

    [Theory]
    [InlineData("{\n\"id\": \"a\",\n\"uinn\": 1,\n\"seed\": 2 }", 3)]
    [InlineData("{\n\"id\": \"a\"\n\"uin\": 1 }", 3)]
    [InlineData("{\n\"uin\": \"Blue\",\n\"seed\": 2 }", 2)]
    public void AFaultInABattleIsToldWithItsLine(string battle, int line) =>
        Assert.StartsWith($"new.json, line {line}: ", Assert.Throws<FormatException>(() => BattleDriver.ReadResponse(battle, "new.json")).Message);

    [Fact]
    public void ALostDuelOnTheWire()
    {
        using var game = new TestGame();
        CsPworldEnterRes response = BattleDriver.Sample("duel");
        (response.Id, response.Seed) = ("a", 5);
        var driver = new BattleDriver(game.Facade);
        driver.Enter(response);
        game.Get<StageProxy>().TimeUp();
        Assert.Equal("0A01618A0100B20600B80612C80605", Convert.ToHexString(driver.Result.ToByteArray()));
    }

    [Fact]
    public void ARefusedResponseChangesNothing()
    {
        using var game = new TestGame();
        StageProxy stage = game.Get<StageProxy>();
        new BattleDriver(game.Facade).Enter(BattleDriver.Sample("duel"));
        CsPworldEnterRes refused = BattleDriver.Sample("duel");
        (refused.Id, refused.Succ) = ("other", (CsErrorCode)1);
        stage.MsgPWorldEnterRes(refused);
        Assert.Equal(("sample-duel", CsPworldType.PworldtypeDuel), (stage.DungeonId, stage.DungeonType));
        Assert.True(stage.IsInStage);
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void ABattleLeftBeforeItsMapLeavesNothing()
    {
        using var game = new TestGame();
        StageProxy stage = game.Get<StageProxy>();
        CsPworldEnterRes response = BattleDriver.Sample("simulation");
        response.Uin = 0;
        response.RobotAll = new() { Robots = { new CsRobot { Name = "Ira", Head = 3 } } };
        stage.MsgPWorldEnterRes(response);
        stage.ExitStage();
        Assert.False(stage.IsInStage || game.Facade.LogicFrame.IsAudience);
        new BattleDriver(game.Facade).Enter(BattleDriver.Sample("simulation"));
        Assert.DoesNotContain("Ira", game.Get<TroopsProxy>().Manager.Troops.Select(troop => troop.Name));
    }

    [Fact]
    public void AClimbGoesOnWithFreshTroops()
    {
        using var game = new TestGame();
        var scripts = new HeardScripts();
        HostLuaBridge.Functions = scripts;
        var driver = new BattleDriver(game.Facade);
        driver.Enter(BattleDriver.Sample("tower-dungeon"));
        Assert.Equal(180, (int)game.Get<StageProxy>().TotalTime);
        driver.Play(4000);
        Assert.Equal(
            ["WaveStart 0", "WaveEnd 0 2", "WaveStart 1", "WaveEnd 1 2", "WaveStart 2", "WaveEnd 2 2"],
            scripts.Heard.Where(call => call.StartsWith("Wave")).Select(call => call.StartsWith("WaveStart") ? call[..11] : call));
        Assert.Equal(1, driver.Result.Tower.Star);
    }
}
