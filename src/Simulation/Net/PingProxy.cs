using Protocol;

namespace CSCommon.Ping;

/// <summary>Asks the game server every three seconds whether it is there, except while a battle server is asked.</summary>
public class PingProxy(GameFacade facade) : Proxy(facade)
{
    private const float PingInterval = 3f;
    private const float AwakeTimeout = 0.5f;
    private const int PingTimeout = 2;
    private const int PingTimeoutMS = 2000;

    private readonly CsPingReq _csPingReq = new();
    private long _heartBeatReqTime;
    private bool _isEnabled;

    /// <summary>Since the last answer, or since the connection was made.</summary>
    private int _pingTicks;

    /// <summary>The one that was asked last.</summary>
    private ISocketChannel? _connection;

    private bool _awakeFromBackground;

    private bool CanPing => MNetwork.Instance.IsConnected(MNetwork.NetChannel.Game) && GameState.Manager.IsOnline;

    /// <summary>From units of 100 ns, cut to whole ones.</summary>
    internal static int Milliseconds(long ticks) => (int)(ticks / 10000);

    public override void Start()
    {
        RegisterMessage(CsPingRes.Descriptor, CsMsgType.MsgGamesvrPingRes, _ => MsgPingRes());
        StartPing();
    }

    public void StartPing()
    {
        if (_isEnabled)
            return;
        _isEnabled = true;
        _heartBeatReqTime = MNetwork.Instance.HeartBeatTimeGs = WallClock.Ticks;
        Scheduler.NeverPause.RepeatCallForever(PingInterval, PingTick);
    }

    /// <summary>Leaves the game server alone while the battle server is asked.</summary>
    public void StopPing()
    {
        if (!_isEnabled)
            return;
        _isEnabled = false;
        Scheduler.NeverPause.CancelCallback(PingTick);
    }

    private void PingTick(float elapsed)
    {
        IcmpPing.Ping(GameState.Manager.GameServerUrl, PingTimeoutMS);
        MNetwork hub = MNetwork.Instance;
        if (!CanPing)
        {
            _pingTicks = 0;
            hub.HeartBeatTimeGs = WallClock.Ticks;
            return;
        }
        ISocketChannel? connection = hub.SocketOf(MNetwork.NetChannel.Game);
        if (connection != _connection)
            (_connection, _pingTicks) = (connection, 0);
        if (_pingTicks++ < PingTimeout)
        {
            _heartBeatReqTime = WallClock.Ticks;
            SendMessage(MNetwork.NetChannel.Game, CsMsgType.MsgGamesvrPingReq, _csPingReq);
            return;
        }
        _pingTicks = 0;
        Log.Warning("游戏服日志：连接超时");
        Performance.Ping = -1;
        hub.Timeout(MNetwork.NetChannel.Game);
        hub.HeartBeatTimeGs = WallClock.Ticks;
        HostLuaBridge.PingTimeOut("Game Server Timeout");
    }

    private void MsgPingRes()
    {
        if (_awakeFromBackground)
        {
            _awakeFromBackground = false;
            Scheduler.NeverPause.CancelCallback(Timeout);
        }
        _pingTicks = 0;
        Performance.Ping = Milliseconds(MNetwork.Instance.HeartBeatTimeGs - _heartBeatReqTime);
        MNetwork.Instance.OnPingResponse();
    }

    /// <summary>Asks at once: a connection often doesn't outlive the background.</summary>
    public void AwakeFromBackground()
    {
        if (!CanPing)
            return;
        _awakeFromBackground = true;
        Scheduler.NeverPause.DelayCall(AwakeTimeout, Timeout);
        PingTick(0f);
    }

    private void Timeout(float elapsed)
    {
        if (!CanPing)
            return;
        _awakeFromBackground = false;
        MNetwork.Instance.Timeout(MNetwork.NetChannel.All);
    }

    public override void Clear()
    {
        _pingTicks = 0;
        _heartBeatReqTime = 0;
        _awakeFromBackground = false;
        StartPing();
    }
}
