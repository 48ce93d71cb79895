using Protocol;

namespace CSCommon.Loading;

/// <summary>
/// Carries an online battle from its enter response to the moment when everybody has loaded, and keeps its connection. Of
/// battles that need no server it only reports how far they have loaded.
/// </summary>
public partial class LoadingProxy(GameFacade facade) : Proxy(facade)
{
    private const int AlmostDone = 98;
    private const float ResendInterval = 1f;
    private const float ChaseCheckInterval = 0.5f;

    /// <summary>Which step the server refused, for the scripts.</summary>
    private const int LoginError = 1;
    private const int LoadingError = 2;

    private readonly CsLoadingReq _csLoadingReq = new();
    private StageProxy _stageProxy = null!;
    private PingProxy _pingProxy = null!;

    /// <summary>Everybody has loaded, or the server refused.</summary>
    private bool _isLoadDone;

    /// <summary>This client has loaded.</summary>
    private bool _isReady;

    private int _progress;
    private int _csLoading;
    private int _luaLoading;

    public override void Start()
    {
        _stageProxy = RetrieveProxy<StageProxy>();
        _pingProxy = RetrieveProxy<PingProxy>();
        RegisterMessage(CsPworldAwakeRes.Descriptor, CsMsgType.MsgPworldAwakeRes, message => MsgLoginRes((CsPworldAwakeRes)message));
        RegisterMessage(CsLoadingRes.Descriptor, CsMsgType.MsgLoadingRes, message => MsgLoadingRes((CsLoadingRes)message));
        RegisterMessage(CsLoadingInfo.Descriptor, CsMsgType.MsgLoadingInfo, _ => MsgLoadDone());
        RegisterMessage(CsPingRes.Descriptor, CsMsgType.MsgPingRes, _ => MsgPingRes());
    }

    /// <summary>How far the views have loaded the stage, in percent.</summary>
    public void UpdateLoadingProgress(int progress)
    {
        Log.Detail("加载日志：UpdateLoadingProgress： " + progress);
        _csLoading = progress;
        LoadingProgressReq((progress + _luaLoading) / 2);
    }

    /// <summary>How far the scripts have loaded their panels.</summary>
    public void UpdateLuaLoading(int progress)
    {
        Log.Detail("加载日志：UpdateLuaLoading： " + progress);
        _luaLoading = progress;
        LoadingProgressReq((_csLoading + progress) / 2);
    }

    private void LoadingProgressReq(int progress)
    {
        if (progress > AlmostDone)
            _isReady = true;
        if (LogicFrame.IsLocalMode || LogicFrame.IsReplay)
        {
            HostLuaBridge.UpdateLoadingProgress(progress);
            if (_isReady)
                HostLuaBridge.LoadStageDone();
            return;
        }
        if (_isReady && (!_isLoadDone || !GameState.IsFinished))
            Scheduler.NeverPause.RepeatCallForever(ResendInterval, ReSendLoading);
        _progress = progress;
        if (!_isLogin)
            return;
        Log.Info("战斗服日志：发送加载进度 " + progress);
        _csLoadingReq.Progress = progress;
        SendMessage(MNetwork.NetChannel.BattleField, CsMsgType.MsgLoadingReq, _csLoadingReq);
    }

    // Says again and again that it is ready, until everybody is and the server makes frames. One that has failed meanwhile has
    // forgotten it.
    private void ReSendLoading(float elapsed)
    {
        if (_isLoadDone && LogicFrame.ServerFrame > _frameAtLogin)
            Scheduler.NeverPause.CancelCallback(ReSendLoading);
        else
            LoadingProgressReq(100);
    }

    private void MsgLoadingRes(CsLoadingRes message)
    {
        if (_isLoadDone)
        {
            Log.Warning("战斗服日志：客户端都加载完成了，仍然收到了MsgLoadingRes");
            return;
        }
        if (message.Succ != CsErrorCode.ErrCodeSucc)
        {
            Log.Warning("战斗服日志：MsgLoadingRes返回错误，错误码：" + message.Succ);
            _isLoadDone = true;
            Scheduler.NeverPause.CancelCallback(ReSendLoading);
            HostLuaBridge.EnterBattleFieldError(LoadingError, (int)message.Succ, _progress);
            return;
        }
        float sum = 0f;
        foreach (CsPworldPlayer player in message.Players)
        {
            int progress = player.Loading?.Progress ?? 0;
            // Nobody waits for those who aren't there.
            sum += player.State == PworldPlayerState.PpsOnline ? progress : 100;
            Log.Info($"战斗服日志：收到加载进度 uin: {player.Uin} 是否在线：{player.State} 进度：{progress}");
        }
        HostLuaBridge.UpdateLoadingProgress(message.Players.Count == 0 ? 0f : sum / message.Players.Count);
    }

    private void MsgLoadDone()
    {
        Log.Info("战斗服日志：服务器通知客户端所有玩家都加载好了");
        LoadStageDone();
    }

    /// <summary>The server's first frame says as well that everybody is there.</summary>
    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        if (frame.Index == 0 && _isReady && _msgBody != null)
            LoadStageDone();
    }

    private void LoadStageDone()
    {
        if (!_isReady)
        {
            _isReady = _csLoading > AlmostDone;
            Log.Error("战斗服日志：客户端还没加载完成就收到MsgFrameRes或MsgLoadingInfo");
        }
        if (_isLoadDone)
            return;
        _isLoadDone = true;
        Scheduler.NeverPause.RepeatCallForever(ChaseCheckInterval, WaitChasingFrame);
    }

    // The stage is shown when the frames that were missed have been played.
    private void WaitChasingFrame(float elapsed)
    {
        if (LogicFrame.IsChasingFrame)
            return;
        Scheduler.NeverPause.CancelCallback(WaitChasingFrame);
        HostLuaBridge.UpdateLoadingProgress(100f);
        HostLuaBridge.LoadStageDone();
    }

    public override void Clear()
    {
        _isLoadDone = _isReady = false;
        _progress = _luaLoading = _csLoading = 0;
        Scheduler.NeverPause.CancelCallback(ReSendLoading);
        Scheduler.NeverPause.CancelCallback(WaitChasingFrame);
        ClearConnection();
        LogicFrame.WatchDog.CloseWatchDog();
    }
}
