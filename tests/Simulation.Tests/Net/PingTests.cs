using CSCommon.Ping;

namespace Ombrel.Simulation.Tests.Net;

public sealed class PingTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly List<MNetwork.NetState> _states = [];
    private readonly FakeSocket _server;

    public PingTests()
    {
        _server = new(MNetwork.NetChannel.Game, _states.Add);
        _game.Get<GameStateProxy>().Manager.IsOnline = true;
    }

    public void Dispose()
    {
        _server.Dispose();
        _game.Dispose();
    }

    private void Seconds(float seconds) => _game.Update((int)MathF.Round(seconds * 10), 0.1f);

    private void Answer()
    {
        _server.Answer(CsMsgType.MsgGamesvrPingRes, new CsPingRes());
        _game.Update();
    }

    [Fact]
    public void TheThirdTickWithoutAnAnswerEndsTheChannel()
    {
        Seconds(2.8f);
        Assert.Empty(_server.Sent);
        for (int i = 0; i < 4; i++)
        {
            Seconds(6);
            Answer();
        }
        Assert.Equal(MNetwork.NetState.ConnectSuccess, _server.State);
        Seconds(9.5f);
        Assert.Equal(MNetwork.NetState.BreakOff, _states[^1]);
        Assert.Equal(-1, Performance.Ping);
    }

    [Fact]
    public void ANewConnectionDoesntPayForTheLastOne()
    {
        Seconds(6.5f);
        using var next = new FakeSocket(MNetwork.NetChannel.Game, _states.Add);
        Seconds(3);
        Assert.Equal(MNetwork.NetState.ConnectSuccess, next.State);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void BackFromTheBackgroundItAsksAtOnce(bool isAlive)
    {
        _game.Update();
        _game.Get<PingProxy>().AwakeFromBackground();
        Assert.Single(_server.Sent);
        if (isAlive)
            Answer();
        Seconds(0.7f);
        Assert.Equal(isAlive, MNetwork.Instance.IsConnected(MNetwork.NetChannel.Game));
    }

    [Fact]
    public void DuringAnOnlineBattleTheGameServerIsLeftAlone()
    {
        _game.Get<PingProxy>().StopPing();
        Seconds(7);
        Assert.Empty(_server.Sent);
        _game.Facade.ClearProxy();
        Seconds(3.2f);
        Assert.Single(_server.Sent);
    }
}
