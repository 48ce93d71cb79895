using Google.Protobuf.Collections;
using Ombrel.Client.Tests.Base;

namespace Ombrel.Simulation.Tests.Kernel;

public class FramePlayerTests
{
    private static CsFrame At(int index) => new() { Index = index };

    private static TestGame StartedGame()
    {
        var game = new TestGame();
        game.Get<StageProxy>().IsReady = true;
        game.Get<GameStateProxy>().GameStart(0);
        game.Facade.LogicFrame.WatchDog.CloseWatchDog(); // these tests wait for their answers
        return game;
    }

    [Fact]
    public void LocalBattlePlaysAFrameEverySixthDrawnFrame()
    {
        using TestGame game = StartedGame();
        var playedAt = new List<int>();
        for (int update = 1; update <= 60; update++)
        {
            int before = game.Facade.LogicFrame.FrameIndex;
            game.Update();
            if (game.Facade.LogicFrame.FrameIndex != before)
                playedAt.Add(update);
        }
        Assert.Equal([1, 6, 12, 18, 24, 30, 36, 42, 48, 54, 60], playedAt);
    }

    [Fact]
    public void AnOnlineBattleIsWatchedAgainAtThePaceOfItsFrames()
    {
        using TestGame game = StartedGame();
        LogicFrame player = game.Facade.LogicFrame;
        (player.IsLocalMode, player.IsReplay) = (false, true);
        for (int i = 0; i < 10; i++)
        {
            player.AddFrame(At(i));
            game.Update();
        }
        Assert.Equal((10, 1f), (player.FrameIndex, Clock.TimeScale));
    }

    [Fact]
    public void ManyWaitingFramesArePlayedAtOnceAndFewOnesFaster()
    {
        using TestGame game = StartedGame();
        LogicFrame player = game.Facade.LogicFrame;
        for (int i = 0; i < 200; i++)
            player.AddFrame(At(i));
        game.Facade.Pause = false;
        game.Get<GameStateProxy>();
        Assert.True(player.PlayLogicFrame());
        Assert.Equal(150, player.FrameIndex);
        Assert.Equal(6f, Clock.TimeScale, 3);
        Assert.False(player.SkipView);
    }

    [Fact]
    public void BattleEndsPausedAndStopped()
    {
        using TestGame game = StartedGame();
        game.Update(10);
        Assert.Equal(1, game.Facade.LogicFrame.Current!.Index);

        game.Facade.ClearProxy();
        Assert.True(game.Facade.Pause);
        game.Facade.Pause = false;
        game.Update(10);
        Assert.Null(game.Facade.LogicFrame.Current);
    }

    [Fact]
    public void LostFramesAreAskedForAndFilledIn()
    {
        using TestGame game = StartedGame();
        using var server = new FakeSocket(MNetwork.NetChannel.BattleField);
        LogicFrame player = game.Facade.LogicFrame;
        player.IsLocalMode = false;
        void Play() => game.Update(10, 0.1f);

        server.Answer(CsMsgType.MsgFrameRes, new CsFrameRes { Frames = { At(0), At(1), At(5) } });
        Play();
        Assert.Equal(2, player.FrameIndex);
        Assert.Equal([new CsMissingFrameReq { StartFrame = 2 }], server.Sent.Select(sent => CsMissingFrameReq.Parser.ParseFrom(sent.Body)));

        // A list that falls is refused whole, and the request stays open.
        server.Answer(CsMsgType.MsgMissingFrameRes, new CsMissingFrameRes { CurrentFrame = 5, Frames = { At(2), At(4), At(3) } });
        Play();
        Assert.Equal(2, player.FrameIndex);
        Assert.True(player.IsMissingFrame(2));

        // Frames without input may be left out.
        server.Answer(CsMsgType.MsgMissingFrameRes, new CsMissingFrameRes { CurrentFrame = 5, Frames = { At(2), At(4) } });
        Play();
        Assert.Equal(6, player.FrameIndex);
        Assert.Single(game.Complaints);
    }

