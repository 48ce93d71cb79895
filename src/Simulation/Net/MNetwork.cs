using Google.Protobuf.Reflection;
using Protocol;

namespace CSCommon.Network;

/// <summary>
/// The network hub: one socket a channel, the handlers by message id, and the messages that wait for the main thread.
/// Sockets parse on their own threads; only the handlers run on the main one.
/// </summary>
public sealed partial class MNetwork
{
    public enum NetChannel
    {
        Auth = 0,

        /// <summary>The game server.</summary>
        Game = 1,

        /// <summary>The battle server.</summary>
        BattleField = 2,

        All = 3,
    }

    public enum NetState
    {
        None = 0,
        ConnectFailed = 1,

        /// <summary>A connection was lost.</summary>
        BreakOff = 2,

        ConnectSuccess = 3,
        Closed = 4,
    }

    private sealed class ChannelData(ISocketChannel socket, Action<NetState>? callback, Action<NetState>? callbackLua)
    {
        public readonly ISocketChannel Socket = socket;
        public readonly Action<NetState>? NetworkStateCallback = callback;
        public readonly Action<NetState>? NetworkStateCallbackLua = callbackLua;
        public NetState LastState = NetState.None;

        public void Report(NetState state)
        {
            NetworkStateCallback?.Invoke(state);
            NetworkStateCallbackLua?.Invoke(state);
        }
    }

    private const double DispatchBudget = 0.2;

    private static MNetwork? _instance;

    private readonly Dictionary<ushort, RegisterData> _callbackDic = [];

    // Guards the registry, the queue and the pool; the same thread may take it again in a handler.
    private readonly List<MessageData> _newMsgList = [];
    private readonly Queue<MessageData> _msgDataPool = [];

    // Replaced as a whole, because the receiving threads read it.
    private ChannelData[] _channelList = [];

    private long _heartBeatTime = long.MaxValue;
    private long _heartBeatTimeGs = long.MaxValue;

    public static MNetwork Instance => _instance ??= new();

    /// <summary>Makes the socket of a channel: datagrams or a stream.</summary>
    public static Func<MNetwork, NetChannel, bool, ISocketChannel> MakeSocket { get; set; } = MakeRealSocket;

    public static ISocketChannel MakeRealSocket(MNetwork hub, NetChannel channel, bool isUdp) =>
        isUdp ? new UdpSocket(hub, channel) : new TcpSocket(hub, channel);

    /// <summary>When the battle server last answered a ping, in units of 100 ns.</summary>
    public long HeartBeatTime
    {
        get => Interlocked.Read(ref _heartBeatTime);
        set => Interlocked.Exchange(ref _heartBeatTime, value);
    }

    /// <summary>When the game server last answered a ping.</summary>
    public long HeartBeatTimeGs
    {
        get => Interlocked.Read(ref _heartBeatTimeGs);
        set => Interlocked.Exchange(ref _heartBeatTimeGs, value);
    }

    public int NewMessageCount => _newMsgList.Count;

    public int LocalPort
    {
        get
        {
            foreach (ChannelData channel in _channelList)
            {
                if (channel.Socket.IsUDP)
                    return channel.Socket.LocalPort;
            }
            return 0;
        }
    }

    public void Connect(NetChannel channel, bool isUdp, string ip, int port, Action<NetState>? callback) =>
        Open(channel, isUdp, ip, port, callback, null);

    public void ConnectLua(NetChannel channel, bool isUdp, string ip, int port, Action<NetState>? callback) =>
        Open(channel, isUdp, ip, port, null, callback);

    private void Open(
        NetChannel channel, bool isUdp, string ip, int port, Action<NetState>? callback, Action<NetState>? callbackLua)
    {
        RemoveChannel(channel, NetState.None);
        ISocketChannel socket = MakeSocket(this, channel, isUdp);
        _channelList = [.. _channelList, new ChannelData(socket, callback, callbackLua)];
        socket.Connect(ip, port);
    }

