using System.Numerics;
using CSCommon.CommanderSealDungeon;
using Ombrel.Kernal;

namespace Ombrel.Client.Tests.View;

/// <summary>In a run through gates the squad goes sideways with the finger.</summary>
public sealed class SquadSteeringTests : ProgramTest
{
    private readonly int _width = Platform.Window.Width, _height = Platform.Window.Height;

    public override void Dispose()
    {
        Platform.Input.FeedButton(0, false);
        Frames(1);
        base.Dispose();
        Platform.Window.Resize(_width, _height);
    }

    [Theory]
    [InlineData(540, 960)]
    [InlineData(1080, 1920)]
    public void ASquadGoesAsFarInEveryWindow(int width, int height)
    {
        Platform.Window.Resize(width, height);
        DungeonFight? fight = null;
        StartWith("commander-seal");
        FramesUntil(() => HostLuaBridge.Facade != null);
        var facade = (GameFacade)HostLuaBridge.Facade!;
        facade.AddEventListener(MEventType.AddDungeonManager, args => fight = args.GetData<DungeonFight>(), 0);
        FramesUntil(() => fight != null && facade.LogicFrame.FrameIndex > 3);

        float start = (float)fight!.OffsetPos.x;
        Platform.Input.FeedMouse(new(width / 2f, height / 2f));
        Frames(1);
        Platform.Input.FeedButton(0, true);
        Frames(2);
        for (int i = 1; i <= 10; i++)
        {
            Platform.Input.FeedMouse(new Vector2(width * (0.5f + i * 0.02f), height / 2f));
            Frames(2);
        }
        Frames(20);
        Assert.Equal(216 * 0.008f, (float)fight.OffsetPos.x - start, 0.1f); // a fifth of the design's width
    }
}
