using System.Globalization;
using System.Text;

namespace Assets.Scripts.Downloader;

/// <summary>Fetches the version file with its signature: from the first content server, else from the second.</summary>
public sealed class VersionDataDownloader
{
    private const string Signature = ".sig";
    private const int Timeout = 5;

    private readonly string savePath;
    private readonly VersionData versionData;
    private readonly Action<DownloadError, VersionData?> loadDoneCallback;
    private readonly WebRequestEx webClient = WebRequestEx.Create(Timeout);
    private bool _isSignature;

    /// <param name="versionData">Knows the servers.</param>
    public VersionDataDownloader(string savePath, VersionData versionData, Action<DownloadError, VersionData?> loadDone)
    {
        (this.savePath, this.versionData, loadDoneCallback) = (savePath, versionData, loadDone);
        webClient.DownloadFileCompleted += DownFileDone;
    }

    public void Start()
    {
        VersionData.CDN1Avalible = true;
        Download("");
    }

    public void Stop() => WebRequestEx.Destroy(webClient);

    /// <summary>The time in the address keeps caches from answering.</summary>
    private void Download(string ending)
    {
        _isSignature = ending.Length > 0;
        string time = DateTime.Now.Ticks.ToString(CultureInfo.InvariantCulture);
        webClient.DownloadFileAsync($"{versionData.CDN}{VersionData.FileName}{ending}?v={time}", savePath + ending);
    }

    private void DownFileDone(WebRequestEx sender, string? error)
    {
        if (error == null && !_isSignature)
        {
            Download(Signature);
        }
        else if (error == null && Read() is { } remote)
        {
            loadDoneCallback(DownloadError.None, remote);
        }
        else if (Utils.IsDiskFullException(error))
        {
            loadDoneCallback(DownloadError.DiskFull, null);
        }
        else
        {
            if (error is not (null or WebRequestEx.RequestTimeout))
                Log.Error("Download VersionData error: " + error);
            TryAgain();
        }
    }

    private VersionData? Read()
    {
        try
        {
            byte[] content = File.ReadAllBytes(savePath), signature = File.ReadAllBytes(savePath + Signature);
            File.Delete(savePath);
            File.Delete(savePath + Signature);
            if (Publisher.HasSigned(content, signature))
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
    private void TryAgain()
    {
        if (!VersionData.CDN1Avalible)
        {
            loadDoneCallback(DownloadError.Unknow, null);
            return;
        }
        VersionData.CDN1Avalible = false;
        Download("");
    }
}
