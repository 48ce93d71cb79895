namespace Assets.Scripts.Downloader;

/// <summary>Knows which version of the content is here, and what leads from it to the one on the server.</summary>
public sealed class Downloader
{
    private readonly IncrementalDownloader _incrementalDownloader;
    private readonly FullDownloader _fullDownloader;

    public Downloader(VersionData packaged, VersionData remote, Manifest packagedManifest)
    {
        RemoteVersion = remote;
        (LocalVersion, Manifest? localManifest) = ChooseLocal(packaged, packagedManifest);
        _incrementalDownloader = new(LocalVersion, remote, localManifest);
        _fullDownloader = new(remote);
    }

    public VersionData LocalVersion { get; }

    public VersionData RemoteVersion { get; }

    /// <summary>The update changes modules that may be in use.</summary>
    public bool NeedRestart => _incrementalDownloader.IsDllChanged;

    /// <summary>The new content works with this program. If not, the player needs another one first.</summary>
    public bool IsProgramNewEnough => RemoteVersion.IsCompatible(BuildConfig.BuildVersion);

    /// <summary>The new program is here.</summary>
    public bool IsPackageAlreadyDownloaded => _fullDownloader.IsDownloaded;

    public string PackagePath => _fullDownloader.PackagePath;

    /// <summary>Where the new program comes from, for players who rather fetch it themselves.</summary>
    public string PackageAddress => RemoteVersion.Url.Length > 0 ? $"{RemoteVersion.Url}?v={RemoteVersion.Version}" : _fullDownloader.Address;

    public void DownloadMainVersion(Action<DownloadError> done, Action<ulong, ulong> progress) => _fullDownloader.DownLoad(done, progress);

    public void CheckSubVersion(Action<DownloadError, ulong> done) => _incrementalDownloader.CheckVersion(done);

    public void DownloadSubVersion(Action<DownloadError> done, Action<ulong, ulong> progress) => _incrementalDownloader.Download(done, progress);

    /// <summary>The files of the version that is in place.</summary>
    public Manifest GetManifest() => _incrementalDownloader.GetManifest();

    public void Stop()
    {
        _fullDownloader.Stop();
        _incrementalDownloader.Stop();
    }

    private static (VersionData Version, Manifest Manifest) ChooseLocal(VersionData packaged, Manifest packagedManifest)
    {
        IncrementalDownloader.FinishInstalling();
        var downloaded = new VersionData();
        if (!downloaded.ParseWithFilePath(BuildConfig.WritablePath + VersionData.FileName) || downloaded.Version == null)
            return (packaged, packagedManifest);
        if (packaged.CompareVersion(downloaded) <= 0)
            return IncrementalDownloader.ReadManifest() is { } manifest ? (downloaded, manifest) : (packaged, packagedManifest);
        // A new program has brought newer content than was ever downloaded.
        Utils.DeleteDirectory(BuildConfig.WritablePath);
        File.Delete(MicroClient.DownloadInfo);
        return (packaged, packagedManifest);
    }
}
