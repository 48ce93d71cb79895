namespace ClientOnly.Tools;

/// <summary>Tells of tables below a folder whose files are written anew. The calls come from a thread of their own.</summary>
public sealed class DirectoryWatcher : IDisposable
{
    private const int BufferSize = 65536;

    private readonly Action<string> _changed;
    private readonly Task<FileSystemWatcher?> _task;

    public DirectoryWatcher(string folder, Action<string> changed)
    {
        _changed = changed;
        _task = Task.Run(() => Watch(folder));
    }

    public void Dispose() => _task.Result?.Dispose();

    private FileSystemWatcher? Watch(string folder)
    {
        try
        {
            var watcher = new FileSystemWatcher(folder)
            {
                IncludeSubdirectories = true,
                NotifyFilter = NotifyFilters.LastWrite | NotifyFilters.FileName,
                InternalBufferSize = BufferSize,
                Filters = { "*.txt", "*.bytes" },
            };
            watcher.Changed += OnChanged;
            watcher.Renamed += OnChanged; // some editors put a new file in the old one's place
            watcher.EnableRaisingEvents = true;
            return watcher;
        }
        catch (Exception error) when (error is IOException or ArgumentException)
        {
            Log.Error("创建监视器失败: " + error.Message);
            return null;
        }
    }

    private void OnChanged(object sender, FileSystemEventArgs change) => _changed(change.FullPath);
}
