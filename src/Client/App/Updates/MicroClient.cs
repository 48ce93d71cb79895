using System.Globalization;

namespace Assets.Scripts.Downloader;

/// <summary>
/// Fetches the bundles that were left out of the program while the game runs: one after the other by their priority, and before
/// them those for which somebody waits. Scripts start it.
/// </summary>
public sealed class MicroClient
{
    private const char Delimiter = '|';
    private const int Timeout = 5, MostFailures = 5;

    private static MicroClient? _instance;

    private readonly List<Manifest.AssetData> _externalFiles = [];
    private readonly HashSet<string> _internalFiles = [];
    private readonly HashSet<string> _loaded = [];
    private readonly List<RequestData> _secondaryQueue = [];
    private readonly RetryPause _primaryPause = new(), _secondaryPause = new();
    private WebRequestEx? _primaryDownloader, _secondaryDownloader;
    private string _serverPath = "", _version = "";
    private int _current, _total, _failedTryTimes, _progress;
    private double _startTime;
    private bool _isStart, _userPause, _isDelayed;

    /// <summary>How far the list has been fetched.</summary>
    public static string DownloadInfo => Path.Combine(AppPaths.Persistent, "microClientInfo.txt");

    public static MicroClient Instance => _instance ??= new();

    /// <summary>It has stopped because nothing more fits on the disk.</summary>
    public static bool DiskFullError { get; set; }

    /// <summary>Something is missing.</summary>
    public bool Enabled { get; private set; }

    public ulong BytesTotal { get; private set; }

    public ulong BytesLoaded { get; private set; }

    /// <summary>The file that is on its way still comes.</summary>
    public bool Pause
    {
        get => _userPause;
        set
        {
            _userPause = value;
            FetchNext();
        }
    }

    public static void Destroy()
    {
        _instance?.Stop();
        _instance = null;
    }

    /// <summary>For the version that is in place. False when nothing is missing.</summary>
    public bool Init(VersionData version, Manifest manifest)
    {
        DiskFullError = Enabled = false;
        Preferences.SetInt("MicroClientMode", BuildConfig.MicroClientMode ? 1 : 0);
        if (!BuildConfig.MicroClientMode)
            return false;
        (_serverPath, _version) = (version.CDN, version.Version ?? "");
        PickFiles(manifest);
        ReadDownloadInfo();
        Enabled = _current < _total;
        BytesTotal = BytesLoaded = 0;
        for (int i = 0; Enabled && i < _total; i++)
        {
            BytesTotal += _externalFiles[i].size;
            if (i < _current)
                CountLoaded(_externalFiles[i]);
        }
        if (_total == 0)
            File.Delete(DownloadInfo);
        return Enabled;
    }

    public bool Start()
    {
        if (!Enabled || _isStart)
            return false;
        (_isStart, _isDelayed) = (true, false);
        (_progress, _startTime) = (0, Clock.RealTime);
        _primaryDownloader = WebRequestEx.Create(Timeout);
        _primaryDownloader.DownloadFileCompleted += PrimaryDone;
        _secondaryDownloader = WebRequestEx.Create(Timeout);
        _secondaryDownloader.DownloadFileCompleted += SecondaryDone;
        Log.Info("MicroClient:download started, total size:" + BytesTotal.ToString(CultureInfo.InvariantCulture));
        FetchNext();
        return true;
    }

    /// <summary>It can be started again.</summary>
    public void Stop()
    {
        if (!_isStart)
            return;
        _isStart = false;
        WebRequestEx.Destroy(_primaryDownloader);
        WebRequestEx.Destroy(_secondaryDownloader);
        _secondaryQueue.Clear();
    }

    /// <summary>The bundle came with the program.</summary>
    public bool IsFileInInternal(string name) => _internalFiles.Contains(name);

