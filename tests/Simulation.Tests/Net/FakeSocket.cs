namespace Ombrel.Simulation.Tests;

/// <summary>The client's end of a connection whose server is the test. Opens its channel at once.</summary>
internal sealed class FakeSocket : ISocketChannel, IDisposable
{
    public FakeSocket(MNetwork.NetChannel channel, Action<MNetwork.NetState>? report = null)
    {
        Channel = channel;
        MNetwork.MakeSocket = (_, _, _) => this;
        MNetwork.Instance.Connect(channel, isUdp: false, "server", 1, report);
    }

    public MNetwork.NetChannel Channel { get; }
    public MNetwork.NetState State { get; set; }
    public bool IsUDP => false;
    public int LocalPort => 0;
    public bool ExecuteOnMainThread => false;
    public List<(ushort Type, byte[] Body)> Sent { get; } = [];

    public void Connect(string ip, int port) => State = MNetwork.NetState.ConnectSuccess;

    public void Disconnect() => State = MNetwork.NetState.Closed;

    public void SendMessage(ushort msgType, byte[] body) => Sent.Add((msgType, body));

    public void Answer(CsMsgType type, IMessage message) => Answer((ushort)type, message.ToByteArray());

    public void Answer(ushort type, params byte[] body) => MNetwork.Instance.NewMessageHandler(this, type, body);

    public void Dispose() => MNetwork.MakeSocket = MNetwork.MakeRealSocket;
}
