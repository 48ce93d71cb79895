using CSCommon.Fight;
using CSCommon.Troops;
using CSCommon.Troops.Data;

namespace Ombrel.Client.Tests.View;

/// <summary>The scripts of the sample content lead a person from battle to battle.</summary>
[Collection("window")]
public sealed class SampleMenuTests : IDisposable
{
    public SampleMenuTests()
    {
        SceneManager.Reset();
        Clock.Reset();
    }

    public void Dispose()
    {
        SceneManager.Reset();
        ClientOnly.Scripting.LuaEngine.Destroy();
        HostLuaBridge.Functions = null;
        Clock.Reset();
    }

    private static TroopsManager Troops => HostLuaBridge.Facade!.RetrieveProxy<TroopsProxy>().Manager;

    [Fact]
    public void ABattleThatWasLostIsPlayedAgainAndWon()
    {
        Launcher.Start();
        WaitFor(() => HostLuaBridge.Facade is { LogicFrame.FrameIndex: > 0 });
        HeroData[] own = [.. Troops.MyTroop!.Heroes];
        Beat(own, Troops.Troops.First(troop => troop.IsRobot).Heroes[0]);
        Assert.Equal(("Defeat", "Place 6 of 6, 0 armies beaten"), ReadResult());

        Press("Again");
        WaitFor(() => Panel == null);
        foreach (TroopData robot in Troops.Troops.Where(troop => troop.IsRobot).ToArray())
            Beat([.. robot.Heroes], Troops.MyTroop!.Heroes[0]);
        Assert.Equal(("Victory", "Place 1 of 6, 5 armies beaten"), ReadResult());
    }

    [Theory]
    [InlineData(Key.L, "GuildPlayer")]
    [InlineData(Key.M, "SandTableActor")]
    public void AMapIsShownInsteadOfTheBattleAndLeftAtAnyTime(Key key, string player)
    {
        Launcher.Start();
        WaitFor(IsFighting);
        Press(key);
        WaitFor(() => SceneObject.Find("/Scene/" + player) != null);
        Assert.False(IsFighting());
        Press(key);
        WaitFor(IsFighting);
        // Before the map is there.
        Press(key);
        Press(key);
        WaitFor(IsFighting);
        Assert.Null(SceneObject.Find("/Scene/" + player));

        static bool IsFighting() => HostLuaBridge.Facade is { LogicFrame.FrameIndex: > 0 } && Troops.MyTroop != null;
    }

    private static void Press(Key key)
    {
        Platform.Input.FeedKey(key, true);
        Frames(2);
        Platform.Input.FeedKey(key, false);
        Frames(2);
    }

    private static UiPanel? Panel => SceneObject.Find("/UIFramework/UI/Root/Middle")!.GetComponentInChildren<UiPanel>();

    private static (string Title, string Detail) ReadResult()
    {
        WaitFor(() => Panel != null);
        return (Text("Title"), Text("Detail"));

        static string Text(string name) => TransformUtils.GetComponent<UiText>(Panel!.Transform, "Box/" + name)!.Text;
    }

    private static void Press(string button)
    {
        Frames(60); // it opens with a movement
        Camera camera = SceneObject.Find("/UICamera")!.GetComponent<Camera>()!;
        Platform.Input.FeedMouse(RectGeometry.WorldToScreen(camera, Panel!.Transform.Find("Box/Buttons/" + button)!.Position));
        Platform.Input.FeedButton(0, true);
        Frames(2);
        Platform.Input.FeedButton(0, false);
        Frames(2);
    }

    private static void Beat(HeroData[] heroes, RoleData attacker)
    {
        FightCalculator calculator = HostLuaBridge.Facade!.RetrieveProxy<FightProxy>().Calculator;
        foreach (HeroData hero in heroes)
        {
            calculator.TakeDamage(
                hero, fix.MaxValue, attacker, FightCalculator.DamageType.Skill, false, true, OtherDamageType.None, 0, null, false);
        }
    }

    // Files take as long as they take.
    private static void WaitFor(Func<bool> isDone)
    {
        for (int i = 0; i < 5000 && !isDone(); i++)
            Frames(1);
        Assert.True(isDone());
    }

    private static void Frames(int count)
    {
        for (int i = 0; i < count; i++)
            EngineLoop.Frame(1f / 60);
    }
}