    /// <summary>The present connection of a channel; the next one is another object.</summary>
    public ISocketChannel? SocketOf(NetChannel channel) => FindChannel(channel)?.Socket;

    private ChannelData? FindChannel(NetChannel channel) => Array.Find(_channelList, data => data.Socket.Channel == channel);

    public bool IsConnected(NetChannel channel)
    {
        foreach (ChannelData data in _channelList)
        {
            if (data.Socket.Channel == channel)
                return data.Socket.State == NetState.ConnectSuccess;
        }
        return false;
    }

    /// <summary>Only a broken connection is reported.</summary>
    public void Disconnect(NetChannel channel, NetState state) => RemoveChannel(channel, state);

    public void Disconnect()
    {
        for (int i = _channelList.Length - 1; i >= 0; i--)
            RemoveChannel(_channelList[i].Socket.Channel, NetState.None);
    }

    /// <summary>Breaks a channel off, or every channel.</summary>
    public void Timeout(NetChannel channel)
    {
        ChannelData[] channels = _channelList;
        for (int i = channels.Length - 1; i >= 0; i--)
        {
            if (channel == NetChannel.All || channels[i].Socket.Channel == channel)
                RemoveChannel(channels[i].Socket.Channel, NetState.BreakOff);
        }
    }

    private void RemoveChannel(NetChannel channel, NetState state)
    {
        ChannelData? data = FindChannel(channel);
        _channelList = Array.FindAll(_channelList, other => other != data);
        // Only now: until it was off the list, its socket could still bring a message.
        ClearNewMessage(channel);
        if (data == null)
            return;
        data.Socket.Disconnect();
        if (state == NetState.BreakOff)
            data.Report(state);
    }

    // What a removed channel has received is never handled.
    private void ClearNewMessage(NetChannel channel)
    {
        lock (_newMsgList)
        {
            for (int i = _newMsgList.Count - 1; i >= 0; i--)
            {
                if (_newMsgList[i].Socket!.Channel != channel)
                    continue;
                _msgDataPool.Enqueue(_newMsgList[i]);
                _newMsgList.RemoveAt(i);
            }
        }
    }

    public void SendMessage(NetChannel channel, CsMsgType msgType, IMessage message)
    {
        if (ConnectedSocket(channel) is { } socket)
            socket.SendMessage((ushort)msgType, message.ToByteArray());
    }

    public void SendMessage(int channel, ushort msgType, byte[] message) =>
        ConnectedSocket((NetChannel)channel)?.SendMessage(msgType, message);

    private ISocketChannel? ConnectedSocket(NetChannel channel)
    {
        if (FindChannel(channel) is { } data && data.Socket.State == NetState.ConnectSuccess)
            return data.Socket;
        Log.Info("Network not available");
        return null;
    }

    public void RegisterMessage(MessageDescriptor messageDescriptor, CsMsgType msgType, Action<IMessage> callback)
    {
        lock (_newMsgList)
        {
            RegisterData data = DataFor((ushort)msgType);
            data.CallbackWithProtoBuff = callback;
            data.MessageParser = messageDescriptor.Parser;
        }
    }

    public void RegisterMessage(ushort msgType, Action<byte[]> callback)
    {
        lock (_newMsgList)
            DataFor(msgType).CallbackWithByteArray = callback;
    }

    public void RegisterMessageLua(ushort msgType, Action<byte[]> callback)
    {
        lock (_newMsgList)
            DataFor(msgType).CallbackWithByteArrayLua = callback;
    }

    private RegisterData DataFor(ushort msgType)
    {
        if (!_callbackDic.TryGetValue(msgType, out RegisterData? data))
            _callbackDic.Add(msgType, data = new());
        return data;
    }

    public void UnregisterMessage(CsMsgType type) => UnregisterMessageInternal((ushort)type, isBytesCallback: false);

    public void UnregisterMessage(ushort type) => UnregisterMessageInternal(type, isBytesCallback: true);

