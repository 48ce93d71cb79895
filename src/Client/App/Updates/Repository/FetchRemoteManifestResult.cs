namespace RemoteFileRepo.Runtime;

/// <summary>What a server has, and the places in its lists of what is missing here.</summary>
public sealed record FetchRemoteManifestResult(Manifest Manifest, List<int> IndexNeedToDownload)
{
    public long NeedDownloadSize => FileRepo.CalculateTotalSize(Manifest, IndexNeedToDownload);
}
