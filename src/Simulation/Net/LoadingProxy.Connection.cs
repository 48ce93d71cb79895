using System.Globalization;
using Protocol;

namespace CSCommon.Loading;

// The battle server's channel: choosing its address, logging in, pinging, and all of it again when it is lost.
public partial class LoadingProxy
{
    /// <summary>Each is asked by a thread of its own.</summary>
    private const int MostAccessPoints = 15;

    /// <summary>Seconds between two attempts at least: a server that refuses at once mustn't be flooded.</summary>
    private const float ConnectInterval = 1f;

    private const float ConnectTimeout = 3f;
    private const float LoginTimeout = 2f;
    private const float PingInterval = 3f;
    private const int PingTimeout = 2;
    private const int PingTimeoutMS = 2000;

    private readonly CsPingReq _csPingReq = new();
    private HostSelector? _hostSelector;

    /// <summary>The battle that is played; none between battles.</summary>
    private CsPworldEnterRes? _msgBody;

    private string? _address;
    private float _connectTime;
    private float _loginTime;
    private bool _useUdp;
    private bool _isWaitLoginRes;
    private bool _isLogin;

    /// <summary>The newest frame then; 0 before the battle begins.</summary>
    private int _frameAtLogin;

    /// <summary>The scripts show that the connection is being restored.</summary>
    private bool _isOpenedUI;

    private long _heartBeatReqTime;
    private int _pingTicks;

    /// <summary>Connects to the battle server that the response names.</summary>
    public void MsgPWorldEnterRes(CsPworldEnterRes message)
    {
        if (LogicFrame.IsReplay)
            return;
        _msgBody = message;
        _useUdp = true;
        Connect();
    }

    private void Connect()
    {
        if (_msgBody == null)
            return;
        _connectTime = Clock.UnscaledTime;
        var addresses = new List<string>();
        var ports = new List<int>();
        foreach (string text in (IEnumerable<string>)[_msgBody.SvrAddress, .. _msgBody.Urls.Take(MostAccessPoints)])
        {
            if (!ParseIPAddress(text, out string address, out int port))
                continue;
            addresses.Add(address);
            ports.Add(port);
        }
        if (addresses.Count == 1)
        {
            Log.Info($"战斗服日志：无附近上车点，直接开始连接战斗服 ip: {addresses[0]} port: {ports[0]}");
            Open(addresses[0], ports[0]);
        }
        else if (addresses.Count > 1)
        {
            Log.Info("战斗服日志：开始选择上车点");
            _hostSelector?.Cancel();
            _hostSelector = new();
            _hostSelector.Select(addresses, ports, SelectHostDone);
        }
    }

    /// <summary>Reads "host:port" and "scheme://host:port". The address of a web socket stays whole.</summary>
    internal static bool ParseIPAddress(string text, out string address, out int port)
    {
        Log.Info("战斗服日志：开始解析地址：" + text);
        string[] parts = text.Split(':');
        address = "";
        port = 0;
        if (parts.Length is not (2 or 3))
        {
            Log.Error("战斗服日志：ip地址格式不正确， 地址：" + text);
            return false;
        }
        address = parts.Length == 2 ? parts[0] : text.StartsWith("ws", StringComparison.Ordinal) ? text : parts[1].Replace("//", "");
        return int.TryParse(parts[^1], NumberStyles.Integer, CultureInfo.InvariantCulture, out port);
    }

    private void Open(string address, int port)
    {
        _address = address;
        LogicFrame.WatchDog.Forgive();
        MNetwork.Instance.Connect(MNetwork.NetChannel.BattleField, _useUdp, address, port, NetworkStateChanged);
    }