    /// <summary>The scripts hear that frames will be played unseen, and leave.</summary>
    [Theory]
    [InlineData(5)]
    [InlineData(500)]
    public void FramesOfABattleThatIsLeftAsTheyComeReachNoOther(int newest)
    {
        using TestGame game = StartedGame();
        using var server = new FakeSocket(MNetwork.NetChannel.BattleField);
        LogicFrame player = game.Facade.LogicFrame;
        player.IsLocalMode = false;
        server.Answer(CsMsgType.MsgFrameRes, new CsFrameRes { Frames = { At(0), At(1), At(5) } });
        game.Update(10, 0.1f);
        var scripts = new ActingScripts("SkipView", game.Facade.ClearProxy);
        HostLuaBridge.Functions = scripts;
        server.Answer(CsMsgType.MsgMissingFrameRes, new CsMissingFrameRes { CurrentFrame = newest, Frames = { At(2), At(4) } });
        game.Update(1);
        Assert.True(scripts.HaveActed);
        Assert.Equal((0, 0, null), (player.FrameIndex, player.ServerFrame, player.Current));
    }

    [Fact]
    public void FramesOfTheLastBattleAreTooLateForTheNext()
    {
        using TestGame game = StartedGame();
        using var isLeft = new ManualResetEventSlim();
        string frames = new CsMissingFrameRes { CurrentFrame = 5, Frames = { At(2), At(3), At(4) } }.ToByteString().ToBase64();
        using var service = new TestServer(context =>
        {
            isLeft.Wait();
            string text = context.Request.Url!.Query.Contains("=first&") ? """{"update":{"startFrame":"2","frames":"@"}}""".Replace("@", frames) : "{}";
            context.Response.OutputStream.Write(System.Text.Encoding.UTF8.GetBytes(text));
        });
        LogicFrame player = game.Facade.LogicFrame;
        player.SetMissingFrameHost(service.Address.TrimEnd('/'));
        Miss("first");
        game.Facade.ClearProxy();
        game.Get<StageProxy>().IsReady = true;
        game.Get<GameStateProxy>().GameStart(0);
        player.WatchDog.CloseWatchDog();
        Miss("second");
        isLeft.Set();
        for (int i = 0; i < 2000 && game.Complaints.Count == 0; i++) // the second has no answer
        {
            MainLoop.Drain();
            Thread.Sleep(1);
        }
        game.Update(10, 0.1f);
        Assert.Equal(2, player.FrameIndex);

        void Miss(string battle)
        {
            game.Get<StageProxy>().DungeonResult.Id = battle;
            player.IsLocalMode = false;
            using var server = new FakeSocket(MNetwork.NetChannel.BattleField);
            server.Answer(CsMsgType.MsgFrameRes, new CsFrameRes { Frames = { At(0), At(1), At(5) } });
            game.Update(10, 0.1f);
            Assert.True(player.IsMissingFrame(2));
        }
    }

    [Fact]
    public void SilentBattleServerIsTimedOutAtTheThirdCheck()
    {
        using var game = new TestGame();
        using var server = new FakeSocket(MNetwork.NetChannel.BattleField);
        game.Facade.LogicFrame.WatchDog.OpenWatchDog();
        game.Update(2, 1f);
        server.Answer(CsMsgType.MsgFrameRes, new CsFrameRes());
        game.Update(2, 1f);
        Assert.True(MNetwork.Instance.IsConnected(MNetwork.NetChannel.BattleField));
        game.Update(1, 1f);
        Assert.False(MNetwork.Instance.IsConnected(MNetwork.NetChannel.BattleField));
    }

    [Fact]
    public void InputsOfOneIntervalAreMerged()
    {
        using var game = new TestGame();
        FakeServer server = game.Facade.FakeServer;
        server.EnterFrame();
        server.EnterFrame();
        server.Input(new() { Radians = 5, JoyButton = 20, Directionx = 100 });
        server.Input(new() { Radians = 7, Directiony = 50, TargetId = 3 });
        server.EnterFrame();

        // Of the frames without input only the first is kept.
        Assert.Equal([0, 2], server.CompressedFrames.Select(frame => frame.Index));
        var merged = new CsInput { Radians = 7, Directionx = 100, Directiony = 50, TargetId = 3 };
        Assert.Equal(merged, server.CompressedFrames[1].Players[0].Gaming.Input);
        Assert.Equal(2, game.Facade.LogicFrame.ServerFrame);

        // What is uploaded ends with the frame played last, also when more have been made.
        Assert.Equal([0, 1], server.PlayedFrames(At(1)).Frames.Select(frame => frame.Index));
        Assert.Equal([0, 2], server.PlayedFrames(At(2)).Frames.Select(frame => frame.Index));
        Assert.Equal([0, 2, 9], server.PlayedFrames(At(9)).Frames.Select(frame => frame.Index));
    }

