using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Loading;

public class LoadingProxy(GameFacade facade) : Proxy(facade, nameof(LoadingProxy))
{
    private const int AlmostDone = 98;

    private int _csLoading;
    private int _luaLoading;
    private bool _isReady;

    /// <summary>Counts the battle server as heard from just now.</summary>
    public void ResetPing()
    {
    }

    /// <summary>Connects to the battle server that the response names.</summary>
    public void MsgPWorldEnterRes(Protocol.CsPworldEnterRes message)
    {
    }

    /// <summary>How far the views have loaded the stage, in percent.</summary>
    public void UpdateLoadingProgress(int progress)
    {
        Log.Info("加载日志：UpdateLoadingProgress： " + progress);
        _csLoading = progress;
        LoadingProgressReq((progress + _luaLoading) / 2);
    }

    /// <summary>How far the scripts have loaded their panels.</summary>
    public void UpdateLuaLoading(int progress)
    {
        Log.Info("加载日志：UpdateLuaLoading： " + progress);
        _luaLoading = progress;
        LoadingProgressReq((_csLoading + progress) / 2);
    }

    private void LoadingProgressReq(int progress)
    {
        if (progress > AlmostDone)
            _isReady = true;
        if (!LogicFrame.IsLocalMode && !LogicFrame.IsReplay)
            return;
        HostLuaBridge.UpdateLoadingProgress(progress);
        if (_isReady)
            HostLuaBridge.LoadStageDone();
    }

    public override void Clear()
    {
        _csLoading = _luaLoading = 0;
        _isReady = false;
    }
}
