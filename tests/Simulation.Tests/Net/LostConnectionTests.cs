using System.Net;
using CSCommon.Loading;

namespace Ombrel.Simulation.Tests.Net;

/// <summary>
/// Packets get lost between a player and the battle server. Soon afterwards he must stand in the same frame of the same battle
/// as somebody who has missed nothing. The tests give the time, and what is sent arrives at once.
/// </summary>
public sealed class LostConnectionTests : IDisposable
{
    private const uint Blue = 100001, Red = 100002;
    private const int DrawnFrames = 6;

    private static readonly EndPoint RedsAddress = new IPEndPoint(IPAddress.Loopback, 1);

    private readonly HeardScripts _scripts = new();
    private readonly List<CsMsgType> _sent = [];
    private TestGame _game = new();
    private BattleServer _server;
    private Line? _line;
    private double _now;

    /// <summary>Which packets get lost, on both ways.</summary>
    private Predicate<CsMsgType> _isLost = _ => false;

    private bool _isStickHeld = true;

    /// <summary>The machine is there and says at once that no server listens.</summary>
    private bool _isShut;

    public LostConnectionTests()
    {
        Clock.Source = () => _now;
        HostLuaBridge.Functions = _scripts;
        MNetwork.MakeSocket = (_, channel, _) => _line = new(this, channel);
        _server = MakeServer();
    }

    public void Dispose()
    {
        MNetwork.MakeSocket = MNetwork.MakeRealSocket;
        _server.Dispose();
        _game.Dispose();
    }

    private sealed class Line(LostConnectionTests test, MNetwork.NetChannel channel) : ISocketChannel
    {
        private static int _ports = 1;

        public EndPoint Address { get; } = new IPEndPoint(IPAddress.Loopback, ++_ports);
        public MNetwork.NetChannel Channel => channel;
        public MNetwork.NetState State { get; private set; }
        public bool IsUDP => true;
        public int LocalPort => 0;
        public bool ExecuteOnMainThread => false;

        public void Connect(string ip, int port) => State = MNetwork.NetState.ConnectSuccess;

        public void Disconnect() => State = MNetwork.NetState.Closed;

        public void SendMessage(ushort msgType, byte[] body)
        {
            test._sent.Add((CsMsgType)msgType);
            if (test._isShut)
                State = MNetwork.NetState.BreakOff;
            else if (!test._isLost((CsMsgType)msgType))
                test._server.Receive(Address, Encoder.Encode(msgType, body));
        }
    }

    private BattleServer MakeServer() => new(Timeout.InfiniteTimeSpan, Blue, Red) { Carrier = Carry };

    private void Carry(EndPoint receiver, byte[] packet)
    {
        var type = (CsMsgType)Decoder.DecodeMessageType(packet);
        if (receiver.Equals(_line?.Address) && !_isLost(type))
            MNetwork.Instance.NewMessageHandler(_line, (ushort)type, packet[4..]);
    }

    private GamepadManager Stick => _game.Get<GamepadProxy>().Manager;

    private int FrameIndex => _game.Facade.LogicFrame.FrameIndex;

    private int CountSent(CsMsgType type) => _sent.Count(sent => sent == type);

    private void Enter(uint uin)
    {
        GameStateManager account = _game.Get<GameStateProxy>().Manager;
        account.IsOnline = true;
        account.Token = BattleServer.TokenOf(uin);
        _game.Get<StageProxy>().MsgPWorldEnterRes(OnlineBattleTests.Response(uin, port: 1));
        _game.Get<StageProxy>().EnterStage();
    }

    private void Begin()
    {
        Enter(Blue);
        _game.Get<LoadingProxy>().UpdateLuaLoading(100);
        _game.Get<LoadingProxy>().UpdateLoadingProgress(100);
        RedIsReady();
        PlayUntil(() => _server.IsStarted, 1);
    }

    private void RedIsReady()
    {
        var login = new CsPworldAwakeReq { Uin = Red, Token = BattleServer.TokenOf(Red) };
        _server.Receive(RedsAddress, Encoder.Encode((ushort)CsMsgType.MsgPworldAwakeReq, login.ToByteArray()));
        _server.Receive(RedsAddress, Encoder.Encode((ushort)CsMsgType.MsgLoadingReq, new CsLoadingReq { Progress = 100 }.ToByteArray()));
    }

