using CSCommon.SandTable;
using CSCommon.TowerDefenceRoom;

namespace Ombrel.Simulation.Tests.Stage;

/// <summary>From one battle, or from the strategic map, to the next.</summary>
public class EnteringTests
{
    /// <summary>Two people and no player of its own: the next battle would be a spectator's, and online.</summary>
    [Theory]
    [InlineData("season", (CsPworldType)60)]
    [InlineData("season", null)]
    [InlineData("shared-room", CsPworldType.PworldtypeNewPvp1)]
    public void ABattleThatNobodyCanPlayChangesNothing(string sample, CsPworldType? kind)
    {
        using var game = new TestGame();
        var driver = new BattleDriver(game.Facade);
        driver.Enter(BattleDriver.Sample("duel"));
        driver.Play(5);
        CsPworldEnterRes odd = BattleDriver.Sample(sample);
        odd.Players.Add(new CsPworldPlayer { Uin = 5 });
        odd.Uin = 0;
        odd.PworldRoom = null;
        odd.Req = kind is { } type ? new() { Type = type } : null;
        game.Get<StageProxy>().MsgPWorldEnterRes(odd);
        Assert.False(game.Facade.LogicFrame.IsAudience);
        Assert.Equal(5, driver.Play(5));
        Assert.Equal("sample-duel", game.Get<StageProxy>().DungeonId);
        Assert.Single(game.Complaints);
    }

    [Fact]
    public void ADayThatIsPreparedOnTheStrategicMapIsADay()
    {
        using var game = new TestGame();
        CsPworldEnterRes response = BattleDriver.Sample("tower-defence");
        game.Get<TowerDefenceRoomProxy>().OnPworldRoomInfo(response.PworldRoom.RoomInfo);
        game.Get<SandTableProxy>().EnterStage();
        game.Get<TowerDefenceProxy>().PrepareGameData(response.Uin, response.Req.DefId);
        Assert.True(game.Get<StageProxy>().IsInStage);
        Assert.False(game.Get<StageProxy>().IsNight);
    }

    [Fact]
    public void ADayThatIsPreparedByNightLeavesTheNightItsId()
    {
        using var game = new TestGame();
        CsPworldEnterRes response = BattleDriver.Sample("tower-defence");
        new BattleDriver(game.Facade).Enter(response);
        game.Get<TowerDefenceProxy>().PrepareGameData(response.Uin, response.Req.DefId);
        Assert.Equal("sample-tower-defence", game.Get<StageProxy>().DungeonId);
    }

    /// <summary>One mode listens to the same message.</summary>
    [Fact]
    public void TheScriptsHearOfTheirClanAfterABattleToo()
    {
        using var game = new TestGame();
        using var server = new FakeSocket(MNetwork.NetChannel.Game);
        int heard = 0;
        MNetwork.Instance.RegisterMessageLua((ushort)CsMsgType.MsgClanCityPworldInfo, _ => heard++);
        var driver = new BattleDriver(game.Facade);
        foreach (string sample in (string[])["duel", "clan-war-1"])
        {
            driver.Enter(BattleDriver.Sample(sample));
            server.Answer(CsMsgType.MsgClanCityPworldInfo, new CsClanCityPworldInfo { Op = CsClanCityPworldOp.ClanPworldBroadcastEnd });
            MNetwork.Instance.Update();
            Assert.Equal(sample == "clan-war-1", driver.IsFinished);
            driver.Leave();
        }
        server.Answer(CsMsgType.MsgClanCityPworldInfo, new CsClanCityPworldInfo());
        MNetwork.Instance.Update();
        Assert.Equal(3, heard);
    }
}
