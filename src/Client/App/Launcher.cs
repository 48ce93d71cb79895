using Assets.Scripts.Platform;
using Client.Common;
using ClientOnly.Assets;
using Common.Bootstrap;

namespace ClientOnly.App;

/// <summary>The first steps of the program: its settings and language, then the game scene.</summary>
public static class Launcher
{
    private const string GameScene = "Game";

    public static SceneLoading Start()
    {
        CrossPlatformAPI.ChannelSdkInit();
        GmTools.Allowed = !GlobalConfig.Production.IsRealUser();
        BuildConfig.ParseBuildConfig(GlobalConfig.Production);
        BuildConfig.WriteToLocal();
        LanguageConfig.SetLanguageType(BuildConfig.DefaultLanguage);
        return SceneManager.Load(GameScene);
    }
}
