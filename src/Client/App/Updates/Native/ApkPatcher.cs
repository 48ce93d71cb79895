using RemoteFileRepo.Runtime;

namespace ClientOnly.App;

/// <summary>Renews the program's native libraries from a set of files that the content server has beside its versions.</summary>
public sealed class ApkPatcher(string repoUrl, IBootstrap bootstrap)
{
    private const string RepoRoot = "StreamingAssets", Programs = "bin/", PatchFiles = "buildData/patch/";
    private const string LibraryMark = "lib_", LibraryEnding = ".so.zip";

    private readonly FileRepo _repo = new(repoUrl, RepoRoot);

    /// <summary>What the next start finds: libraries and other files of the patch.</summary>
    public static string PatchRoot => Path.Combine(AppPaths.Persistent, "patch");

    private string OwnLibrary => LibraryMark + bootstrap.ArchAbi;

    /// <summary>The next start takes the program's own libraries, and fetches the patch anew.</summary>
    public static void ClearPatch()
    {
        RefusePatch();
        Delete(Path.Combine(AppPaths.Persistent, RepoRoot));
    }

    /// <summary>The program's own libraries are taken until there is another patch: the files stay, so this one isn't fetched again.</summary>
    public static void RefusePatch()
    {
        DesktopBootstrap.Forget();
        Delete(PatchRoot);
    }

    public void Init() => _repo.Init();

    /// <summary>Empty without a patch.</summary>
    public string GetPatchedVersion() => _repo.LocalManifest.Version;

    /// <summary>What must be fetched for this machine; none when the server has no patches.</summary>
    public async Task<FetchRemoteManifestResult?> CheckUpdate(string localVersion)
    {
        FetchRemoteManifestResult? found;
        try
        {
            found = await _repo.FetchRemoteManifest();
        }
        catch (Exception error)
        {
            throw new IOException("获取更新信息失败: " + error.Message, error);
        }
        if (found == null)
            return null;
        bool isProgramNewer = Version.Parse(localVersion) > Version.Parse(found.Manifest.Version);
        return found with { IndexNeedToDownload = isProgramNewer ? [] : found.IndexNeedToDownload.FindAll(index => IsForUs(found.Manifest.Files[index])) };
    }

    /// <summary>True when there are other libraries from the next start on.</summary>
    public async Task<bool> Patch(FetchRemoteManifestResult found, Action<float>? progress = null)
    {
        bool isLibraryChanged = false;
        await _repo.SwitchTo(found.Manifest, found.IndexNeedToDownload, progress, () => isLibraryChanged = Unpack(found));
        return isLibraryChanged;
    }

    private bool Unpack(FetchRemoteManifestResult found)
    {
        bool isLibraryChanged = false;
        foreach (string file in found.IndexNeedToDownload.Select(index => found.Manifest.Files[index]))
        {
            if (!file.StartsWith(PatchFiles, StringComparison.Ordinal))
                continue;
            if (file.EndsWith(LibraryEnding, StringComparison.Ordinal))
            {
                ZipHelper.UnZip(_repo.GetPath(file), PatchRoot);
                isLibraryChanged = true;
                continue;
            }
            string target = Path.Combine(PatchRoot, file[PatchFiles.Length..]);
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            File.Copy(_repo.GetPath(file), target, overwrite: true);
        }
        if (isLibraryChanged && bootstrap.UseDataDir(PatchRoot) is { Length: > 0 } problem)
            throw new IOException("Bootstrap.use_data_dir failed: " + problem);
        return isLibraryChanged;
    }

    private static void Delete(string folder)
    {
        if (Directory.Exists(folder))
            Utils.DeleteDirectory(folder);
    }

    private bool IsForUs(string file) =>
        !file.StartsWith(Programs, StringComparison.Ordinal) &&
        (!(file.Contains(LibraryMark) && file.EndsWith(LibraryEnding, StringComparison.Ordinal)) || file.Contains(OwnLibrary + LibraryEnding));
}