    /// <summary>Waits for something while the server makes frames, unless it doesn't.</summary>
    private void PlayUntil(Func<bool> isDone, float limit, bool makesFrames = true)
    {
        double start = _now;
        while (!isDone())
        {
            Assert.True(_now - start < limit, $"Nothing after {limit} seconds, in frame {FrameIndex} of {_server.Frames.Count}");
            if (_server.IsStarted && makesFrames)
                _server.NextFrame();
            if (_isStickHeld)
            {
                Stick.JoystickState = CsJoystickState.Roll;
                Stick.Radians = (float)_now / 3;
            }
            for (int i = 0; i < DrawnFrames; i++)
            {
                _now += 1.0 / 60;
                _game.Update();
            }
        }
    }

    private void Play(float seconds, bool makesFrames = true)
    {
        double end = _now + seconds - 0.01;
        PlayUntil(() => _now > end, seconds + 1, makesFrames);
    }

    private bool IsUpToDate => FrameIndex >= _server.Frames.Count - 1;

    private void AssertSameBattle()
    {
        PlayUntil(() => FrameIndex == _server.Frames.Count, 1, makesFrames: false);
        var blue = new BattleTrace { WithoutModes = true };
        blue.Take(_game.Facade);
        Assert.False(_game.Get<GameStateProxy>().IsFinished);
        _game.Dispose();

        _isLost = _ => true;
        _game = new();
        Enter(Red);
        _game.Get<GameStateProxy>().GameStart(0);
        foreach (CsFrame frame in _server.Frames)
            _game.Facade.LogicFrame.EnterFrame(frame);
        var red = new BattleTrace { WithoutModes = true };
        red.Take(_game.Facade);
        Assert.Null(blue.DifferenceTo(red));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void APlayerIsBackTwoSecondsAfterTheNetwork(bool isShut)
    {
        Begin();
        // However long it lasts, and at whatever point of an attempt it ends.
        for (float outage = 5f; outage < 9f; outage += 0.4f)
        {
            Play(1);
            _isLost = _ => true;
            _isShut = isShut;
            int attempts = CountSent(CsMsgType.MsgPworldAwakeReq);
            Play(outage);
            Assert.InRange(CountSent(CsMsgType.MsgPworldAwakeReq) - attempts, 1, outage);
            _isLost = _ => false;
            _isShut = false;
            int last = FrameIndex;
            PlayUntil(() => FrameIndex > last, 2);
            PlayUntil(() => IsUpToDate, 2);
        }
        AssertSameBattle();
    }

    [Fact]
    public void AServerThatFailsBeforeTheFirstFrameHearsAgainWhoHasLoaded()
    {
        Begin();
        Play(1, makesFrames: false);
        Assert.Contains("LoadStageDone", _scripts.Heard);

        _server.Restart();
        int lost = 0;
        _isLost = type => type == CsMsgType.MsgLoadingReq && ++lost <= 12;
        RedIsReady();
        PlayUntil(() => FrameIndex > 10, 20);
        int told = CountSent(CsMsgType.MsgLoadingReq);
        Play(5);
        Assert.Equal(told, CountSent(CsMsgType.MsgLoadingReq));
        AssertSameBattle();
    }

    /// <summary>It has kept the frames, but asks anew who has loaded.</summary>
    [Fact]
    public void AServerThatFailsInABattleHearsSoonWhoHasLoaded()
    {
        Begin();
        Play(3);
        _server.Restart();
        RedIsReady();
        int lost = 0;
        _isLost = type => type == CsMsgType.MsgLoadingReq && ++lost <= 2;
        PlayUntil(() => _server.LoginsOf(Blue) == 2, 5);
        PlayUntil(() => _server.IsStarted, 2.5f);
        AssertSameBattle();
    }

    [Fact]
    public void ALostFrameIsAskedForByANewConnectionAndLaterSilenceIsNoticed()
    {
        Begin();
        Play(3);
        _isLost = type => type == CsMsgType.MsgFrameRes;
        Play(0.1f);
        _isLost = type => type == CsMsgType.MsgMissingFrameRes && _server.LoginsOf(Blue) == 1;
        Play(0.3f);
        Assert.True(_game.Facade.LogicFrame.IsMissingFrame(FrameIndex));
        PlayUntil(() => _server.LoginsOf(Blue) == 2, 5);
        // The others are done: no further frame reminds it.
        PlayUntil(() => FrameIndex == _server.Frames.Count, 1, makesFrames: false);

        Play(3);
        int logins = _server.LoginsOf(Blue);
        _isLost = type => type == CsMsgType.MsgFrameRes;
        PlayUntil(() => _server.LoginsOf(Blue) > logins, 5);
        _isLost = _ => false;
        PlayUntil(() => IsUpToDate, 2);
        AssertSameBattle();
    }

    [Fact]
    public void ATroopStandsThoughTheWordOfTheReleasedStickGetsLost()
    {
        Begin();
        Play(1);
        _isStickHeld = false;
        Stick.JoystickState = CsJoystickState.Stop;
        _isLost = type => type == CsMsgType.MsgPlayerInputReq;
        Play(0.2f);
        _isLost = _ => false;
        PlayUntil(() => _game.Get<TroopsProxy>().Manager.MyTroop!.IsStatic, 1);
        int told = CountSent(CsMsgType.MsgPlayerInputReq);
        Play(2);
        Assert.Equal(told, CountSent(CsMsgType.MsgPlayerInputReq));
        AssertSameBattle();
    }

    /// <summary>Meanwhile the client's time runs six times as fast.</summary>
    [Fact]
    public void WhoCatchesUpGivesTheServerAsMuchTimeAsEver()
    {
        const string Unanswered = "PingTimeOut CsPworldAwakeReq Timeout";
        Begin();
        Play(1);
        FallBehind();
        Play(0.7f, makesFrames: false);
        Assert.Equal(1, _server.LoginsOf(Blue));

        FallBehind();
        Play(0.1f, makesFrames: false);
        _isLost = type => type == CsMsgType.MsgPworldAwakeRes;
        MNetwork.Instance.Timeout(MNetwork.NetChannel.BattleField);
        Play(0.5f, makesFrames: false);
        Assert.DoesNotContain(Unanswered, _scripts.Heard);
        PlayUntil(() => _scripts.Heard.Contains(Unanswered), 2, makesFrames: false);

        void FallBehind()
        {
            for (int i = 0; i < 45; i++)
                _server.NextFrame();
        }
    }

    [Fact]
    public void WhatALeftBattleWaitedForDisturbsNoOther()
    {
        Begin();
        Play(3);
        _isLost = type => type == CsMsgType.MsgFrameRes;
        Play(0.1f);
        _isLost = type => type == CsMsgType.MsgMissingFrameRes;
        Play(0.3f);
        _game.Get<StageProxy>().ExitStage();

        _server.Dispose();
        _server = MakeServer();
        _isLost = _ => false;
        Begin();
        Play(5);
        Assert.Equal(1, _server.LoginsOf(Blue));
        AssertSameBattle();
    }

    [Fact]
    public void WhoIsRefusedForAMomentIsBackSoon()
    {
        Begin();
        Play(3);
        GameStateManager account = _game.Get<GameStateProxy>().Manager;
        account.Token = "expired";
        MNetwork.Instance.Timeout(MNetwork.NetChannel.BattleField);
        Play(20);
        Assert.InRange(CountSent(CsMsgType.MsgPworldAwakeReq), 4, 8);
        Assert.Contains("EnterBattleFieldError 1 7 100", _scripts.Heard);
        account.Token = BattleServer.TokenOf(Blue);
        PlayUntil(() => IsUpToDate, 5);
        AssertSameBattle();
    }

    [Fact]
    public void AFrameFromTheFarFutureIsNotBelieved()
    {
        Begin();
        Play(3);
        foreach (int index in (int[])[1000, 100_000, 1_000_000, int.MaxValue])
        {
            var future = new CsFrameRes { Frames = { new CsFrame { Index = index } } };
            Carry(_line!.Address, Encoder.Encode((ushort)CsMsgType.MsgFrameRes, future.ToByteArray()));
            Play(0.5f);
        }
        Assert.DoesNotContain("SkipView True", _scripts.Heard);
        Assert.Equal(0, CountSent(CsMsgType.MsgMissingFrameReq));
        AssertSameBattle();
    }
}