    /// <summary>Fetches an asset with all that it needs before anything else, and loads it. The answer is none when that fails.</summary>
    public void DownloadAsync(string path, bool isScene, Action<object?> callback)
    {
        if (!_isStart || Find(PackedFiles.BundleOf(path)) is not { } asset)
        {
            Log.Warning(_isStart ? $"MicroClient:{path}   not exits" : "MicroClient is not start, request: " + path);
            callback(null);
            return;
        }
        if (_secondaryQueue.Find(request => request.Assets[0] == asset.name) is { } same)
        {
            same.Callback.Add(callback);
            return;
        }
        var request = new RequestData(path, isScene, asset.priority, callback);
        request.Assets.Add(asset.name);
        foreach (string needed in AssetsFactory.Instance.GetAllDependencies(path))
            request.Assets.Add(PackedFiles.BundleOf(needed));
        int place = _secondaryQueue.Count;
        while (place > 1 && _secondaryQueue[place - 1].Priority > request.Priority)
            place--; // the first is being served
        _secondaryQueue.Insert(place, request);
        if (_secondaryQueue.Count == 1)
            ServeQueue();
    }

    public void CancelLoad(string path, Action<object?> callback)
    {
        foreach (RequestData request in _secondaryQueue)
        {
            if (request.Path == path && request.Callback.Remove(callback))
                return;
        }
    }

    private void PickFiles(Manifest manifest)
    {
        _externalFiles.Clear();
        _internalFiles.Clear();
        _loaded.Clear();
        foreach (Manifest.AssetData asset in manifest.Assets.Values)
        {
            if (asset.priority == 0)
                _internalFiles.Add(asset.name);
            else if (SafeFile.PathInside(BuildConfig.WritablePath, asset.name) != null)
                _externalFiles.Add(asset);
            else
                Log.Error("MicroClient: the name leads out of the folder: " + asset.name);
        }
        var sorted = _externalFiles.OrderBy(static asset => asset.priority).ToList(); // equal ones keep their order
        _externalFiles.Clear();
        _externalFiles.AddRange(sorted);
        _total = _externalFiles.Count;
    }

    private void ReadDownloadInfo()
    {
        _current = 0;
        if (!File.Exists(DownloadInfo))
            return;
        string[] fields = File.ReadAllText(DownloadInfo).Split(Delimiter);
        if (fields.Length == 5 && fields[0] == _version && fields[2] == _total.ToString(CultureInfo.InvariantCulture) &&
            int.TryParse(fields[1], NumberStyles.None, CultureInfo.InvariantCulture, out int current))
        {
            _current = Math.Min(current, _total);
        }
    }

    /// <summary>The last two fields once named a half file; half files have names of their own now.</summary>
    private void WriteDownloadInfo()
    {
        try
        {
            File.WriteAllText(DownloadInfo, string.Create(CultureInfo.InvariantCulture, $"{_version}|{_current}|{_total}||"));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error("MicroClient:WriteDownloadInfo " + error.Message);
            StopIfDiskIsFull(error.Message);
        }
    }

