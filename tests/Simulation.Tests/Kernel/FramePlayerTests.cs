using CSCommon.GameState;
using CSCommon.Stage;
using Frame;
using Google.Protobuf.Collections;
using MVC.Patterns;
using Protocol;

namespace Ombrel.Simulation.Tests.Kernel;

public class FramePlayerTests
{
    private static CsFrame At(int index) => new() { Index = index };

    private static TestGame StartedGame()
    {
        var game = new TestGame();
        game.Get<StageProxy>().IsReady = true;
        game.Get<GameStateProxy>().GameStart(0);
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
    public void FailingModuleDoesNotStopTheOthers()
    {
        using var game = new TestGame();
        var steps = new List<string>();
        game.Facade.AddEventListener(MEventType.GameOver, _ => throw new InvalidOperationException("broken"), 1);
        game.Facade.AddEventListener(MEventType.GameOver, _ => steps.Add("heard"), 0);
        game.Facade.DispatchEvent(MEventType.GameOver);
        Assert.Equal(["heard"], steps);
        Assert.StartsWith("Error DispatchEvent exception: ", Assert.Single(game.Complaints));
    }

    [Fact]
    public void FrameListsThatDoNotRiseAreRefused()
    {
        (int[] Indices, int Expected)[] cases = [([0, 3], 4), ([], 0), ([0, 3, 3], -1), ([0, 3, 2], -1), ([-1], -1), ([int.MaxValue], -1)];
        foreach (var (indices, expected) in cases)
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
        Assert.Null(buffer.Peek(5));
        Assert.Null(buffer.Peek(-3));
        Assert.Equal(15, buffer[15]!.Index);
        buffer.Add(new RepeatedField<CsFrame> { Enumerable.Range(16, 12).Select(At) });
        Assert.Equal(20, buffer.Capacity);
        Assert.Equal(27, buffer.MaxFrameIndex);
        Assert.Equal(15, buffer.Peek(15)!.Index);
    }
}
