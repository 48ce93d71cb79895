using System.Globalization;

namespace Assets.Scripts.Downloader;

/// <summary>
/// Fetches one file at a time. What arrives lies beside the wanted file until it is whole and has been checked; a broken
/// download goes on where it stopped. A server may be slow, but not silent.
/// </summary>
public sealed class WebRequestEx : Component
{
    public const string RequestTimeout = "Request timeout";

    /// <summary>What arrived is not the file that was asked for.</summary>
    public const string CheckFailed = "Checksum mismatch";

    /// <summary>Of the files that tell what a version consists of.</summary>
    public const long LongestList = 16 << 20;

    private const string Temp = ".temp", NotThereYet = "not there yet", NotFound = "404";
    private const int RangeNotSatisfiable = 416;

    /// <summary>Who writes which file. Two wishes for one file share a download, and an aborted one ends a little later.</summary>
    private static readonly Dictionary<string, (WebRequestEx Owner, WebRequest Request)> Writing = [];

    private WebRequest? _webRequest;
    private Task<string?>? _placing;
    private Func<string, bool>? _isSound;
    private string _address = "", _savePath = "";
    private long _most, _continuedFrom;
    private int _timeout;
    private ulong _totalBytes, _lastBytes;
    private double _lastBytesChangedTime;

    /// <summary>Once for each download; no text means that the file is in place.</summary>
    public event Action<WebRequestEx, string?>? DownloadFileCompleted;

    /// <summary>Bytes that are there, and bytes in all as far as they are known.</summary>
    public event Action<WebRequestEx, ulong, ulong>? DownloadProgressChanged;

    public ulong BytesReceived => _lastBytes;

    public bool IsBusy { get; private set; }

    /// <param name="timeout">Seconds without a single byte.</param>
    public static WebRequestEx Create(int timeout)
    {
        WebRequestEx request = new SceneObject(nameof(WebRequestEx)).AddComponent<WebRequestEx>();
        SceneManager.KeepAcrossScenes(request.SceneObject); // its owner ends it, not the scene in which it began
        request._timeout = timeout;
        return request;
    }

    /// <param name="isSound">
    /// Looks at the finished file, off the main thread, before it takes its place. A sound one that is there already isn't
    /// fetched again.
    /// </param>
    /// <param name="most">Bytes that the file may have: a server must not fill the disk.</param>
    public void DownloadFileAsync(string address, string savePath, Func<string, bool>? isSound = null, long most = LongestList)
    {
        if (IsBusy)
        {
            Log.Error("WebRequestEx is Busy");
            return;
        }
        (IsBusy, _address, _savePath, _isSound, _most) = (true, address, savePath, isSound, most);
        (_totalBytes, _lastBytes) = (0, 0);
        Begin();
    }

    public void DownloadFileAsync(string address, string savePath, Manifest.AssetData asset) =>
        DownloadFileAsync(address, savePath, asset.IsIn, (long)asset.size);

    /// <summary>Nobody hears of this download any more. What has arrived stays for the next try.</summary>
    public void Abort()
    {
        if (!IsBusy)
            return;
        _webRequest?.Abort();
        (_webRequest, _placing, IsBusy) = (null, null, false);
    }

    /// <summary>What a player can be told of an error.</summary>
    public static DownloadError KindOf(string? error) =>
        Utils.IsDiskFullException(error) ? DownloadError.DiskFull
        : error?.Contains(SafeFile.ReadOnly, StringComparison.Ordinal) == true ? DownloadError.ReadOnly
        : error is NotFound or CheckFailed ? DownloadError.Incomplete
        : DownloadError.Unknow;

    /// <summary>The file for which one gathers, or the file itself.</summary>
    public static string WholeOf(string file) => file.EndsWith(Temp, StringComparison.Ordinal) ? file[..^Temp.Length] : file;

    /// <summary>A file's name as a part of its address, where "%41" would mean another letter and '#' the end.</summary>
    public static string Escape(string name) => Uri.EscapeDataString(name).Replace("%2F", "/");

    public static void Destroy(WebRequestEx? request)
    {
        if (request.Alive())
            request.SceneObject.DestroyNow();
    }

    protected override void OnDestroyed() => Abort();

    protected override void OnFrame()
    {
        if (!IsBusy)
            return;
        if (_placing != null)
        {
            if (!_placing.IsCompleted)
                return;
            string? result = _placing.Result;
            _placing = null;
            if (result == NotThereYet)
                Send();
            else
                Complete(result);
        }
        else if (_webRequest == null)
        {
            Begin();
        }
        else
        {
            Watch(_webRequest);
        }
    }