    private void SelectHostDone(List<HostData> hosts)
    {
        if (_msgBody == null)
            return;
        Log.Info("战斗服日志：上车点选择完成");
        HostData? selected = null;
        foreach (HostData host in hosts)
        {
            Log.Info($"战斗服日志：上车点: ip:{host.Address} port:{host.Port} ping:{host.Ping} 获取成功：{host.Success}");
            if (!host.IsSelected)
                continue;
            selected = host;
            break;
        }
        if (selected != null)
        {
            Log.Info($"战斗服日志：成功选择上车点: {selected.Address} port: {selected.Port}");
            Open(selected.Address, selected.Port);
        }
        else
        {
            Log.Info("战斗服日志：选择上车点失败");
            if (ParseIPAddress(_msgBody.SvrAddress, out string address, out int port))
            {
                Log.Info($"战斗服日志：回退到默认地址 ip: {address} port: {port}");
                Open(address, port);
            }
        }
        HostLuaBridge.SelectHostDone(selected != null, hosts);
        Scheduler.NeverPause.DelayCall(ConnectTimeout, WaitConnectTimeout);
    }

    private void WaitConnectTimeout(float elapsed)
    {
        Log.Info("战斗服日志：连接超时，开始重连");
        MNetwork.Instance.Disconnect(MNetwork.NetChannel.BattleField, MNetwork.NetState.None);
        Reconnect();
    }

    private void NetworkStateChanged(MNetwork.NetState state)
    {
        Scheduler.NeverPause.CancelCallback(WaitConnectTimeout);
        switch (state)
        {
            case MNetwork.NetState.ConnectFailed or MNetwork.NetState.BreakOff:
                Log.Info("战斗服日志：战斗服连接断开 " + state);
                _isWaitLoginRes = _isLogin = false;
                StopPing();
                Reconnect();
                break;
            case MNetwork.NetState.ConnectSuccess:
                Log.Info("战斗服日志：战斗服连接成功");
                LoginReq();
                break;
        }
    }

    /// <summary>The player reads his result, and needn't hear that the server closes the battle behind it.</summary>
    private bool IsOver => GameState is { IsStart: true, IsFinished: true };

    private void Reconnect()
    {
        if (GameState.IsFinished && !_stageProxy.IsInStage)
            return;
        _pingProxy.StartPing(); // the game server may be lost as well
        Scheduler.NeverPause.RepeatCallForever(0f, WaitForLoginGameServer);
        if (_isOpenedUI || IsOver)
            return;
        _isOpenedUI = true;
        HostLuaBridge.OpenReconnectionTips(); // last, for the scripts may leave instead
    }

    // The battle server knows only who is logged in on the game server.
    private void WaitForLoginGameServer(float elapsed)
    {
        if (!GameState.Manager.IsOnline || _msgBody == null || Clock.UnscaledTime - _connectTime < ConnectInterval)
            return;
        Scheduler.NeverPause.CancelCallback(WaitForLoginGameServer);
        Connect();
    }

    private void LoginReq()
    {
        if (_msgBody == null)
            return;
        _isWaitLoginRes = true;
        _loginTime = Clock.UnscaledTime;
        Scheduler.NeverPause.RepeatCallForever(0f, CheckLogin);
        Scheduler.NeverPause.DelayCall(ResendInterval, SendLogin);
        SendLogin(0f);
    }

    // Once more after a second, for a packet may get lost.
    private void SendLogin(float elapsed)
    {
        if (!_isWaitLoginRes || _msgBody == null)
            return;
        var login = new CsPworldAwakeReq { Uin = GameState.Manager.Uin, Token = GameState.Manager.Token, PworldId = _msgBody.Id };
        Log.Info($"战斗服日志：请求登陆战斗服 uin: {login.Uin} pworld: {login.PworldId}");
        SendMessage(MNetwork.NetChannel.BattleField, CsMsgType.MsgPworldAwakeReq, login);
        HostLuaBridge.ReportPort(MNetwork.Instance.LocalPort);
    }

