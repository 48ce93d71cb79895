using System.Globalization;
using System.Text;

namespace Assets.Scripts.Downloader;

/// <summary>Fetches the version file, with its signature where there is a key: from the first content server, else from the second.</summary>
public sealed class VersionDataDownloader
{
    private const int Timeout = 5;

    private readonly string _savePath;
    private readonly VersionData _versionData;
    private readonly Action<DownloadError, VersionData?> _loadDoneCallback;
    private readonly WebRequestEx _webClient = WebRequestEx.Create(Timeout);
    private bool _isSignature;

    /// <param name="versionData">Knows the servers.</param>
    public VersionDataDownloader(string savePath, VersionData versionData, Action<DownloadError, VersionData?> loadDone)
    {
        (_savePath, _versionData, _loadDoneCallback) = (savePath, versionData, loadDone);
        _webClient.DownloadFileCompleted += DownFileDone;
    }

    public void Start()
    {
        VersionData.CDN1Avalible = true;
        Download("");
    }

    public void Stop() => WebRequestEx.Destroy(_webClient);

    /// <summary>The time in the address keeps caches from answering.</summary>
    private void Download(string ending)
    {
        _isSignature = ending.Length > 0;
        string time = DateTime.Now.Ticks.ToString(CultureInfo.InvariantCulture);
        _webClient.DownloadFileAsync($"{_versionData.CDN}{VersionData.FileName}{ending}?v={time}", _savePath + ending);
    }

    private void DownFileDone(WebRequestEx sender, string? error)
    {
        if (error == null && !_isSignature && Publisher.HasKey)
        {
            Download(Publisher.Signature);
        }
        else if (error == null && Read() is { } remote)
        {
            _loadDoneCallback(DownloadError.None, remote);
        }
        else
        {
            if (error == null)
                Log.Error("Parse Remote Version Data Fail");
            else if (error != WebRequestEx.RequestTimeout)
                Log.Error("Download VersionData error: " + error);
            TryAgain(WebRequestEx.KindOf(error));
        }
    }

    private VersionData? Read()
    {
        try
        {
            byte[] content = File.ReadAllBytes(_savePath);
            bool isSigned = Publisher.HasSigned(content, _savePath + Publisher.Signature);
            File.Delete(_savePath);
            File.Delete(_savePath + Publisher.Signature);
            if (isSigned)
            {
                var remote = new VersionData();
                remote.ParseWithXml(Encoding.UTF8.GetString(content));
                return remote;
            }
            Log.Error("The version file is not signed by the publisher");
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error("VersionDownloader:DownFileDone " + error.Message);
        }
        return null;
    }

    /// <summary>Whatever is downloaded later follows to the second server.</summary>
    private void TryAgain(DownloadError error)
    {
        if (!VersionData.CDN1Avalible || error is DownloadError.DiskFull or DownloadError.ReadOnly)
        {
            _loadDoneCallback(error, null);
            return;
        }
        VersionData.CDN1Avalible = false;
        Download("");
    }
}
