using System.Collections;

namespace Assets.Scripts.Downloader;

/// <summary>
/// Fetches the files that differ between two versions. They gather in a folder of their own, so that the old version stays
/// whole until the new one is. What an update has fetched that broke off, or that a newer version has overtaken, isn't fetched
/// again.
/// </summary>
public sealed class IncrementalDownloader(VersionData localVersion, VersionData remoteVersion, Manifest localManifest)
{
    private const int TaskCount = 10, MostTriesOfFile = 2, MostFailuresInRow = 10;

    private readonly WebClientMultiTask _webClient = new(TaskCount);
    private readonly List<TaskDataClass> _taskList = [];
    private Manifest? _remoteManifest;
    private Routine? _preparing;
    private Action<DownloadError, ulong>? _checkVersionCallback;
    private Action<DownloadError>? _downloadCallback;
    private Action<ulong, ulong>? _progressCallback;
    private ulong _totalBytes, _bytesLoaded;
    private int _tryTimes;

    /// <summary>The update has modules of the program.</summary>
    public bool IsDllChanged { get; private set; }

    private static string Gathering => BuildConfig.WritablePath + "Update/";

    /// <summary>Has everything of a version. Whoever finds it puts it in place.</summary>
    private static string Complete => BuildConfig.WritablePath + "Complete/";

    public Manifest GetManifest() => _remoteManifest ?? localManifest;

    /// <summary>The answer is what must be downloaded; with nothing to download the new version is in place then.</summary>
    public void CheckVersion(Action<DownloadError, ulong> done)
    {
        _checkVersionCallback = done;
        if (localVersion.CompareVersion(remoteVersion) >= 0)
        {
            done(DownloadError.None, 0);
            return;
        }
        _webClient.DownloadFileCompleted += ManifestDone;
        string address = $"{remoteVersion.CDN}{Manifest.FileName}?v={remoteVersion.Version}";
        // Without a checksum nobody could tell an older list that is still there from the new one.
        Func<string, bool>? isSound = Publisher.HasKey || remoteVersion.ManifestHash.Length > 0 ? IsPublished : null;
        _webClient.DownloadFileAsync(address, Gathering + Manifest.FileName, this, isSound, WebRequestEx.LongestList);
    }

    public void Download(Action<DownloadError> done, Action<ulong, ulong> progress)
    {
        (_downloadCallback, _progressCallback) = (done, progress);
        _webClient.DownloadFileCompleted += FileDone;
        _webClient.DownloadProgressChanged += ShowProgress;
        for (int i = 0; i < TaskCount; i++)
            StartNext();
    }

    public void Stop()
    {
        _preparing?.Stop();
        _webClient.CancelAsync();
        _webClient.Dispose();
    }

    /// <summary>The program may have ended while it put a version in place.</summary>
    public static void FinishInstalling()
    {
        if (!Directory.Exists(Complete))
            return;
        foreach (string file in Directory.GetFiles(Complete, "*", SearchOption.AllDirectories))
        {
            string target = BuildConfig.WritablePath + Path.GetRelativePath(Complete, file);
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            File.Move(file, target, overwrite: true);
        }
        RemoveUnlisted();
        Directory.Delete(Complete, recursive: true);
    }

    /// <summary>The list of the version that is in place. None when it is damaged: then everything is fetched anew.</summary>
    public static Manifest? ReadManifest()
    {
        var manifest = new Manifest();
        try
        {
            return manifest.ParseWithFile(BuildConfig.WritablePath + Manifest.FileName) && manifest.Assets.Count > 0 ? manifest : null;
        }
        catch (Exception error) when (error is FormatException or OverflowException or ArgumentException)
        {
            Log.Error("The downloaded manifest is damaged: " + error.Message);
            return null;
        }
    }

    /// <summary>Older versions had files that this one hasn't.</summary>
    private static void RemoveUnlisted()
    {
        if (ReadManifest() is not { } manifest)
            return;
        var listed = manifest.Assets.Values.Select(NameOf).Append(VersionData.FileName).Append(Manifest.FileName)
            .Select(static name => Path.GetFullPath(BuildConfig.WritablePath + name)).ToHashSet();
        foreach (string file in Directory.GetFiles(Path.GetFullPath(BuildConfig.WritablePath), "*", SearchOption.AllDirectories))
        {
            if (!listed.Contains(file))
                File.Delete(file);
        }
    }

    private bool IsPublished(string path) => Publisher.HasNamed(path, remoteVersion.ManifestHash);

    private void ManifestDone(object user, string? error)
    {
        _webClient.DownloadFileCompleted -= ManifestDone;
        if (error == null)
        {
            _preparing = RoutineRunner.Main.Start(Prepare());
            return;
        }
        Log.Error("Download Manifest File Error: " + error);
        _checkVersionCallback!(WebRequestEx.KindOf(error), 0);
    }

