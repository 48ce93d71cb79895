using System.Security.Cryptography;

namespace Assets.Scripts.Downloader;

/// <summary>
/// Fetches the files that differ between two versions. They gather in a folder of their own, so that the old version stays
/// whole until the new one is. What an interrupted update has fetched is not fetched again.
/// </summary>
public sealed class IncrementalDownloader(VersionData localVersion, VersionData remoteVersion, Manifest localManifest)
{
    private const int TaskCount = 10, MostTriesOfFile = 2, MostFailuresInRow = 10;

    private readonly WebClientMultiTask webClient = new(TaskCount);
    private readonly List<TaskDataClass> taskList = [];
    private Manifest? remoteManifest;
    private Action<DownloadError, ulong>? checkVersionCallback;
    private Action<DownloadError>? downloadCallback;
    private Action<ulong, ulong>? progressCallback;
    private ulong totalBytes, bytesLoaded;
    private int tryTimes;

    /// <summary>The update has modules of the program.</summary>
    public bool IsDllChanged { get; private set; }

    private static string Updates => BuildConfig.WritablePath + "Update/";

    /// <summary>Each version has its own, so that two never mix.</summary>
    private string Gathering => Updates + remoteVersion.ManifestHash + "/";

    /// <summary>Has everything of a version. Whoever finds it puts it in place.</summary>
    private static string Complete => BuildConfig.WritablePath + "Complete/";

    public Manifest GetManifest() => remoteManifest ?? localManifest;

    /// <summary>The answer is what must be downloaded; with nothing to download the new version is in place then.</summary>
    public void CheckVersion(Action<DownloadError, ulong> done)
    {
        checkVersionCallback = done;
        if (localVersion.CompareVersion(remoteVersion) >= 0)
        {
            done(DownloadError.None, 0);
            return;
        }
        if (Directory.Exists(Updates) && !Directory.Exists(Gathering))
            Utils.DeleteDirectory(Updates);
        webClient.DownloadFileCompleted += ManifestDone;
        string address = $"{remoteVersion.CDN}{Manifest.FileName}?v={remoteVersion.Version}";
        webClient.DownloadFileAsync(address, Gathering + Manifest.FileName, this, IsPublished, WebRequestEx.LongestList);
    }

    public void Download(Action<DownloadError> done, Action<ulong, ulong> progress)
    {
        (downloadCallback, progressCallback) = (done, progress);
        webClient.DownloadFileCompleted += FileDone;
        webClient.DownloadProgressChanged += ShowProgress;
        if (taskList.Count == 0)
        {
            Finish(Install());
            return;
        }
        tryTimes = 0;
        foreach (var task in taskList)
            (task.TryTimes, task.IsLoading) = (0, false);
        for (int i = 0; i < TaskCount; i++)
            StartNext();
    }

    public void Stop()
    {
        webClient.CancelAsync();
        webClient.Dispose();
    }

    /// <summary>The program may have ended while it put a version in place.</summary>
    public static void FinishInstalling()
    {
        if (!Directory.Exists(Complete))
            return;
        foreach (string file in Directory.GetFiles(Complete, "*", SearchOption.AllDirectories))
        {
            string name = Path.GetRelativePath(Complete, file);
            string target = BuildConfig.WritablePath + name;
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            File.Move(file, target, overwrite: true);
        }
        Directory.Delete(Complete, recursive: true);
        if (Directory.Exists(Updates))
            Utils.DeleteDirectory(Updates);
    }

    private bool IsPublished(string path) =>
        Convert.ToHexString(SHA256.HashData(File.ReadAllBytes(path))).Equals(remoteVersion.ManifestHash, StringComparison.OrdinalIgnoreCase);

