namespace CSCommon.Network;

// Switches a phone's acceleration service on and off. Where there is none, nothing here has an effect.
public sealed partial class MNetwork : IAccCallback
{
    private const string SpeedPreference = "NetworkAddSpeed";
    private const double RestartPause = 10;

    private static readonly string[] ReleasesWithoutAcceleration = ["v2.2.0", "v2.2.10000"];

    private readonly TulvoClient _tulvoClient = new();
    private bool _accSwitchState;
    private double _lastStartAccTime;

    /// <summary>Where the client's content comes from; some releases can't accelerate.</summary>
    public static string RemoteCatalogUrl { get; set; } = "";

    public bool TulvoEnabledGlobally { get; set; } = true;

    /// <summary>The datagram channel goes through the local proxy.</summary>
    public bool IsUsingAcc { get; set; }

    /// <summary>The same for the stream channel, which never does.</summary>
    public bool IsUsingAccTcp { get; set; }

    internal TulvoClient AccClient => _tulvoClient;

    /// <summary>Wanted unless the player has switched it off.</summary>
    public static int GetAccPref() => Preferences.GetInt(SpeedPreference, -1);

    public bool GetAccEnabled(uint uin) => GetAccPref() is 1 or -1;

    public bool GetTcpAccEnabled() => false;

    public void SetAccEnabled(uint uin, string? deviceId, string? dataKey, bool enable)
    {
        bool wasEnabled = GetAccEnabled(uin);
        Preferences.SetInt(SpeedPreference, enable ? 1 : 0);
        if (enable == wasEnabled)
            return;
        if (enable)
            StartAcc(uin, deviceId, dataKey);
        else
            StopAcc();
    }

    public void StartAcc(uint uin, string? deviceId, string? dataKey)
    {
        if (!TulvoApi.Service.IsAvailable)
            return;
        if (GmTools.Enabled)
        {
            TulvoEnabledGlobally = true;
            if (string.IsNullOrEmpty(deviceId) || string.IsNullOrEmpty(dataKey))
                (deviceId, dataKey) = (Settings.Get("tulvoDeviceId"), Settings.Get("tulvoDataKey"));
        }
        string? refusal =
            Array.Exists(ReleasesWithoutAcceleration, RemoteCatalogUrl.Contains) ? "Tulvo version not match"
            : !GetAccEnabled(uin) ? "Tulvo not enabled"
            : !TulvoEnabledGlobally ? "Tulvo is disabled globally"
            : string.IsNullOrEmpty(deviceId) || string.IsNullOrEmpty(dataKey) ? "Tulvo param is empty"
            : null;
        if (refusal != null)
        {
            Log.Info(refusal);
            return;
        }

        Log.Info("Start Tulvo");
        if (_tulvoClient.SdkState != OrvikSdkState.Initiated)
        {
            _tulvoClient.Init(AccStrategy.FullTime, deviceId!, dataKey!, debug: false, initWhenVpnConnected: false);
            _tulvoClient.ShouldStopAccNow = () => FindChannel(NetChannel.BattleField) == null;
            _tulvoClient.AccCallback = this;
        }
        _tulvoClient.StartMeasure(new() { time = 8000, RTT = 60, quickTime = 2000, quickRtt = 80, startForeground = false }).Forget();
        _tulvoClient.AccConfig = AccConfig.Redundant;
        _tulvoClient.StartAcc().Forget();
        _accSwitchState = true;
    }

    public void StopAcc()
    {
        Log.Info("Stop Tulvo");
        _accSwitchState = false;
        _tulvoClient.StopAcc().Forget();
        _tulvoClient.StopMeasure().Forget();
    }

    public void OnUdpSocketDisconnected()
    {
        if (_tulvoClient.SdkState != OrvikSdkState.Initiated || _tulvoClient.ShouldUseAcc)
            return;
        Log.Info("Stop Tulvo: ShouldUseAcc is false");
        _tulvoClient.StopAcc().Forget();
    }

    /// <summary>A server is there: an acceleration that has failed may try again.</summary>
    public void OnPingResponse()
    {
        if (!_accSwitchState || _tulvoClient.SdkState != OrvikSdkState.Initiated
            || _tulvoClient.AccServerState is not (OrvikOperationState.Idle or OrvikOperationState.Failed))
        {
            return;
        }
        if (Clock.RealTime - _lastStartAccTime < RestartPause)
        {
            Log.Info("Tulvo less than 10s, skip start acc");
            return;
        }
        _lastStartAccTime = Clock.RealTime;
        Log.Info("Tulvo schedule start acc after ping res");
        _tulvoClient.StartAcc().Forget();
    }

    void IAccCallback.OnSummaryInfoUpdate(string summaryInfo) => Log.Info("Tulvo OnSummaryInfoUpdate summaryInfo:" + summaryInfo);

    void IAccCallback.OnNetworkStateChanged(int type, bool available, string ip) =>
        Log.Info($"Tulvo OnNetworkStateChanged type:{type} available:{available} ip:{ip}");

    void IAccCallback.OnAccSuccess(string[] packageNames, string ip, int port) => Log.Info($"Tulvo OnAccSuccess ip:{ip} port:{port}");

    void IAccCallback.OnAccFail(string[] packageNames, int errorCode) => Log.Info("Tulvo OnAccFail errorCode:" + errorCode);
}