    private IEnumerator Prepare()
    {
        var manifest = new Manifest();
        Task<List<Manifest.AssetData>> missing = Task.Run(() =>
        {
            manifest.ParseWithString(File.ReadAllText(Gathering + Manifest.FileName));
            return FindMissing(manifest);
        });
        yield return missing;
        if (missing.Exception?.InnerException is { } problem)
        {
            Log.Error("Parse Manifest file fail: " + problem.Message);
            bool isOfDisk = problem is IOException or UnauthorizedAccessException;
            _checkVersionCallback!(isOfDisk ? WebRequestEx.KindOf(SafeFile.ReasonOf(problem)) : DownloadError.Incomplete, 0);
            yield break;
        }
        _remoteManifest = manifest;
        foreach (Manifest.AssetData asset in missing.Result)
        {
            _taskList.Add(new(asset));
            _totalBytes += asset.size;
        }
        if (_taskList.Count > 0)
        {
            _checkVersionCallback!(DownloadError.None, _totalBytes);
            yield break;
        }
        Log.Info("diffrent sub version, but no diffrent file");
        _checkVersionCallback!(Install(), 0);
    }

    /// <summary>What has gathered already stays if it belongs to this version.</summary>
    private List<Manifest.AssetData> FindMissing(Manifest manifest)
    {
        var missing = new Dictionary<string, Manifest.AssetData>();
        foreach (Manifest.AssetData asset in localManifest.GetDiff(manifest))
        {
            string path = SafeFile.PathInside(Gathering, NameOf(asset)) ?? throw new FormatException("a name leads out of the folder: " + asset.name);
            missing.Add(path, asset);
            IsDllChanged |= asset.name.StartsWith(BuildConfig.CodeAssetPath, StringComparison.OrdinalIgnoreCase);
        }
        string list = Path.GetFullPath(Gathering + Manifest.FileName);
        foreach (string file in Directory.GetFiles(Path.GetFullPath(Gathering), "*", SearchOption.AllDirectories))
        {
            if (missing.TryGetValue(file, out Manifest.AssetData? asset) && asset.IsIn(file))
                missing.Remove(file);
            else if (file != list && !missing.ContainsKey(WebRequestEx.WholeOf(file)))
                File.Delete(file);
        }
        return [.. missing.Values];
    }

    private void StartNext()
    {
        if (_taskList.Find(static task => !task.IsLoading) is not { } task)
            return;
        task.IsLoading = true;
        string name = NameOf(task.Asset);
        _webClient.DownloadFileAsync(
            $"{remoteVersion.CDN}{WebRequestEx.Escape(name)}?v={task.Asset.md5}", Gathering + name, task, task.Asset.IsIn, (long)task.Asset.size);
    }

    private void ShowProgress(object user, ulong bytes) => _progressCallback!(Math.Min(bytes + _bytesLoaded, _totalBytes), _totalBytes);

    private void FileDone(object user, string? error)
    {
        var task = (TaskDataClass)user;
        _taskList.Remove(task);
        if (error != null)
        {
            task.IsLoading = false;
            _taskList.Add(task);
            _tryTimes++;
            if (++task.TryTimes >= MostTriesOfFile || _tryTimes >= MostFailuresInRow || Utils.IsDiskFullException(error))
            {
                _webClient.CancelAsync();
                Finish(WebRequestEx.KindOf(error));
                return;
            }
            Log.Error($"Download DiffFile error: {error} {task.Asset.name}");
        }
        else
        {
            _tryTimes = 0;
            _bytesLoaded += task.Asset.size;
            if (_taskList.Count == 0)
            {
                _progressCallback!(_totalBytes, _totalBytes);
                Finish(Install());
                return;
            }
        }
        StartNext();
    }

    private void Finish(DownloadError result)
    {
        _webClient.DownloadFileCompleted -= FileDone;
        _webClient.DownloadProgressChanged -= ShowProgress;
        _downloadCallback!(result);
    }

    private DownloadError Install()
    {
        try
        {
            remoteVersion.Save(Gathering + VersionData.FileName);
            Directory.Move(Gathering, Complete);
            FinishInstalling();
            return DownloadError.None;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error("The update can't be put in place: " + error.Message);
            return WebRequestEx.KindOf(SafeFile.ReasonOf(error));
        }
    }

    private static string NameOf(Manifest.AssetData asset) => BuildConfig.AppendSuffix(asset.name, asset.md5);

    private sealed class TaskDataClass(Manifest.AssetData asset)
    {
        public readonly Manifest.AssetData Asset = asset;
        public int TryTimes;
        public bool IsLoading;
    }
}