    /// <summary>One at a time, and none while somebody waits for another.</summary>
    private void FetchNext()
    {
        if (!_isStart || !Enabled || _userPause || _isDelayed || _secondaryQueue.Count > 0 || _primaryDownloader!.IsBusy)
            return;
        if (_current < _total)
        {
            Fetch(_primaryDownloader, _externalFiles[_current]);
            return;
        }
        Enabled = false;
        TimeSpan time = TimeSpan.FromSeconds(Clock.RealTime - _startTime);
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"Micro Client: Download assets done, cost time:{time.Hours}H {time.Minutes}M {time.Seconds}S"));
    }

    private void Fetch(WebRequestEx downloader, Manifest.AssetData asset)
    {
        string name = BuildConfig.AppendSuffix(asset.name, asset.md5);
        downloader.DownloadFileAsync($"{_serverPath}{WebRequestEx.Escape(name)}?v={_version}", BuildConfig.WritablePath + name, asset);
    }

    private void PrimaryDone(WebRequestEx sender, string? error)
    {
        if (error == null)
        {
            _primaryPause.Reset();
            CountLoaded(_externalFiles[_current]);
            TellProgress();
            _current++;
            WriteDownloadInfo();
            FetchNext();
        }
        else if (!StopIfDiskIsFull(error))
        {
            if (error != WebRequestEx.RequestTimeout)
                Log.Error($"MicroClient: {_externalFiles[_current].name}  {error}");
            _isDelayed = true;
            sender.CallLater(_primaryPause.Next(), () =>
            {
                _isDelayed = false;
                FetchNext();
            });
        }
    }

    private void TellProgress()
    {
        int progress = (int)((float)_current / _total * 100f);
        if (progress == _progress)
            return;
        _progress = progress;
        Log.Info("MicroClient:download progress:" + progress.ToString(CultureInfo.InvariantCulture));
    }

    private void ServeQueue()
    {
        while (_isStart && _secondaryQueue.Count > 0)
        {
            RequestData request = _secondaryQueue[0];
            if (request.Index == request.Assets.Count)
            {
                _secondaryQueue.RemoveAt(0);
                Deliver(request);
            }
            else if (IsFileInInternal(request.Assets[request.Index]) || Find(request.Assets[request.Index]) is not { } asset)
            {
                request.Index++;
            }
            else
            {
                if (!_secondaryDownloader!.IsBusy)
                    Fetch(_secondaryDownloader, asset);
                return;
            }
        }
        FetchNext();
    }

    private void SecondaryDone(WebRequestEx sender, string? error)
    {
        RequestData request = _secondaryQueue[0];
        if (error == null)
        {
            _failedTryTimes = 0;
            _secondaryPause.Reset();
            CountLoaded(Find(request.Assets[request.Index++])!);
        }
        else if (StopIfDiskIsFull(error))
        {
            return;
        }
        else if (_failedTryTimes < MostFailures)
        {
            _failedTryTimes++;
            sender.CallLater(_secondaryPause.Next(), ServeQueue);
            return;
        }
        else
        {
            Log.Error($"Micro Client: {request.Assets[request.Index]}  {error}");
            _secondaryQueue.RemoveAt(0);
            foreach (Action<object?> callback in request.Callback)
                Guard(() => callback(null));
        }
        ServeQueue();
    }

    private static void Deliver(RequestData request)
    {
        foreach (Action<object?> callback in request.Callback)
        {
            Guard(() =>
            {
                if (request.IsScene)
                    AssetsFactory.Instance.LoadSceneAsync(request.Path, callback);
                else
                    AssetsFactory.Instance.LoadAssetAsync(request.Path, callback);
            });
        }
    }

    private static void Guard(Action call)
    {
        try
        {
            call();
        }
        catch (Exception error)
        {
            Log.Error("MicroClient:OnTick " + error);
        }
    }

    private bool StopIfDiskIsFull(string error)
    {
        if (!Utils.IsDiskFullException(error))
            return false;
        Stop();
        return DiskFullError = true;
    }

    private void CountLoaded(Manifest.AssetData asset)
    {
        if (asset.priority != 0 && _loaded.Add(asset.name))
            BytesLoaded += asset.size;
    }

    private Manifest.AssetData? Find(string name) =>
        AssetsFactory.Manifest?.Assets.GetValueOrDefault(name) ?? _externalFiles.Find(asset => asset.name == name);

    /// <summary>Somebody waits for an asset: its own bundle first, then those that it needs.</summary>
    private sealed class RequestData(string path, bool isScene, int priority, Action<object?> callback)
    {
        public readonly string Path = path;
        public readonly bool IsScene = isScene;
        public readonly int Priority = priority;
        public readonly List<string> Assets = [];
        public readonly List<Action<object?>> Callback = [callback];
        public int Index;
    }
}
