using System.Net;
using System.Runtime.InteropServices;
using ClientOnly.Tools;

namespace ClientOnly.Scripting;

// Login, addresses and what the machine is.
internal sealed partial class HostFunctions
{
    private GameStateManager Account => Get<GameStateProxy>().Manager;

    private static string PlatformData =>
        $"Desktop#{RuntimeInformation.OSArchitecture}#{Environment.MachineName}#{RuntimeInformation.OSDescription}#IsEmulator={CrossPlatformAPI.GetEmulator()}";

    private void AddPlatform()
    {
        Answer("URLEncode", lua => WebUtility.UrlEncode(lua.Text(1)));
        Do("ShowLog", lua => ShowLog(lua.Boolean(1)));
        Answer("GetServerTime", _ => 0);
        Do("SetServerTime", _ => { });
        Do("BackToLauncherScene", _ => Restart.BackToLauncherScene());
        Do("BackToLoginScene", _ => Restart.BackToLoginScene());
        Do("SetUId", lua => Account.LogIn(lua.Unsigned(1)));
        Do("SetToken", lua => Account.Token = lua.Text(1));
        Do("SetUploadFramesUrl", lua => Account.UploadUrl = lua.Text(1));
        Do("SetGameServerAddress", lua => Account.GameServerUrl = lua.Text(1));
        Do("SetOnlineState", lua => Account.IsOnline = lua.Boolean(1));
        Do("SetWxPlayerInfo", _ => { });
        Do("SetPartnerId", lua => Log.Info("partnerId " + lua.Text(1))); // beside what a crash leaves in the log
        Do("SetCDN", lua => GlobalConfig.RemoteCatalogUrlOverride = lua.Text(1));
        Value("PlatformData", () => PlatformData);
        Value("GetResVersion", () => VersionData.Current?.Version ?? "");
    }

    /// <summary>The log comes with all the developers' tools.</summary>
    private static void ShowLog(bool shown)
    {
        GmTools.Enabled = shown;
        if (GmTools.Enabled)
        {
            LogConsole.Show();
            ConfigFileWatcher.CreateConfigFileWatcher();
        }
        else
        {
            LogConsole.Close();
        }
    }
}
