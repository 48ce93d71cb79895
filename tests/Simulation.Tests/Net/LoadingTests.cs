using CSCommon.Loading;

namespace Ombrel.Simulation.Tests.Net;

public sealed class LoadingTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly FakeSocket _server = new(MNetwork.NetChannel.BattleField);
    private readonly HeardScripts _scripts = new();
    private readonly LoadingProxy _loading;

    public LoadingTests()
    {
        _loading = _game.Get<LoadingProxy>();
        HostLuaBridge.Functions = _scripts;
        _game.Get<GameStateProxy>().Manager.IsOnline = true;
    }

    public void Dispose()
    {
        _server.Dispose();
        _game.Dispose();
    }

    private void Enter()
    {
        CsPworldEnterRes response = BattleDriver.Sample("duel");
        response.Players[1].State = PworldPlayerState.PpsOnline;
        response.SvrAddress = "battle.test:7000";
        _game.Get<StageProxy>().MsgPWorldEnterRes(response);
        _game.Get<StageProxy>().EnterStage();
        _game.Update();
    }

    private void Seconds(float seconds) => _game.Update((int)MathF.Round(seconds * 10), 0.1f);

    private void Login(int error = 0)
    {
        _server.Answer(CsMsgType.MsgPworldAwakeRes, new CsPworldAwakeRes { Succ = (CsErrorCode)error });
        _game.Update();
    }

    private int CountSent(CsMsgType type) => _server.Sent.Count(message => message.Type == (ushort)type);

    private int CountHeard(string start) => _scripts.Heard.Count(line => line.StartsWith(start, StringComparison.Ordinal));

    [Theory]
    [InlineData("10.0.0.1:7000", "10.0.0.1", 7000)]
    [InlineData("udp://battle.test:7000", "battle.test", 7000)]
    [InlineData("wss://battle.test:7000", "wss://battle.test:7000", 7000)]
    [InlineData("battle.test:x", null, 0)]
    [InlineData("battle.test", null, 0)]
    [InlineData("::1:7000", null, 0)]
    public void AddressesAreHostAndPort(string text, string? host, int port)
    {
        Assert.Equal(host != null, LoadingProxy.ParseIPAddress(text, out string address, out int found));
        if (host != null)
            Assert.Equal((host, port), (address, found));
    }

    [Fact]
    public void ReadinessIsToldUntilTheBattleBegins()
    {
        Enter();
        _loading.UpdateLoadingProgress(100);
        _loading.UpdateLuaLoading(98);
        Assert.Equal(0, CountSent(CsMsgType.MsgLoadingReq));
        Login();
        Seconds(2.5f);
        int[] told = [.. _server.Sent.Where(message => message.Type == (ushort)CsMsgType.MsgLoadingReq)
            .Select(message => CsLoadingReq.Parser.ParseFrom(message.Body).Progress)];
        Assert.Equal([99, 100, 100], told);

        _server.Answer(CsMsgType.MsgLoadingRes, new CsLoadingRes
        {
            Players = { new CsPworldPlayer { Loading = new() { Progress = 40 } }, new CsPworldPlayer { Loading = new() { Progress = 61 } } },
        });
        _server.Answer(CsMsgType.MsgLoadingInfo, new CsLoadingInfo());
        Seconds(3);
        Assert.Contains("UpdateLoadingProgress 50.5", _scripts.Heard);
        Assert.Equal(6, CountSent(CsMsgType.MsgLoadingReq));
        _server.Answer(CsMsgType.MsgFrameRes, new CsFrameRes { Frames = { new CsFrame(), new CsFrame { Index = 1 } } });
        Seconds(2);
        Assert.Equal(6, CountSent(CsMsgType.MsgLoadingReq));
        Assert.Equal(1, CountHeard("LoadStageDone"));

        MNetwork.Instance.Timeout(MNetwork.NetChannel.BattleField);
        Seconds(1);
        Login();
        _server.Answer(CsMsgType.MsgFrameRes, new CsFrameRes { Frames = { new CsFrame { Index = 2 } } });
        Seconds(3);
        Assert.Equal(7, CountSent(CsMsgType.MsgLoadingReq)); // once for the new connection
    }

    [Fact]
    public void NothingOfALeftBattleIsToldToTheScripts()
    {
        Enter();
        _loading.UpdateLuaLoading(100);
        _loading.UpdateLoadingProgress(100);
        Login();
        _server.Answer(CsMsgType.MsgLoadingInfo, new CsLoadingInfo());
        _game.Update();
        _game.Get<StageProxy>().ExitStage();
        Seconds(1);
        Assert.Equal(0, CountHeard("LoadStageDone"));
        Assert.Equal(MNetwork.NetState.Closed, _server.State);
    }

    [Fact]
    public void ABattleLeftForItsLostConnectionIsNotConnectedAgain()
    {
        Enter();
        Login();
        HostLuaBridge.Functions = new ActingScripts("OpenReconnectionTips", _game.Get<StageProxy>().ExitStage);
        MNetwork.Instance.Timeout(MNetwork.NetChannel.BattleField);
        Seconds(2);
        Enter();
        Login();
        Seconds(2);
        Assert.Equal(2, CountSent(CsMsgType.MsgPworldAwakeReq)); // one for each battle
    }

    [Fact]
    public void TheGameServerIsAskedWhileTheBattleServerIsLost()
    {
        using var gameServer = new FakeSocket(MNetwork.NetChannel.Game);
        MNetwork.MakeSocket = (_, _, _) => _server;
        Enter();
        Login();
        Seconds(5);
        Assert.Empty(gameServer.Sent);
        MNetwork.Instance.Timeout(MNetwork.NetChannel.BattleField);
        Seconds(4);
        Assert.Single(gameServer.Sent);
        Login();
        Seconds(5);
        Assert.Single(gameServer.Sent);
    }

    [Fact]
    public void NobodyHearsThatTheServerClosesABattleBehindItsResult()
    {
        Enter();
        Login();
        _game.Get<GameStateProxy>().GameStart(0);
        _game.Get<GameStateProxy>().GameOver();
        MNetwork.Instance.Timeout(MNetwork.NetChannel.BattleField);
        Seconds(2);
        Login(error: 7);
        Assert.Equal((0, 0), (CountHeard("OpenReconnectionTips"), CountHeard("EnterBattleFieldError")));
    }

    [Fact]
    public void ARefusedLoginIsLeftToTheScripts()
    {
        Enter();
        Login(error: 7);
        Seconds(10);
        Assert.Contains("EnterBattleFieldError 1 7 0", _scripts.Heard);
        Assert.Equal(1, CountSent(CsMsgType.MsgPworldAwakeReq));
        Assert.Equal(0, CountSent(CsMsgType.MsgPingReq));
    }

    /// <summary>After a second without an answer it is sent again.</summary>
    [Fact]
    public void WhoIsInDoesntHearThatHisSecondLoginIsRefused()
    {
        Enter();
        Login();
        Login(error: 7);
        Assert.Equal(0, CountHeard("EnterBattleFieldError"));
    }

    /// <summary>Nobody has asked it during the battle, and its connection may have died meanwhile.</summary>
    [Fact]
    public void AGameServerThatDoesntAnswerToTheResultIsLeft()
    {
        using var gameServer = new FakeSocket(MNetwork.NetChannel.Game);
        MNetwork.MakeSocket = (_, _, _) => _server;
        Enter();
        Login();
        _game.Get<GameStateProxy>().GameStart(0);
        _game.Get<StageProxy>().GameOver(new CsPworldLeaveDuel());
        Seconds(13);
        Assert.Equal(MNetwork.NetState.Closed, gameServer.State);
    }

    [Fact]
    public void ASilentServerIsLeftAndFoundAgain()
    {
        Enter();
        Login();
        Seconds(8);
        Assert.Equal(3, CountSent(CsMsgType.MsgPingReq));
        Assert.Equal(0, CountHeard("PingTimeOut"));
        _game.Get<GameStateProxy>().Manager.IsOnline = false;
        Seconds(2);
        Assert.Equal(1, CountHeard("PingTimeOut Battle Server Timeout"));
        Assert.Equal(-1, Performance.Ping);
        Assert.Equal(1, CountSent(CsMsgType.MsgPworldAwakeReq));

        // It waits for the game server, then for the answer to its login, and asks about once a second.
        _game.Get<GameStateProxy>().Manager.IsOnline = true;
        Seconds(3.5f);
        Assert.Equal(1, CountHeard("PingTimeOut CsPworldAwakeReq Timeout"));
        Seconds(36.5f);
        Assert.InRange(CountSent(CsMsgType.MsgPworldAwakeReq), 35, 41);
        Login();
        Assert.Equal((1, 1), (CountHeard("OpenReconnectionTips"), CountHeard("CloseReconnectionTips")));
    }

    [Fact]
    public void TheQuickerAccessPointIsTaken()
    {
        _server.Dispose();
        using var slow = new BattleServer(TimeSpan.FromSeconds(1), 100001) { ProbeDelay = 200 };
        using var quick = new BattleServer(TimeSpan.FromSeconds(1), 100001) { ProbeDelay = 20 };
        List<HostData>? hosts = null;
        var selector = new HostSelector();
        selector.Select(["127.0.0.1", "localhost"], [slow.Port, quick.Port], found => hosts = found);
        for (int i = 0; i < 500 && hosts == null; i++)
        {
            Thread.Sleep(5);
            _game.Update(1, 0.005f);
        }
        Assert.Equal([quick.Port, slow.Port, 0], hosts!.Select(host => host.Port));
        Assert.Equal([true, false, false], hosts!.Select(host => host.IsSelected));
        Assert.Equal(1, hosts![2].Ping);
    }

    /// <summary>The first question to the living one gets lost, as while the network is coming back.</summary>
    [Fact]
    public void ADeadAccessPointHoldsNobodyUp()
    {
        _server.Dispose();
        using var dead = new BattleServer(TimeSpan.FromSeconds(1), 100001) { LostProbes = int.MaxValue };
        using var alive = new BattleServer(TimeSpan.FromSeconds(1), 100001) { LostProbes = 1 };
        List<HostData>? hosts = null;
        new HostSelector().Select(["127.0.0.1", "127.0.0.1"], [dead.Port, alive.Port], found => hosts = found);
        for (int i = 0; i < 500 && hosts == null; i++)
        {
            Thread.Sleep(5);
            _game.Update(1, 0.005f);
        }
        Assert.Equal(alive.Port, hosts!.Single(host => host.IsSelected).Port);
    }

    [Fact]
    public void WithoutAnyAnswerTheFirstAddressIsTried()
    {
        List<HostData>? hosts = null;
        new HostSelector().Select(["", "no such host"], [1, 2], found => hosts = found);
        Seconds(3.2f);
        Assert.Equal([false, false, true], hosts!.Select(host => host.Success));
        Assert.DoesNotContain(hosts!, host => host.IsSelected);
    }
}
