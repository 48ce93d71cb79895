namespace Assets.Scripts.Downloader;

/// <summary>How a step of an update ended.</summary>
public enum DownloadError
{
    None = 0,
    Unknow = 1,
    DiskFull = 2,

    /// <summary>The program may not write where its data lies.</summary>
    ReadOnly = 3,

    /// <summary>The server lacks files of its version, or has others in their places.</summary>
    Incomplete = 4,
}
