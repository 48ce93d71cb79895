using System.Net;
using System.Net.Sockets;
using CSCommon.Network;
using Google.Protobuf;
using Protocol;

namespace Ombrel.Simulation.Tests.Net;

/// <summary>A small battle server on this machine: it lets people in, waits for all of them, then sends a frame each interval.</summary>
internal sealed class BattleServer : IDisposable
{
    /// <summary>A client takes no larger datagram.</summary>
    private const int LargestAnswer = 7000;

    private readonly Socket _socket = new(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
    private readonly Dictionary<uint, Player> _players = [];
    private readonly List<CsFrame> _frames = [];
    private readonly Timer _frameTimer;
    private readonly TimeSpan _interval;
    private bool _isStarted;

    public BattleServer(TimeSpan frameInterval, params uint[] players)
    {
        _interval = frameInterval;
        foreach (uint uin in players)
            _players.Add(uin, new Player(uin));
        _frameTimer = new(_ => NextFrame());
        _socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        new Thread(Serve) { IsBackground = true }.Start();
    }

    private sealed record Player(uint Uin)
    {
        public EndPoint? Address;
        public int Progress;
        public CsInput? Input;
        public (int From, int To) Silence;
        public int Logins;
        public bool IsOnline => Address != null;
    }

    public int Port => ((IPEndPoint)_socket.LocalEndPoint!).Port;

    /// <summary>Milliseconds that an access point takes for its answer.</summary>
    public int ProbeDelay { get; init; }

    /// <summary>So many questions to the access point get lost.</summary>
    public int LostProbes { get; set; }

    /// <summary>Takes the packets to the players in place of the network, for a test that gives the time itself.</summary>
    public Action<EndPoint, byte[]>? Carrier { get; init; }

    /// <summary>Everybody has loaded, frames are made.</summary>
    public bool IsStarted => _isStarted;

    public IReadOnlyList<CsFrame> Frames => _frames;

    public static string TokenOf(uint uin) => "token-of-" + uin;

    /// <summary>Between these frames the player's packets are lost both ways.</summary>
    public void Silence(uint uin, int from, int to) => _players[uin].Silence = (from, to);

    public int LoginsOf(uint uin)
    {
        lock (_players)
            return _players[uin].Logins;
    }

    private bool IsCutOff(Player player) => _frames.Count >= player.Silence.From && _frames.Count < player.Silence.To;

    private void Serve()
    {
        byte[] buffer = new byte[8192];
        try
        {
            while (true)
            {
                EndPoint sender = new IPEndPoint(IPAddress.Any, 0);
                int length;
                try
                {
                    length = _socket.ReceiveFrom(buffer, ref sender);
                }
                catch (SocketException e) when (e.SocketErrorCode == SocketError.ConnectionReset)
                {
                    continue;
                }
                Receive(sender, buffer[..length]);
            }
        }
        catch (Exception e) when (e is ObjectDisposedException or SocketException)
        {
            // The test is over.
        }
    }

    public void Receive(EndPoint sender, byte[] packet)
    {
        lock (_players)
            Handle(sender, (CsMsgType)Decoder.DecodeMessageType(packet), packet.AsSpan(4));
    }

    /// <summary>It has failed and comes back: nobody is logged in, and it asks anew who has loaded.</summary>
    public void Restart()
    {
        lock (_players)
        {
            _isStarted = false;
            foreach (Player player in _players.Values)
                (player.Address, player.Progress) = (null, 0);
        }
    }

    private void Handle(EndPoint sender, CsMsgType type, ReadOnlySpan<byte> body)
    {
        if (type == CsMsgType.MsgPingPongReq)
        {
            if (LostProbes-- > 0)
                return;
            Thread.Sleep(ProbeDelay);
            Send(sender, CsMsgType.MsgPingPongRes, new CsPingRes());
            return;
        }
        if (type == CsMsgType.MsgPworldAwakeReq)
        {
            Login(sender, CsPworldAwakeReq.Parser.ParseFrom(body));
            return;
        }
        Player? player = _players.Values.FirstOrDefault(player => sender.Equals(player.Address));
        if (player == null || IsCutOff(player))
            return;
        switch (type)
        {
            case CsMsgType.MsgPingReq:
                Send(sender, CsMsgType.MsgPingRes, new CsPingRes());
                break;
            case CsMsgType.MsgLoadingReq:
                player.Progress = CsLoadingReq.Parser.ParseFrom(body).Progress;
                Loading(player);
                break;
            case CsMsgType.MsgPlayerInputReq:
                player.Input = CsPlayerInputReq.Parser.ParseFrom(body).Input;
                break;
            case CsMsgType.MsgMissingFrameReq:
                SendMissing(player, CsMissingFrameReq.Parser.ParseFrom(body).StartFrame);
                break;
        }
    }

    private void Login(EndPoint sender, CsPworldAwakeReq request)
    {
        Player? player = _players.GetValueOrDefault(request.Uin);
        if (player != null && IsCutOff(player))
            return;
        if (player == null || request.Token != TokenOf(request.Uin))
        {
            Send(sender, CsMsgType.MsgPworldAwakeRes, new CsPworldAwakeRes { Succ = (CsErrorCode)7 });
            return;
        }
        player.Address = sender;
        player.Logins++;
        Send(sender, CsMsgType.MsgPworldAwakeRes, new CsPworldAwakeRes());
    }

    private void Loading(Player player)
    {
        var state = new CsLoadingRes();
        foreach (Player other in _players.Values)
        {
            state.Players.Add(new CsPworldPlayer
            {
                Uin = other.Uin, State = PworldPlayerState.PpsOnline, Loading = new() { Progress = other.Progress },
            });
        }
        if (!_isStarted)
            Send(player.Address!, CsMsgType.MsgLoadingRes, state);
        if (_players.Values.Any(other => other.Progress < 100))
            return;
        foreach (Player other in _players.Values)
        {
            if (!_isStarted || other == player)
                Send(other.Address!, CsMsgType.MsgLoadingInfo, new CsLoadingInfo());
        }
        if (!_isStarted)
            _frameTimer.Change(_interval, _interval);
        _isStarted = true;
    }

    public void NextFrame()
    {
        lock (_players)
        {
            var frame = new CsFrame { Index = _frames.Count };
            foreach (Player player in _players.Values)
            {
                var state = new CsPworldPlayer
                {
                    Uin = player.Uin, State = IsCutOff(player) ? PworldPlayerState.PpsOffline : PworldPlayerState.PpsOnline,
                };
                if (player.Input != null)
                    state.Gaming = new() { Input = player.Input };
                player.Input = null;
                frame.Players.Add(state);
            }
            _frames.Add(frame);
            foreach (Player player in _players.Values.Where(player => player.IsOnline && !IsCutOff(player)))
                Send(player.Address!, CsMsgType.MsgFrameRes, new CsFrameRes { Frames = { frame } });
        }
    }

    private void SendMissing(Player player, int start)
    {
        var answer = new CsMissingFrameRes { CurrentFrame = _frames.Count - 1 };
        int size = 0;
        for (int i = start; i < _frames.Count && (size += _frames[i].CalculateSize() + 4) < LargestAnswer; i++)
            answer.Frames.Add(_frames[i]);
        Send(player.Address!, CsMsgType.MsgMissingFrameRes, answer);
    }

    private void Send(EndPoint receiver, CsMsgType type, IMessage message)
    {
        byte[] packet = Encoder.Encode((ushort)type, message.ToByteArray());
        try
        {
            if (Carrier != null)
                Carrier(receiver, packet);
            else
                _socket.SendTo(packet, receiver);
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            // The player has left.
        }
    }

    public void Dispose()
    {
        _frameTimer.Dispose();
        _socket.Dispose();
    }
}
