namespace ClientOnly.App;

/// <summary>Looks for new native libraries before anything else of an update.</summary>
public static class EntryLoader
{
    /// <summary>Reaches the process that a restart begins: the same patch would fail there again, and the game never come.</summary>
    private const string HasFailed = "OMBREL_PATCHFAILED";

    public static IBootstrap Bootstrap { get; set; } = new DesktopBootstrap();

    private static string GetPatchRepoUrl() => $"{GlobalConfig.RemoteCatalogUrl}/Patch/{GlobalConfig.Production.remoteCatalogName}";

    /// <summary>True when the program must be started again. Raises an error when the server's patch can't be understood.</summary>
    /// <param name="progress">Hears the fetched share, and the bytes of the whole.</param>
    /// <param name="showError">The patch can't be put in place.</param>
    public static async Task<bool> LoadEntry(Action<float, long> progress, Action showError)
    {
        if (GlobalConfig.Production.remoteCatalogName.Length == 0 || GlobalConfig.Production.isMiniGame)
            return false;
        if (Environment.GetEnvironmentVariable(HasFailed) != null)
        {
            Environment.SetEnvironmentVariable(HasFailed, null); // neither for later restarts nor for programs that this one opens
            Log.Info("no patch this time: the last one failed");
            return false;
        }
        var patcher = new ApkPatcher(GetPatchRepoUrl(), Bootstrap);
        patcher.Init();
        Log.Info("local patch: " + patcher.GetPatchedVersion());
        if (await patcher.CheckUpdate(BuildConfig.ProgramVersion) is not { NeedDownloadSize: > 0 } found)
        {
            Log.Info("no patch update");
            return false;
        }
        Log.Info("found patch: " + found.Manifest.Version);
        try
        {
            Log.Info("patching");
            bool isRestartNeeded = await patcher.Patch(found, share => progress(share, found.NeedDownloadSize));
            Log.Info("patch complete");
            return isRestartNeeded;
        }
        catch (Exception error)
        {
            Log.Error("patch failed: " + error.Message);
            TrackEvent.DownloadResError("EntryLoader:patch failed", error.Message);
            Environment.SetEnvironmentVariable(HasFailed, "1");
            showError();
            return true;
        }
    }
}
