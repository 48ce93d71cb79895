using System.Security.Cryptography;

namespace ClientOnly.App;

/// <summary>
/// The first steps of the program: its settings and language, then the game scene. Where a content server is named, the scene
/// that brings the content up to date stands between.
/// </summary>
public static class Launcher
{
    private const string GameScene = "Game";

    public static void Start()
    {
        if (EntryLoader.Bootstrap.IsUsingPatch)
            Log.Info("[Init] Use patch");
        CrossPlatformAPI.ChannelSdkInit();
        AssetsFactory.Manifest = null;
        try
        {
            LoadBuildConfig(GlobalConfig.Production);
        }
        catch (Exception error) when (error is CryptographicException or InvalidDataException or IOException or UnauthorizedAccessException)
        {
            Log.Error("global config load failed: " + error.Message);
            Platform.Window.Close();
            return;
        }
        SplashScreen.ShowSplash(UpdateOrEnterGame);
    }

    private static void UpdateOrEnterGame()
    {
        if (GlobalConfig.RemoteCatalogUrl.Length > 0 && Publisher.IsTrusted(GlobalConfig.RemoteCatalogUrl))
        {
            SceneManager.Load(VersionChecker.SceneName);
            return;
        }
        if (GlobalConfig.RemoteCatalogUrl.Length > 0)
            Log.Error("A content server needs an https address or the setting updateKey: nothing is downloaded");
        EnterGame();
    }

    /// <summary>The scene's own pictures count as in use as long as it runs.</summary>
    public static void EnterGame() => AssetsFactory.Instance.LoadDefaultAssetsAsync(static _ =>
        AssetsFactory.Instance.LoadSceneAsync($"{Content.AddressPrefix}Scene/{GameScene}.scene", static file =>
        {
            if (file != null)
            {
                SceneManager.Load(GameScene);
                return;
            }
            Log.Error("There is no game without its scene");
            Platform.Window.Close();
        }));

    private static void LoadBuildConfig(GlobalConfig config)
    {
        GmTools.Allowed = !config.IsRealUser();
        BuildConfig.ParseBuildConfig(config);
        BuildConfig.WriteToLocal();
        LanguageConfig.SetLanguageType(BuildConfig.DefaultLanguage);
    }
}
