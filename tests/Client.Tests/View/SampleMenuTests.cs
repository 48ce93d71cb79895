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
        Preferences.DeleteAll();
        Clock.Reset();
    }

    private static TroopsManager Troops => HostLuaBridge.Facade!.RetrieveProxy<TroopsProxy>().Manager;

    [Fact]
    public void ABattleThatWasLostIsPlayedAgainAndWon()
    {
        Preferences.SetString("LanguageCode", "EN");
        Launcher.Start();
        WaitFor(IsFighting);
        HeroData[] own = [.. Troops.MyTroop!.Heroes];
        Beat(own, Troops.Troops.First(troop => troop.IsRobot).Heroes[0]);
        Assert.Equal(("Defeat", "Place 6"), ReadResult());

        Click("Result", "Again");
        WaitFor(() => Find("Result") == null && IsFighting());
        foreach (TroopData robot in Troops.Troops.Where(troop => troop.IsRobot).ToArray())
            Beat([.. robot.Heroes], Troops.MyTroop!.Heroes[0]);
        Assert.Equal(("Victory", "Place 1"), ReadResult());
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
    }

    private static void Press(Key key)
    {
        Platform.Input.FeedKey(key, true);
        Frames(2);
        Platform.Input.FeedKey(key, false);
        Frames(2);
    }

    private static bool IsFighting() => HostLuaBridge.Facade is { LogicFrame.FrameIndex: > 0 } && Troops.MyTroop != null;

    /// <summary>An open panel by the name of its template.</summary>
    private static UiPanel? Find(string panel) =>
        SceneObject.Find("/UIFramework/UI/Root")!.GetComponentsInChildren<UiPanel>().FirstOrDefault(open => open.Name == panel && open.UIForm != null);

    private static string Read(string panel, string widget) => Find(panel)!.Get<UiText>(widget)!.Text;

    private static (string Title, string Detail) ReadResult()
    {
        WaitFor(() => Find("Result") != null);
        return (Read("Result", "Title"), Read("Result", "Detail").Split("   ")[0]);
    }

    private static void Click(string panel, string widget)
    {
        WaitFor(() => Find(panel) != null);
        Frames(30); // it opens with a movement
        var place = (RectTransform)Find(panel)!.Get(widget)!.Transform;
        Camera camera = SceneObject.Find("/UICamera")!.GetComponent<Camera>()!;
        Platform.Input.FeedMouse(RectGeometry.WorldToScreen(camera, place.TransformPoint(new(place.Rect.Center, 0f))));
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
