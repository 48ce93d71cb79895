using System.Net;
using System.Net.Sockets;

namespace CSCommon.Network;

/// <summary>
/// One connection of the hub, for one use. It is looked up and opened in the background; then a thread of its own receives
/// and another sends. Whoever disconnects it is done with it at once: the threads end by themselves.
/// </summary>
public abstract class ChannelSocket(MNetwork hub, MNetwork.NetChannel channel, int loopSize) : ISocketChannel
{
    protected const int BufferSize = 8192;

    /// <summary>Milliseconds between two looks at something that nobody reports.</summary>
    protected const int Pause = 50;

    /// <summary>Messages that the main loop hasn't handled. A server that sends still more has to wait.</summary>
    private const int MostWaiting = 10_000;

    // Also guards the state and the socket.
    private readonly Queue<byte[]> _sendQueue = [];
    private readonly AutoResetEvent _autoResetEvent = new(false);
    private volatile MNetwork.NetState _state;
    private ISocket? _socket;
    private bool _usingProxy;
    private IPAddress? _address;
    private volatile bool _wasHeard;

    public MNetwork.NetChannel Channel => channel;

    public MNetwork.NetState State => _state;

    public abstract bool IsUDP { get; }

    public bool ExecuteOnMainThread => false;

    public int LocalPort { get; protected set; }

    protected MNetwork Hub => hub;

    public void Connect(string ip, int port) => Task.Run(() => Open(ip, port));

    private void Open(string host, int port)
    {
        string? problem = NoAddress;
        try
        {
            foreach (IPAddress address in ServerAddresses.Find(host))
            {
                if (_state == MNetwork.NetState.Closed || TryOpen(address, port, ref problem))
                    return;
            }
        }
        catch (Exception e)
        {
            problem = Describe(e);
        }
        if (Change(MNetwork.NetState.None, MNetwork.NetState.ConnectFailed) && problem != null)
            Log.Info("Connect Server Error:" + problem);
    }

    private bool TryOpen(IPAddress address, int port, ref string? problem)
    {
        _address = address;
        try
        {
            Begin(Open(address, port));
            return true;
        }
        catch (Exception e)
        {
            ServerAddresses.PutLast(address);
            problem = Describe(e);
            return false;
        }
    }

    /// <summary>Connects in the background, or raises an error.</summary>
    protected abstract ISocket Open(IPAddress address, int port);

    /// <summary>From here on a disconnect ends the socket, also while it connects.</summary>
    protected ISocket Own(ISocket socket)
    {
        lock (_sendQueue)
        {
            _socket?.Dispose();
            _socket = socket;
            if (_state != MNetwork.NetState.Closed)
                return socket;
        }
        socket.Dispose();
        throw new OperationCanceledException("disconnected while connecting");
    }

    private void Begin(ISocket socket)
    {
        if (!Change(MNetwork.NetState.None, MNetwork.NetState.ConnectSuccess))
            return;
        new Thread(() => Receive(socket)) { IsBackground = true, Name = channel + " receive" }.Start();
        new Thread(() => Send(socket)) { IsBackground = true, Name = channel + " send" }.Start();
    }

    private bool Change(MNetwork.NetState from, MNetwork.NetState to)
    {
        lock (_sendQueue)
        {
            if (_state != from)
                return false;
            _state = to;
            return true;
        }
    }

    private void Receive(ISocket socket)
    {
        var loopBuffer = new LoopBuffer(loopSize);
        byte[] buffer = new byte[BufferSize];
        Action<ISocketChannel, ushort, byte[]> newMsgHandler = hub.NewMessageHandler;
        try
        {
            while (_state == MNetwork.NetState.ConnectSuccess)
            {
                if (hub.NewMessageCount > MostWaiting)
                {
                    Thread.Sleep(Pause);
                    continue;
                }
                int count = socket.Receive(buffer, 0, BufferSize, SocketFlags.None, out SocketError error);
                if (count == 0)
                {
                    HandleNothingReceived(error);
                    continue;
                }
                _wasHeard = true;
                Performance.AddNetUsage(count);
                // The rest of a message that never came whole would swallow all that follow.
                if (IsUDP && Decoder.IsWhole(buffer.AsSpan(0, count)))
                    loopBuffer.Clear();
                loopBuffer.Write(buffer, count);
                Decoder.Decode(this, loopBuffer, newMsgHandler);
            }
        }
        catch (Exception e)
        {
            if (Change(MNetwork.NetState.ConnectSuccess, MNetwork.NetState.BreakOff))
                Log.Info(ReceiveFailure + Describe(e));
        }
    }

    protected virtual void HandleNothingReceived(SocketError error)
    {
        if (_usingProxy && TulvoApi.IsUsingVpn())
            throw new IOException("Receive message error: vpn detected");
    }

    public void SendMessage(ushort msgType, byte[] messageBody)
    {
        byte[] frame = Encoder.Encode(msgType, messageBody);
        lock (_sendQueue)
            _sendQueue.Enqueue(frame);
        _autoResetEvent.Set();
    }

    private void Send(ISocket socket)
    {
        try
        {
            while (_state == MNetwork.NetState.ConnectSuccess)
            {
                while (NextFrame() is { } frame)
                {
                    if (!socket.Connected)
                    {
                        Change(MNetwork.NetState.ConnectSuccess, MNetwork.NetState.BreakOff);
                        return;
                    }
                    int count = socket.Send(frame, 0, frame.Length, SocketFlags.None, out SocketError error);
                    if (error != SocketError.Success)
                        throw new IOException("Send message error: " + error);
                    Performance.AddNetUsage(count);
                }
                _autoResetEvent.WaitOne();
            }
        }
        catch (Exception e)
        {
            if (Change(MNetwork.NetState.ConnectSuccess, MNetwork.NetState.BreakOff))
                Log.Info(SendFailure + e);
        }
    }

    private byte[]? NextFrame()
    {
        lock (_sendQueue)
            return _state == MNetwork.NetState.ConnectSuccess && _sendQueue.TryDequeue(out byte[]? frame) ? frame : null;
    }

    public virtual void Disconnect()
    {
        SetUsingAcc(false);
        if (_address != null && !_wasHeard)
            ServerAddresses.PutLast(_address);
        ISocket? socket;
        bool wasConnected;
        lock (_sendQueue)
        {
            wasConnected = _state == MNetwork.NetState.ConnectSuccess;
            _state = MNetwork.NetState.Closed;
            (socket, _socket) = (_socket, null);
        }
        try
        {
            if (wasConnected)
                socket?.Close();
        }
        catch (Exception e)
        {
            Log.Info(CloseFailure + Describe(e));
        }
        socket?.Dispose();
        _autoResetEvent.Set();
    }

    protected void SetUsingAcc(bool value)
    {
        _usingProxy = value;
        if (IsUDP)
            hub.IsUsingAcc = value;
        else
            hub.IsUsingAccTcp = value;
    }

    /// <summary>For the log when the name stands for no address that this machine can use.</summary>
    protected virtual string? NoAddress => null;

    protected abstract string ReceiveFailure { get; }

    protected abstract string SendFailure { get; }

    protected abstract string CloseFailure { get; }

    protected abstract string Describe(Exception error);
}
