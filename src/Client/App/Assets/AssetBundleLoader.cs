using System.Collections;

namespace ClientOnly.Assets;

/// <summary>Sees to it that a bundle is there: one that is missing or broken is fetched from the content server.</summary>
public static class AssetBundleLoader
{
    private const int Timeout = 5, MostAttempts = 2;

    /// <param name="isChecked">Looks at the whole file even when it is there.</param>
    public static IEnumerator Load(Manifest manifest, string bundle, BundleInfo info, bool isChecked = false)
    {
        string path = PackedFiles.GetFilePath(manifest, bundle);
        if (!manifest.Assets.TryGetValue(bundle, out Manifest.AssetData? asset))
        {
            Fail(info, bundle, "the manifest doesn't have it");
            yield break;
        }
        if (File.Exists(path) && !isChecked)
            yield break;
        Task<bool> look = Task.Run(() => asset.IsIn(path));
        yield return look;
        if (look is { IsCompletedSuccessfully: true, Result: true })
            yield break;
        yield return RepairLocalFile(asset, info);
    }

    private static IEnumerator RepairLocalFile(Manifest.AssetData asset, BundleInfo info)
    {
        string name = BuildConfig.AppendSuffix(asset.name, asset.md5);
        if (VersionData.Current is not { } version || SafeFile.PathInside(BuildConfig.WritablePath, name) is not { } target)
        {
            Fail(info, asset.name, "nothing to download it from");
            yield break;
        }
        var pause = new RetryPause();
        var request = WebRequestEx.Create(Timeout);
        string? problem = null;
        for (int attempt = 0; attempt < MostAttempts; attempt++)
        {
            if (attempt > 0)
                yield return Wait.RealSeconds(pause.Next());
            bool isDone = false;
            void Finish(WebRequestEx sender, string? error) => (isDone, problem) = (true, error);
            request.DownloadFileCompleted += Finish;
            request.DownloadFileAsync($"{version.CDN}{WebRequestEx.Escape(name)}?v={version.Version}", target, asset);
            yield return Wait.Until(() => isDone);
            request.DownloadFileCompleted -= Finish;
            if (problem == null)
                break;
        }
        WebRequestEx.Destroy(request);
        if (problem != null)
            Fail(info, asset.name, problem);
    }

    private static void Fail(BundleInfo info, string bundle, string reason)
    {
        (info.IsFailed, info.Error) = (true, reason);
        Log.Error($"Repair asset {bundle} success: false {Device.NetworkReachable} {reason}");
    }
}
