namespace Assets.Scripts.Downloader;

/// <summary>How a step of an update ended.</summary>
public enum DownloadError
{
    None = 0,
    Unknow = 1,
    DiskFull = 2,
}
