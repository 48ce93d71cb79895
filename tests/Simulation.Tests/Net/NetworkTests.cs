namespace Ombrel.Simulation.Tests.Net;

public class NetworkTests
{
    private readonly List<string> _heard = [];

    [Fact]
    public void HandlersRunOnTheMainThreadAndAFailingOneStopsNobody()
    {
        using var game = new TestGame();
        using var server = new FakeSocket(MNetwork.NetChannel.Game);
        MNetwork hub = MNetwork.Instance;
        hub.RegisterMessage(CsFrameRes.Descriptor, CsMsgType.MsgFrameRes, message =>
        {
            _heard.Add("parsed " + ((CsFrameRes)message).Frames.Count);
            throw new InvalidOperationException("broken");
        });
        hub.RegisterMessage((ushort)CsMsgType.MsgFrameRes, bytes => _heard.Add("bytes " + bytes.Length));
        hub.RegisterMessage(40000, bytes => _heard.Add("raw " + bytes[0]));

        server.Answer(CsMsgType.MsgFrameRes, new CsFrameRes { Frames = { new CsFrame() } });
        server.Answer((ushort)CsMsgType.MsgFrameRes, 0xFF);
        server.Answer(40001, 1);
        server.Answer(40000, 7);
        Assert.Empty(_heard);

        hub.Update();
        Assert.Equal(["parsed 1", "bytes 2", "raw 7"], _heard);
        Assert.Equal(2, game.Complaints.Count);
        Assert.Contains("Deserialize protocol error: ", game.Complaints[0]);
        Assert.Contains("broken", game.Complaints[1]);
    }

    [Fact]
    public void NobodyParsesForAHandlerThatHasGone()
    {
        using var game = new TestGame();
        using var server = new FakeSocket(MNetwork.NetChannel.Game);
        MNetwork.Instance.RegisterMessage(CsFrameRes.Descriptor, CsMsgType.MsgFrameRes, _ => _heard.Add("parsed"));
        MNetwork.Instance.RegisterMessage((ushort)CsMsgType.MsgFrameRes, bytes => _heard.Add("bytes " + bytes.Length));
        MNetwork.Instance.UnregisterMessage(CsMsgType.MsgFrameRes);
        server.Answer((ushort)CsMsgType.MsgFrameRes, 0xFF);
        MNetwork.Instance.Update();
        Assert.Equal(["bytes 1"], _heard);
    }

    [Fact]
    public void SlowHandlersLeaveTheRestToTheNextFrame()
    {
        using var game = new TestGame();
        using var server = new FakeSocket(MNetwork.NetChannel.Game);
        double now = 0;
        Clock.Source = () => now;
        MNetwork.Instance.RegisterMessage(40000, bytes =>
        {
            _heard.Add("raw " + bytes[0]);
            now += 0.25;
        });
        for (byte i = 1; i <= 3; i++)
            server.Answer(40000, i);
        MNetwork.Instance.Update();
        Assert.Equal(["raw 1"], _heard);
        MNetwork.Instance.UnregisterMessage(40000);
        MNetwork.Instance.Update();
        Assert.Equal(["raw 1"], _heard);
    }

    [Fact]
    public void OnlyWhatTheOwnerDidNotWantIsReported()
    {
        using var game = new TestGame();
        void Report(MNetwork.NetState state) => _heard.Add(state.ToString());
        MNetwork hub = MNetwork.Instance;

        using var first = new FakeSocket(MNetwork.NetChannel.Game, Report);
        hub.Update();
        hub.RegisterMessage(40000, _ => _heard.Add("from a replaced socket"));
        first.Answer(40000, 1);
        using var second = new FakeSocket(MNetwork.NetChannel.Game, Report);
        first.State = MNetwork.NetState.ConnectSuccess;
        first.Answer(40000, 1);
        hub.Update();
        Assert.Equal(["ConnectSuccess", "ConnectSuccess"], _heard);

        second.State = MNetwork.NetState.BreakOff;
        hub.Update();
        hub.Update();
        Assert.Equal("BreakOff", _heard[^1]);
        Assert.Equal(3, _heard.Count);
        Assert.False(hub.IsConnected(MNetwork.NetChannel.Game));

        using var third = new FakeSocket(MNetwork.NetChannel.BattleField, Report);
        hub.Disconnect(MNetwork.NetChannel.BattleField, MNetwork.NetState.Closed);
        Assert.Equal(3, _heard.Count);
        using var fourth = new FakeSocket(MNetwork.NetChannel.BattleField, Report);
        hub.Timeout(MNetwork.NetChannel.All);
        Assert.Equal(4, _heard.Count);
    }
}
