using System.Net;
using System.Net.Sockets;

namespace Tulvo.Runtime;

/// <summary>
/// Starts and stops the acceleration and the measurement of a phone's paths, and connects through the local proxy that the
/// acceleration opens. Where the phone's service is absent, every state stays idle.
/// </summary>
public sealed partial class TulvoClient : IDisposable
{
    private int? _accCallbackId;
    private int? _measureCallbackId;
    private bool _shouldUseAcc;

    // Asked for: events that come otherwise are late.
    private volatile bool _accState;
    private volatile bool _measureState;

    private ISocket? _proxySocket;
    private ISocket? _directSocket;

    public event Action<bool>? AccServerStateChangedEvent;

    /// <summary>For the next start.</summary>
    public AccConfig? AccConfig { get; set; }

    public AccStrategy AccStrategy { get; private set; }

    public IAccCallback? AccCallback { get; set; }

    public IMeasureCallback? MeasureCallback { get; set; }

    /// <summary>Asked when the measured paths no longer need the acceleration.</summary>
    public Func<bool>? ShouldStopAccNow { get; set; }

    public ISocket? ProxySocket => _proxySocket;

    public ISocket? DirectSocket => _directSocket;

    public ISocket? Socket => _proxySocket ?? _directSocket;

    public IPAddress ProxyHost { get; } = IPAddress.Loopback;

    public int ProxyPort { get; private set; }

    public OrvikSdkState SdkState { get; private set; }

    public OrvikProxyConnState ProxyConnState { get; private set; }

    public OrvikProxyConnState DirectConnState { get; private set; }

    public OrvikOperationState AccServerState { get; private set; }

    public OrvikOperationState MeasureState { get; private set; }

    public OrvikMetrics Metrics { get; } = new();

    public bool ShouldUseAcc
    {
        get => AccServerState == OrvikOperationState.Started && (AccStrategy == AccStrategy.FullTime || _shouldUseAcc);
        set => _shouldUseAcc = value;
    }

    public void Init(AccStrategy strategy, string deviceId, string dataKey, bool debug, bool initWhenVpnConnected)
    {
        if (!Enum.IsDefined(strategy))
            throw new ArgumentOutOfRangeException(nameof(strategy));
        AccStrategy = strategy;
        TulvoApi.Init(deviceId, dataKey, debug);
        if (!TulvoApi.Initiated)
            Log.Warning("TulvoSdk init failed.");
        else if (!initWhenVpnConnected && TulvoApi.IsUsingVpn())
            Log.Warning("TulvoSdk init failed: vpn detected.");
        else
            SdkState = OrvikSdkState.Initiated;
    }

    public async Task StartAcc()
    {
        Log.Info($"TulvoSdk StartAcc. {SdkState} {AccServerState}");
        if (SdkState != OrvikSdkState.Initiated)
            return;
        if (AccServerState is not (OrvikOperationState.Idle or OrvikOperationState.Failed))
        {
            Log.Info("TulvoSdk StartAcc return: invalid state: " + AccServerState);
            return;
        }
        _shouldUseAcc = true;
        AccServerState = OrvikOperationState.Starting;
        _accState = true;
        _accCallbackId ??= await TulvoApi.RegisterAccCallback(new InnerAccCallback(this)).ConfigureAwait(false);
        // It counts as started when the service says so by an event.
        ProxyPort = await TulvoApi.StartAcc(AccConfig ?? AccConfig.Redundant).ConfigureAwait(false);
    }

    public async Task StopAcc()
    {
        Log.Info($"TulvoSdk StopAcc. {SdkState} {AccServerState}");
        if (SdkState != OrvikSdkState.Initiated || AccServerState != OrvikOperationState.Started)
            return;
        DisconnectProxySocket();
        AccServerState = OrvikOperationState.Stopping;
        _accState = false;
        if (_accCallbackId is { } id)
            TulvoApi.UnregisterAccCallback(id);
        _accCallbackId = null;
        await TulvoApi.StopAcc().ConfigureAwait(false);
        AccServerState = OrvikOperationState.Idle;
    }

    public async Task StartMeasure(MeasureConfig? config)
    {
        Log.Info($"TulvoSdk StartMeasure. {SdkState} {MeasureState}");
        if (SdkState != OrvikSdkState.Initiated || MeasureState != OrvikOperationState.Idle)
            return;
        MeasureState = OrvikOperationState.Starting;
        _measureState = true;
        _measureCallbackId ??= await TulvoApi.RegisterMeasureCallback(new InnerMeasureCallback(this)).ConfigureAwait(false);
        await TulvoApi.StartMeasure(config ?? new()).ConfigureAwait(false);
        MeasureState = OrvikOperationState.Started;
    }

    public async Task StopMeasure()
    {
        Log.Info($"TulvoSdk StopMeasure. {SdkState} {MeasureState}");
        if (SdkState != OrvikSdkState.Initiated || MeasureState != OrvikOperationState.Started)
            return;
        MeasureState = OrvikOperationState.Stopping;
        _measureState = false;
        if (_measureCallbackId is { } id)
            TulvoApi.UnregisterMeasureCallback(id);
        _measureCallbackId = null;
        await TulvoApi.StopMeasure().ConfigureAwait(false);
        MeasureState = OrvikOperationState.Idle;
    }

    /// <summary>Blocks until the local proxy has reached the target. Datagrams get a direct socket beside it.</summary>
    public void Connect(IPAddress targetHost, int targetPort, bool reliable)
    {
        if (SdkState != OrvikSdkState.Initiated)
            return;
        var target = new IPEndPoint(targetHost, targetPort);
        if (!reliable)
            ConnectDirectly(target);

        ProxyConnState = OrvikProxyConnState.Connecting;
        ISocket socket = SocketFactory.CreateProxy(ProxyHost, ProxyPort, reliable, null);
        // A channel may still hold the one before; whoever holds it disposes of it.
        _proxySocket = socket;
        try
        {
            socket.Connect(target);
        }
        catch
        {
            socket.Dispose();
            StopAcc().Forget();
            throw;
        }
        ProxyConnState = OrvikProxyConnState.Connected;
    }

    private void ConnectDirectly(IPEndPoint target)
    {
        DirectConnState = OrvikProxyConnState.Connecting;
        ISocket socket = SocketFactory.CreateDirect(new(target.AddressFamily, SocketType.Dgram, ProtocolType.Udp));
        Interlocked.Exchange(ref _directSocket, socket)?.Dispose();
        socket.Connect(target);
        DirectConnState = OrvikProxyConnState.Connected;
    }

    /// <summary>Also for a channel that still uses it.</summary>
    public void DisconnectProxySocket()
    {
        Interlocked.Exchange(ref _proxySocket, null)?.Dispose();
        ProxyConnState = OrvikProxyConnState.Idle;
    }

    public void DisconnectSocket()
    {
        if (SdkState != OrvikSdkState.Initiated)
            return;
        DisconnectProxySocket();
        Interlocked.Exchange(ref _directSocket, null)?.Dispose();
        DirectConnState = OrvikProxyConnState.Idle;
    }

    public void Dispose()
    {
        TulvoApi.ClearCallbacks();
        if (SdkState != OrvikSdkState.Initiated)
            return;
        _accState = _measureState = false;
        DisconnectSocket();
        StopMeasure().Forget();
        StopAcc().Forget();
    }
}