    private void Begin()
    {
        if (IsWrittenByOther())
            return;
        (string savePath, Func<string, bool>? isSound) = (_savePath, _isSound);
        if (isSound != null && File.Exists(savePath))
            _placing = Task.Run(() => Check(savePath, isSound) ? null : NotThereYet);
        else
            Send();
    }

    private bool IsWrittenByOther()
    {
        if (!Writing.TryGetValue(_savePath, out (WebRequestEx Owner, WebRequest Request) other) || other.Owner == this && other.Request.IsDone)
            return false;
        return !other.Request.IsDone || other.Owner._webRequest == other.Request;
    }

    private void Send()
    {
        if (!Publisher.IsTrusted(_address))
        {
            _placing = Task.FromResult<string?>("Without the setting updateKey only https addresses are trusted: " + _address);
            return;
        }
        string temp = _savePath + Temp;
        _lastBytesChangedTime = Clock.RealTime;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(_savePath)!);
            // Without a check nobody would see that two halves don't fit.
            _continuedFrom = _isSound != null && File.Exists(temp) ? new FileInfo(temp).Length : 0;
            if (_continuedFrom >= _most)
                _continuedFrom = 0;
            _webRequest = new(_address) { File = temp, MostBytes = _most };
            if (_continuedFrom > 0)
            {
                _webRequest.Continue = true;
                _webRequest.SetHeader("Range", string.Create(CultureInfo.InvariantCulture, $"bytes={_continuedFrom}-"));
            }
            Writing[_savePath] = (this, _webRequest.Send());
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            _placing = Task.FromResult<string?>($"failed to download: {_address}. {SafeFile.ReasonOf(error)}");
        }
    }

    private void Watch(WebRequest request)
    {
        ulong received = (ulong)(request.ReceivedBytes + (request.StatusCode == 206 ? _continuedFrom : 0));
        if (_totalBytes == 0 && request is { ReceivedBytes: > 0, Progress: > 0 })
            _totalBytes = received - (ulong)request.ReceivedBytes + (ulong)(request.ReceivedBytes / request.Progress);
        if (request.IsDone)
        {
            _lastBytes = received;
            Finish(request);
        }
        else if (received != _lastBytes)
        {
            (_lastBytes, _lastBytesChangedTime) = (received, Clock.RealTime);
            DownloadProgressChanged?.Invoke(this, _lastBytes, _totalBytes);
        }
        else if (Clock.RealTime - _lastBytesChangedTime >= _timeout)
        {
            request.Abort();
            Complete(RequestTimeout);
        }
    }

    private void Finish(WebRequest request)
    {
        if (request.StatusCode == RangeNotSatisfiable && _continuedFrom > 0)
        {
            StartAnew();
            return;
        }
        if (!request.Succeeded)
        {
            Complete(request.IsStatusError ? request.StatusCode.ToString(CultureInfo.InvariantCulture) : request.Error);
            return;
        }
        DownloadProgressChanged?.Invoke(this, _lastBytes, _lastBytes);
        (string savePath, Func<string, bool>? isSound) = (_savePath, _isSound);
        _placing = Task.Run(() => Place(savePath, isSound));
    }

    private void StartAnew()
    {
        File.Delete(_savePath + Temp);
        Send();
    }

    private static bool Check(string path, Func<string, bool> isSound)
    {
        try
        {
            return isSound(path);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    private static string? Place(string savePath, Func<string, bool>? isSound)
    {
        string temp = savePath + Temp;
        try
        {
            if (isSound == null || isSound(temp))
            {
                File.Move(temp, savePath, overwrite: true);
                return null;
            }
            File.Delete(temp);
            return CheckFailed;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return SafeFile.ReasonOf(error);
        }
    }

    private void Complete(string? error)
    {
        bool isMixed = error == CheckFailed && _webRequest is { Continue: true, StatusCode: 206 };
        if (_webRequest is { IsDone: true })
            Writing.Remove(_savePath);
        if (isMixed)
        {
            // The first part was of another version.
            StartAnew();
            return;
        }
        (_webRequest, IsBusy) = (null, false);
        if (error != null)
            TrackEvent.DownloadResError(_address, error);
        DownloadFileCompleted?.Invoke(this, error); // may begin the next one
    }
}