    // The scripts' handler of the id goes too, whichever kind is taken away; also from messages that wait already.
    private void UnregisterMessageInternal(ushort msgType, bool isBytesCallback)
    {
        lock (_newMsgList)
        {
            if (!_callbackDic.TryGetValue(msgType, out RegisterData? data))
                return;
            if (isBytesCallback)
                data.CallbackWithByteArray = null;
            else
                (data.CallbackWithProtoBuff, data.MessageParser) = (null, null);
            data.CallbackWithByteArrayLua = null;
            if (data.IsEmpty)
                _callbackDic.Remove(msgType);

            for (int i = _newMsgList.Count - 1; i >= 0; i--)
            {
                MessageData message = _newMsgList[i];
                if (message.MsgType != msgType)
                    continue;
                if (isBytesCallback)
                    message.CallbackWithByteArray = null;
                else
                    message.CallbackWithProtoBuff = null;
                message.CallbackWithByteArrayLua = null;
                if (!message.HasCallback)
                    _newMsgList.RemoveAt(i);
            }
        }
    }

    /// <summary>Called by a socket's receiving thread for each message.</summary>
    public void NewMessageHandler(ISocketChannel socket, ushort msgType, byte[] msgBody)
    {
        lock (_newMsgList)
        {
            if (!IsChannelActive(socket))
                return;
            if (msgType == (ushort)CsMsgType.MsgGamesvrPingRes)
                HeartBeatTimeGs = WallClock.Ticks;
            else if (msgType == (ushort)CsMsgType.MsgPingRes)
                HeartBeatTime = WallClock.Ticks;
            if (!_callbackDic.TryGetValue(msgType, out RegisterData? handlers))
                return;

            IMessage? message;
            try
            {
                message = handlers.Deserialize(msgBody);
            }
            catch (Exception e)
            {
                Log.Error("Deserialize protocol error: " + e.Message);
                return;
            }
            MessageData data = _msgDataPool.TryDequeue(out MessageData? free) ? free : new();
            data.Socket = socket;
            data.MsgType = msgType;
            data.CallbackWithProtoBuff = handlers.CallbackWithProtoBuff;
            data.CallbackWithByteArray = handlers.CallbackWithByteArray;
            data.CallbackWithByteArrayLua = handlers.CallbackWithByteArrayLua;
            data.ProtoBufData = message;
            data.ByteArray = msgBody;
            _newMsgList.Add(data);
        }
        if (socket.ExecuteOnMainThread)
            Update();
    }

    private bool IsChannelActive(ISocketChannel socket) =>
        socket.State == NetState.ConnectSuccess && Array.Exists(_channelList, data => data.Socket == socket);

    /// <summary>Once a drawn frame: reports changed channels, then handles what has arrived, 0.2 s at most.</summary>
    public void Update()
    {
        ChannelData[] channels = _channelList;
        for (int i = channels.Length - 1; i >= 0; i--)
        {
            ChannelData channel = channels[i];
            NetState state = channel.Socket.State;
            if (state == channel.LastState || Array.IndexOf(_channelList, channel) < 0)
                continue;
            channel.LastState = state;
            if (state == NetState.BreakOff)
                RemoveChannel(channel.Socket.Channel, state);
            else
                channel.Report(state);
        }

        lock (_newMsgList)
        {
            double start = Clock.RealTime;
            while (_newMsgList.Count > 0)
            {
                MessageData message = _newMsgList[0];
                _newMsgList.RemoveAt(0);
                message.DispatchMessage();
                _msgDataPool.Enqueue(message);
                if (Clock.RealTime - start > DispatchBudget)
                    break;
            }
        }
    }

    public static void Destroy()
    {
        if (_instance is not { } hub)
            return;
        try
        {
            hub._tulvoClient.Dispose();
        }
        catch (Exception e)
        {
            Log.Error("The acceleration service failed: " + e.Message);
        }
        hub.Disconnect();
        lock (hub._newMsgList)
        {
            hub._callbackDic.Clear();
            hub._newMsgList.Clear();
            hub._msgDataPool.Clear();
        }
        _instance = null;
    }
}