    // By the time that passes for the server, too: timers run faster while frames are caught up.
    private void CheckLogin(float elapsed)
    {
        if (_isWaitLoginRes && Clock.UnscaledTime - _loginTime < LoginTimeout)
            return;
        Scheduler.NeverPause.CancelCallback(CheckLogin);
        if (!_isWaitLoginRes)
            return;
        HostLuaBridge.PingTimeOut("CsPworldAwakeReq Timeout");
        Log.Info("战斗服日志：登陆消息没回，尝试重新建立连接");
        MNetwork.Instance.Disconnect(MNetwork.NetChannel.BattleField, MNetwork.NetState.None);
        Reconnect();
    }

    private void MsgLoginRes(CsPworldAwakeRes message)
    {
        if (_isOpenedUI)
        {
            _isOpenedUI = false;
            HostLuaBridge.CloseReconnectionTips();
        }
        Log.Info("战斗服日志：登陆战斗服返回，返回代码： " + message.Succ);
        _isWaitLoginRes = false;
        if (message.Succ != CsErrorCode.ErrCodeSucc)
        {
            // The scripts decide. While the battle runs, its watchdog soon tries again: the server may only have come back too early.
            // Who is in has asked twice, and only the second login was refused.
            if (!IsOver && !_isLogin)
                HostLuaBridge.EnterBattleFieldError(LoginError, (int)message.Succ, _progress);
            return;
        }
        _isLogin = true;
        _pingProxy.StopPing();
        _frameAtLogin = LogicFrame.ServerFrame;
        StartPing();
        LogicFrame.SetMissingFrameHost(message.MissFrameUrl);
        if (_progress > 0)
            LoadingProgressReq(_progress);
        LogicFrame.Resume();
    }

    private void StartPing()
    {
        _pingTicks = 0;
        SendPing();
        Scheduler.NeverPause.RepeatCallForever(PingInterval, PingTick);
    }

    public void StopPing() => Scheduler.NeverPause.CancelCallback(PingTick);

    private void SendPing()
    {
        _heartBeatReqTime = WallClock.Ticks;
        SendMessage(MNetwork.NetChannel.BattleField, CsMsgType.MsgPingReq, _csPingReq);
    }

    private void PingTick(float elapsed)
    {
        IcmpPing.Ping(_address, PingTimeoutMS);
        MNetwork hub = MNetwork.Instance;
        if (!hub.IsConnected(MNetwork.NetChannel.BattleField) || !_isLogin || LogicFrame.SkipView || LogicFrame.IsChasingFrame)
        {
            _pingTicks = 0;
            hub.HeartBeatTime = WallClock.Ticks;
            return;
        }
        if (_pingTicks++ < PingTimeout)
        {
            SendPing();
            return;
        }
        _pingTicks = 0;
        Log.Warning("战斗服日志：连接超时");
        HostLuaBridge.PingTimeOut("Battle Server Timeout");
        Performance.Ping = -1;
        hub.Timeout(MNetwork.NetChannel.BattleField);
        hub.HeartBeatTime = WallClock.Ticks;
    }

    private void MsgPingRes()
    {
        _pingTicks = 0;
        Performance.Ping = PingProxy.Milliseconds(MNetwork.Instance.HeartBeatTime - _heartBeatReqTime);
        MNetwork.Instance.OnPingResponse();
    }

    /// <summary>Counts both servers as heard from just now, while frames are caught up.</summary>
    public void ResetPing() => MNetwork.Instance.HeartBeatTime = MNetwork.Instance.HeartBeatTimeGs = WallClock.Ticks;

    private void ClearConnection()
    {
        _hostSelector?.Cancel();
        _hostSelector = null;
        _msgBody = null;
        _address = null;
        _heartBeatReqTime = 0;
        _pingTicks = 0;
        _useUdp = _isWaitLoginRes = _isLogin = _isOpenedUI = false;
        Performance.Ping = 0;
        StopPing();
        MNetwork.Instance.Disconnect(MNetwork.NetChannel.BattleField, MNetwork.NetState.None);
        Scheduler.NeverPause.CancelCallback(WaitForLoginGameServer);
        Scheduler.NeverPause.CancelCallback(WaitConnectTimeout);
        Scheduler.NeverPause.CancelCallback(CheckLogin);
    }
}
