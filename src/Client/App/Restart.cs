using System.Collections;

namespace ClientOnly.App;

/// <summary>Takes down everything that is loaded and starts again.</summary>
public static class Restart
{
    /// <summary>Starts the game scene anew, with the language that is chosen now.</summary>
    public static void BackToLoginScene() => RoutineRunner.Main.Start(Run(LanguageConfig.LoadStorageLanguageSettings, Launcher.EnterGame));

    /// <summary>Starts as the program did, settings included.</summary>
    public static void BackToLauncherScene() => RoutineRunner.Main.Start(Run(Forget, Launcher.Start));

    private static void Forget()
    {
        MicroClient.Destroy();
        GlobalConfig.UnloadAll();
    }

    private static IEnumerator Run(Action prepare, Action enter)
    {
        yield return Wait.EndOfFrame;
        SceneManager.LeaveForEmpty("Restart");
        prepare();
        AssetsFactory.Destroy(); // a start that was broken off has left its assets
        Content.Clear();
        GC.Collect();
        enter();
    }
}
