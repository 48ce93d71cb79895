using System.Buffers;
using System.Buffers.Binary;
using System.Diagnostics;
using System.Globalization;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Protocol;
using Encoder = CSCommon.Network.Encoder;

namespace Tulvo.Runtime;

/// <summary>
/// A developer panel that tries out the acceleration service by hand: start it, send something through it, measure. It has
/// an acceleration client of its own.
/// </summary>
public sealed class TulvoGUI : Component, IAccCallback, IMeasureCallback
{
    private const int BufferSize = 8192;
    private const int HeaderLength = 4;
    private const uint TextLength = 256;

    [Stored] private float _designWidth = 700f;
    [Stored] private string _targetHost = "";
    [Stored] private string _targetPort = "0";
    [Stored] private string _message = "Hi";
    [Stored] private string _deviceId = "";

    private readonly TulvoClient _accClient = new();
    private readonly PingLoop _proxyPing = new();
    private readonly PingLoop _directPing = new();
    private string _dataKey = "";
    private string _pingIntervalMs = "100";
    private string _receivedMessage = "";
    private string _receivedMessageRaw = "";
    private string _sendMessageRaw = "";

    private sealed class PingLoop
    {
        public CancellationTokenSource? Running;
        public long Rtt;

        public void Stop() => Interlocked.Exchange(ref Running, null)?.Cancel();
    }

    protected override void OnCreated()
    {
        _accClient.AccCallback = this;
        _accClient.MeasureCallback = this;
    }

    protected override void OnEnabled() => DevPanels.Layout += Draw;

    protected override void OnDisabled()
    {
        DevPanels.Layout -= Draw;
        StopAllPing();
    }

    private void StopAllPing()
    {
        _proxyPing.Stop();
        _directPing.Stop();
    }

    private void Draw()
    {
        ImGui.SetNextWindowPos(new(50, 200), ImGuiCond.FirstUseEver);
        ImGui.Begin("Tulvo", ImGuiWindowFlags.AlwaysAutoResize);
        try
        {
            DrawSections();
        }
        finally
        {
            ImGui.End(); // also after a number that can't be read
        }
    }

    private void DrawSections()
    {
        ImGui.SetWindowFontScale(ImGui.GetIO().DisplaySize.X / _designWidth);
        DrawSdk();
        if (_accClient.SdkState != OrvikSdkState.Initiated)
            return;
        DrawAccServer();
        if (_accClient.AccServerState == OrvikOperationState.Started)
        {
            DrawConnection();
            DrawProfiler();
        }
        DrawMeasure();
    }

    private void DrawSdk()
    {
        ImGui.TextUnformatted($"Tulvo Sdk: {_accClient.SdkState}");
        if (_accClient.SdkState != OrvikSdkState.Idle)
            return;
        ImGui.InputText("deviceId", ref _deviceId, TextLength);
        ImGui.InputText("dataKey", ref _dataKey, TextLength, ImGuiInputTextFlags.Password);
        if (ImGui.Button("Init FullTime"))
            _accClient.Init(AccStrategy.FullTime, _deviceId, _dataKey, debug: true, initWhenVpnConnected: false);
        if (ImGui.Button("Init Dynamic"))
            _accClient.Init(AccStrategy.Dynamic, _deviceId, _dataKey, debug: true, initWhenVpnConnected: false);
    }

    private void DrawAccServer()
    {
        ImGui.Separator();
        ImGui.TextUnformatted($"Acc Proxy Server: {_accClient.AccServerState}");
        if (_accClient.AccServerState == OrvikOperationState.Idle && ImGui.Button("Start##Acc"))
            _accClient.StartAcc().Forget();
        if (_accClient.AccServerState != OrvikOperationState.Started)
            return;
        ImGui.TextUnformatted("Proxy Host: " + _accClient.ProxyHost);
        ImGui.TextUnformatted("Proxy Port: " + _accClient.ProxyPort);
        if (ImGui.Button("Stop##Acc"))
            _accClient.StopAcc().Forget();
    }

    private void DrawConnection()
    {
        ImGui.Separator();
        ImGui.TextUnformatted($"Acc Connection: {_accClient.ProxyConnState}");
        switch (_accClient.ProxyConnState)
        {
            case OrvikProxyConnState.Idle:
                ImGui.InputText("Target Host", ref _targetHost, TextLength);
                ImGui.InputText("Target Port", ref _targetPort, TextLength);
                if (ImGui.Button("Connect"))
                    Connect();
                break;
            case OrvikProxyConnState.Connecting:
                ImGui.TextUnformatted($"Target Host: {_targetHost}");
                ImGui.TextUnformatted($"Target Port: {_targetPort}");
                break;
            case OrvikProxyConnState.Connected:
                DrawMessages();
                break;
        }
    }

    // The proxy may take its time: not on the main loop.
    private void Connect()
    {
        IPAddress host = IPAddress.Parse(_targetHost);
        int port = int.Parse(_targetPort, CultureInfo.InvariantCulture);
        Task.Run(() => _accClient.Connect(host, port, reliable: false)).Forget();
    }

    private void DrawMessages()
    {
        ImGui.InputText("Message", ref _message, TextLength);
        if (ImGui.Button("Send Proxy"))
            SendAsync(_accClient.ProxySocket);
        ImGui.SameLine();
        if (ImGui.Button("Send Direct"))
            SendAsync(_accClient.DirectSocket);
        ImGui.SameLine();
        if (ImGui.Button("Disconnect"))
            _accClient.DisconnectSocket();
        ImGui.TextUnformatted($"Sent: {_sendMessageRaw}");
        ImGui.TextUnformatted($"Received: {_receivedMessage}");
        ImGui.TextUnformatted(_receivedMessageRaw);
    }

