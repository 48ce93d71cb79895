namespace ClientOnly.Tools;

/// <summary>Reads design tables again while the game runs, when somebody has changed them.</summary>
public static class ConfigFileWatcher
{
    private const float Interval = 1f;

    private static readonly List<string> _changedFiles = [];
    private static DirectoryWatcher? _watcher;

    public static void CreateConfigFileWatcher()
    {
        _watcher ??= new(Path.Combine(AppPaths.Content, "Config"), ConfigFileOnChanged);
        Scheduler.NeverPause.RepeatCallForever(Interval, OnTick);
    }

    /// <summary>Those that changed since the last call.</summary>
    public static void Reload()
    {
        string[] changed;
        lock (_changedFiles)
        {
            if (_changedFiles.Count == 0)
                return;
            changed = [.. _changedFiles];
            _changedFiles.Clear();
        }
        foreach (string path in changed)
        {
            DesignDataLoader.Reload(Path.GetFileNameWithoutExtension(path));
            Log.Info("Reload:" + path);
        }
    }

    private static void OnTick(float elapsed) => Reload();

    private static void ConfigFileOnChanged(string path)
    {
        lock (_changedFiles)
            _changedFiles.Add(path);
    }
}
