using Assets.Scripts.Platform;
using Client.Common;
using ClientOnly.Assets;
using Common.Bootstrap;

namespace ClientOnly.App;

/// <summary>The first steps of the program: its settings and language, then the game scene.</summary>
public static class Launcher
{
    private const string GameScene = "Game";

    public static void Start()
    {
        CrossPlatformAPI.ChannelSdkInit();
        GmTools.Allowed = !GlobalConfig.Production.IsRealUser();
        BuildConfig.ParseBuildConfig(GlobalConfig.Production);
        BuildConfig.WriteToLocal();
        LanguageConfig.SetLanguageType(BuildConfig.DefaultLanguage);
        EnterGame();
    }

    /// <summary>The scene's own pictures count as in use as long as it runs.</summary>
    public static void EnterGame() => AssetsFactory.Instance.LoadSceneAsync($"{Content.AddressPrefix}Scene/{GameScene}.scene", static file =>
    {
        if (file != null)
        {
            SceneManager.Load(GameScene);
            return;
        }
        Log.Error("There is no game without its scene");
        Platform.Window.Close();
    });
}