    private void ManifestDone(object user, string? error)
    {
        webClient.DownloadFileCompleted -= ManifestDone;
        if (error != null)
        {
            Log.Error("Download Manifest File Error: " + error);
            checkVersionCallback!(ErrorOf(error), 0);
            return;
        }
        try
        {
            var manifest = new Manifest();
            manifest.ParseWithString(File.ReadAllText(Gathering + Manifest.FileName));
            Prepare(manifest);
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException or FormatException or OverflowException or ArgumentException)
        {
            Log.Error("Parse Manifest file fail: " + problem.Message);
            checkVersionCallback!(DownloadError.Unknow, 0);
            return;
        }
        if (taskList.Count > 0)
        {
            checkVersionCallback!(DownloadError.None, totalBytes);
            return;
        }
        Log.Info("diffrent sub version, but no diffrent file");
        checkVersionCallback!(Install(), 0);
    }

    private void Prepare(Manifest manifest)
    {
        taskList.Clear();
        totalBytes = bytesLoaded = 0;
        foreach (var asset in localManifest.GetDiff(manifest))
        {
            if (SafeFile.PathInside(Gathering, asset.name) == null)
                throw new FormatException("a name leads out of the folder: " + asset.name);
            IsDllChanged |= asset.name.StartsWith(BuildConfig.CodeAssetPath, StringComparison.OrdinalIgnoreCase);
            if (File.Exists(PathOf(asset)))
                continue;
            taskList.Add(new(asset));
            totalBytes += asset.size;
        }
        remoteManifest = manifest;
    }

    private void StartNext()
    {
        if (taskList.Find(static task => !task.IsLoading) is not { } task)
            return;
        task.IsLoading = true;
        string name = BuildConfig.AppendSuffix(task.Asset.name, task.Asset.md5);
        webClient.DownloadFileAsync($"{remoteVersion.CDN}{name}?v={task.Asset.md5}", PathOf(task.Asset), task, task.Asset.IsIn, (long)task.Asset.size);
    }

    private void ShowProgress(object user, ulong bytes) => progressCallback!(Math.Min(bytes + bytesLoaded, totalBytes), totalBytes);

    private void FileDone(object user, string? error)
    {
        var task = (TaskDataClass)user;
        taskList.Remove(task);
        if (error != null)
        {
            task.IsLoading = false;
            taskList.Add(task);
            tryTimes++;
            if (++task.TryTimes >= MostTriesOfFile || tryTimes >= MostFailuresInRow || Utils.IsDiskFullException(error))
            {
                webClient.CancelAsync();
                Finish(ErrorOf(error));
                return;
            }
            Log.Error($"Download DiffFile error: {error} {task.Asset.name}");
        }
        else
        {
            tryTimes = 0;
            bytesLoaded += task.Asset.size;
            if (taskList.Count == 0)
            {
                progressCallback!(totalBytes, totalBytes);
                Finish(Install());
                return;
            }
        }
        StartNext();
    }

    private void Finish(DownloadError result)
    {
        webClient.DownloadFileCompleted -= FileDone;
        webClient.DownloadProgressChanged -= ShowProgress;
        downloadCallback!(result);
    }

    private DownloadError Install()
    {
        try
        {
            if (!Directory.Exists(Complete))
            {
                remoteVersion.Save(Gathering + VersionData.FileName);
                Directory.Move(Gathering, Complete);
            }
            FinishInstalling();
            return DownloadError.None;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error("The update can't be put in place: " + error.Message);
            return Utils.IsDiskFullException(error) ? DownloadError.DiskFull : DownloadError.Unknow;
        }
    }

    private string PathOf(Manifest.AssetData asset) => Gathering + BuildConfig.AppendSuffix(asset.name, asset.md5);

    private static DownloadError ErrorOf(string error) => Utils.IsDiskFullException(error) ? DownloadError.DiskFull : DownloadError.Unknow;

    private sealed class TaskDataClass(Manifest.AssetData asset)
    {
        public readonly Manifest.AssetData Asset = asset;
        public int TryTimes;
        public bool IsLoading;
    }
}
