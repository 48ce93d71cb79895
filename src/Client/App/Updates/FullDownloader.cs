namespace Assets.Scripts.Downloader;

/// <summary>
/// Fetches a new program for those whose own is too old for the content: a package for this kind of machine, which the version
/// file names with its checksum.
/// </summary>
public sealed class FullDownloader(VersionData remoteVersion)
{
    private const string AppName = "Ombrel", PackageEnding = ".zip";
    private const int Timeout = 5;

    private readonly WebRequestEx _webClient = WebRequestEx.Create(Timeout);

    /// <summary>Apart from the content, which a new program may clear away: players unpack and start it where it lies.</summary>
    private static string Folder => Path.Combine(BuildConfig.WritableRoot, "Program");

    /// <summary>Whatever the server calls its version, the file lies in that folder.</summary>
    public string PackagePath => Path.Combine(Folder, Path.GetFileName(AppName + remoteVersion.Version + PackageEnding));

    public bool IsDownloaded => File.Exists(PackagePath) && IsPublished(PackagePath);

    public string Address => $"{remoteVersion.CDN}{NameFor(Device.Kind)}?v={remoteVersion.Version}";

    /// <summary>The package's name on the content server.</summary>
    public static string NameFor(string kindOfMachine) => $"{AppName}-{kindOfMachine}{PackageEnding}";

    public void DownLoad(Action<DownloadError> done, Action<ulong, ulong> progress)
    {
        void ShowProgress(WebRequestEx sender, ulong loaded, ulong total) =>
            progress(loaded, total > 0 ? total : remoteVersion.PackageSize);
        void Finish(WebRequestEx sender, string? error)
        {
            _webClient.DownloadProgressChanged -= ShowProgress;
            _webClient.DownloadFileCompleted -= Finish;
            if (error is not (null or WebRequestEx.RequestTimeout))
                Log.Error("Download failed:" + error);
            done(error == null ? DownloadError.None : WebRequestEx.KindOf(error));
        }
        _webClient.DownloadProgressChanged += ShowProgress;
        _webClient.DownloadFileCompleted += Finish;
        DeleteOldPackages();
        _webClient.DownloadFileAsync(Address, PackagePath, IsPublished, (long)remoteVersion.PackageSize);
    }

    public void Stop() => WebRequestEx.Destroy(_webClient);

    private bool IsPublished(string path) => Publisher.HasNamed(path, remoteVersion.PackageHash);

    private void DeleteOldPackages()
    {
        try
        {
            Directory.CreateDirectory(Folder);
            foreach (string file in Directory.GetFiles(Folder, $"{AppName}*{PackageEnding}*"))
            {
                if (!file.StartsWith(PackagePath, StringComparison.Ordinal))
                    File.Delete(file);
            }
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error("FullDownloader: DeleteLocalPackage " + error.Message);
        }
    }
}