    [Fact]
    public void FrameRateChangesTheIntervalOrIsRefused()
    {
        using var game = new TestGame();
        LogicFrame player = game.Facade.LogicFrame;
        player.AddFrame(At(5));
        player.SetFrameRate(20);
        Assert.Equal((50, 500_000, 1220, 0), (LogicFrame.FrameIntervalMS, LogicFrame.FrameIntervalTick, player.Manager.Frames.Capacity, player.ServerFrame));
        foreach (int refused in new[] { 0, -1, 1001 })
            player.SetFrameRate(refused);
        Assert.Equal(20, LogicFrame.FramePerSecond);
        Config.FPS = 0; // the time of a drawn frame would be endless
        Assert.Equal(60, Config.FPS);
        foreach (float refused in new[] { 0.05f, float.NaN, float.PositiveInfinity })
            player.SetTimeScale(refused);
        Assert.Equal(1f, Clock.TimeScale);
        Assert.Equal(7, game.Complaints.Count);
    }

    /// <summary>Whoever changes the rate while a battle is skipped or caught up: its frames were made ahead, and only once.</summary>
    [Fact]
    public void ALocalBattleGoesOnAtAnotherRate()
    {
        using TestGame game = StartedGame();
        for (int i = 0; i < 700; i++)
            game.Facade.FakeServer.EnterFrame();
        game.Facade.LogicFrame.SetFrameRate(5);
        for (int i = 0; i < 100; i++)
            game.Update();
        Assert.InRange(game.Facade.LogicFrame.FrameIndex, 701, 720);
    }

    [Fact]
    public void FrameListsThatDoNotRiseAreRefused()
    {
        (int[] Indices, int Expected)[] cases = [([0, 3], 4), ([], 0), ([0, 3, 3], -1), ([0, 3, 2], -1), ([-1], -1), ([int.MaxValue], -1)];
        foreach ((int[] indices, int expected) in cases)
        {
            bool good = FrameTimeline.TryExpand(indices.Select(At).ToList(), out List<CsFrame> expanded);
            Assert.Equal(expected, good ? expanded.Count : -1);
            Assert.Equal(Enumerable.Range(0, int.Max(expected, 0)), expanded.Select(frame => frame.Index));
        }
    }

    [Fact]
    public void BufferFindsFramesByIndexAndGrows()
    {
        var buffer = new FrameBuffer(10);
        buffer.Add(At(15));
        buffer.Add(At(-3));
        Assert.Equal(10, buffer.Capacity); // who joins late needs no more
        Assert.Null(buffer.Peek(5));
        Assert.Null(buffer.Peek(-3));
        Assert.Equal(15, buffer[15]!.Index);
        buffer.Add(new RepeatedField<CsFrame> { Enumerable.Range(16, 12).Select(At) });
        Assert.Equal(20, buffer.Capacity);
        Assert.Equal(27, buffer.MaxFrameIndex);
        Assert.Equal(15, buffer.Peek(15)!.Index);
    }

    /// <summary>Whoever skips an automatic battle has the frames of its whole time waiting, also late in the battle.</summary>
    [Theory]
    [InlineData(5)]
    [InlineData(17)]
    public void FramesThatWaitStayWhenTheBufferGrows(int played)
    {
        var buffer = new FrameBuffer(10);
        for (int i = 0; i < played; i++)
        {
            buffer.Add(At(i));
            Assert.Equal(i, buffer[i]?.Index);
            buffer[i] = null;
        }
        int[] waiting = [.. Enumerable.Range(played, 100)];
        foreach (int index in waiting)
            buffer.Add(At(index));
        Assert.Equal(waiting, waiting.Select(index => buffer.Peek(index)?.Index ?? -1));
    }
}