    private void DrawProfiler()
    {
        ImGui.Separator();
        ImGui.TextUnformatted("Profiler");
        ImGui.InputText("Interval, ms", ref _pingIntervalMs, TextLength);
        DrawPing("Proxy", _accClient.ProxySocket, _proxyPing);
        DrawPing("Direct", _accClient.DirectSocket, _directPing);
    }

    private void DrawPing(string name, ISocket? socket, PingLoop loop)
    {
        if (socket == null)
            return;
        ImGui.TextUnformatted($"{name} Rtt: {Interlocked.Read(ref loop.Rtt)} ms");
        ImGui.SameLine();
        if (loop.Running != null)
        {
            if (ImGui.Button("Stop " + name))
                loop.Stop();
        }
        else if (ImGui.Button("Start " + name))
        {
            int interval = int.Parse(_pingIntervalMs, CultureInfo.InvariantCulture);
            CancellationToken stop = (loop.Running = new()).Token;
            Task.Run(() => Ping(socket, loop, interval, stop)).Forget();
        }
    }

    private void Ping(ISocket socket, PingLoop loop, int interval, CancellationToken stop)
    {
        while (!stop.IsCancellationRequested)
        {
            var watch = Stopwatch.StartNew();
            SendAndReceive("Ping", socket);
            Interlocked.Exchange(ref loop.Rtt, watch.ElapsedMilliseconds);
            stop.WaitHandle.WaitOne(interval);
        }
    }

    private void DrawMeasure()
    {
        ImGui.Separator();
        ImGui.TextUnformatted($"Measure: {_accClient.MeasureState}");
        if (_accClient.MeasureState == OrvikOperationState.Idle && ImGui.Button("Start##Measure"))
            _accClient.StartMeasure(null).Forget();
        if (_accClient.MeasureState != OrvikOperationState.Started)
            return;
        UdpAssociateMetrics rtt = _accClient.Metrics.UdpAssociateMetrics.Data;
        ImGui.TextUnformatted($"Udp : mobile: {rtt.MobileRtt} ms, wifi: {rtt.WifiRtt} ms, acc: {rtt.AccRtt} ms");
        ImGui.TextUnformatted("Paths: ");
        Dirtyable<List<PathDetail>> paths = _accClient.Metrics.AccPathDetails;
        lock (paths)
        {
            foreach (PathDetail path in paths.Data)
            {
                ImGui.TextUnformatted($" {path.type}: rtt: {path.RTT} ms, rx: {path.rxBytes} B, tx: {path.txBytes} B, "
                    + $"totalRx: {path.totalRxBytes} B, totalTx: {path.totalTxBytes} B");
            }
        }
        if (ImGui.Button("Stop##Measure"))
            _accClient.StopMeasure().Forget();
    }

    private void SendAsync(ISocket? socket)
    {
        string text = _message;
        Task.Run(() =>
        {
            byte[] answer = SendAndReceive(text, socket);
            _receivedMessageRaw = Dump(answer);
            _receivedMessage = GetMessage(answer);
        }).Forget();
    }

    private byte[] SendAndReceive(string text, ISocket? socket)
    {
        string failure = "send failed: ";
        byte[] buffer = ArrayPool<byte>.Shared.Rent(BufferSize);
        try
        {
            byte[] frame = Encoder.Encode((ushort)CsMsgType.MsgPingPongReq, Encoding.UTF8.GetBytes(text));
            _sendMessageRaw = Dump(frame);
            if (socket == null)
                throw new InvalidOperationException("there is no such socket");
            socket.Send(frame, 0, frame.Length, SocketFlags.None, out _);
            failure = "receive failed: ";
            int count = socket.Receive(buffer, 0, BufferSize, SocketFlags.None, out SocketError error);
            return error == SocketError.Success ? buffer[..count] : throw new IOException(failure + error);
        }
        catch (Exception e)
        {
            Log.Error(failure + e.Message);
            throw;
        }
        finally
        {
            ArrayPool<byte>.Shared.Return(buffer);
        }
    }

    internal static string Dump(byte[] bytes) => $"{BitConverter.ToString(bytes)} (bytes: {bytes.Length})";

    /// <summary>The text in a whole frame.</summary>
    internal static string GetMessage(byte[] answer) =>
        Encoding.UTF8.GetString(answer[HeaderLength..BinaryPrimitives.ReadInt16LittleEndian(answer)]);

    bool IAccCallback.NeedPathDetails => _accClient.MeasureState == OrvikOperationState.Started;

    void IAccCallback.OnSummaryInfoUpdate(string summaryInfo) => Log.Info("OnSummaryInfoUpdate: " + summaryInfo);

    void IAccCallback.OnNetworkStateChanged(int type, bool available, string ip) =>
        Log.Info($"OnNetworkStateChanged: {type}, {available}, {ip}");

    void IAccCallback.OnAccSuccess(string[] packageNames, string ip, int port) =>
        Log.Info($"OnAccSuccess: {string.Join(", ", packageNames)}, {ip}, {port}");

    void IAccCallback.OnAccFail(string[] packageNames, int errorCode) =>
        Log.Info($"OnAccFail: {string.Join(", ", packageNames)}, {errorCode}");

    void IMeasureCallback.onAccStateChanged(int state, int code)
    {
        if (state == 0)
            StopAllPing();
    }
}
