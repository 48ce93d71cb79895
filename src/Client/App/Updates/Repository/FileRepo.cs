using System.Globalization;
using System.Security.Cryptography;

namespace RemoteFileRepo.Runtime;

/// <summary>
/// Keeps a folder equal to a set of files that a server publishes. Files that came with the program aren't fetched. Nothing
/// changes before everything is there and checked.
/// </summary>
public sealed class FileRepo(string remoteUrl, string rootDir)
{
    private const int MaxDownloadRetryCount = 3, MaxDownloadConcurrency = 6, Timeout = 5;

    private readonly string _rootDir = Path.Combine(AppPaths.Persistent, rootDir);
    private readonly string _downloadTmpDir = Path.Combine(AppPaths.Persistent, rootDir + "_tmp");
    private Manifest _bundledManifest = new();

    public Manifest LocalManifest { get; private set; } = new();

    public static long CalculateTotalSize(Manifest manifest, List<int> indexes) => indexes.Sum(index => manifest.Size[index]);

    public static bool CheckFileValid(string path, string hash, long size) =>
        File.Exists(path) && new FileInfo(path).Length == size && FileMd5(path).Equals(hash, StringComparison.OrdinalIgnoreCase);

    public static string FileMd5(string path)
    {
        using FileStream file = File.OpenRead(path);
        return Convert.ToHexStringLower(MD5.HashData(file));
    }

    public string GetPath(string file) =>
        SafeFile.PathInside(_rootDir, file) ?? throw new InvalidDataException("a name leads out of the folder: " + file);

    /// <summary>Reads what is known of the files here and of those that came with the program.</summary>
    public void Init()
    {
        LocalManifest = Read(Path.Combine(_rootDir, Manifest.FileName)) ?? new();
        _bundledManifest = Read(Path.Combine(AppPaths.Content, Manifest.FileName)) ?? new();
    }

    /// <summary>None when the server has no such set. Raises an error when it can't be had, or isn't the publisher's.</summary>
    public async Task<FetchRemoteManifestResult?> FetchRemoteManifest()
    {
        string path = Path.Combine(_downloadTmpDir, Manifest.FileName), signature = path + Publisher.Signature;
        Log.Info($"checking remote repo: {remoteUrl}/{Manifest.FileName}");
        string? error = await Download(Manifest.FileName, path, null);
        if (error == null && Publisher.HasKey)
            error = await Download(Manifest.FileName + Publisher.Signature, signature, null);
        if (error == "404")
        {
            Log.Info("remote repo not exists");
            return null;
        }
        if (error != null)
            throw new IOException(error);
        if (!Publisher.HasSigned(File.ReadAllBytes(path), signature))
            throw new InvalidDataException("the list of files is not signed by the publisher");
        Manifest remote = Read(path) ?? throw new InvalidDataException("the list of files is broken");
        return new(remote, await Task.Run(() => GetDiffFiles(remote)));
    }

    /// <summary>Fetches the files and puts them in place. An error leaves everything as it was.</summary>
    /// <param name="use">What is made of the files. Until that has been done they count as missing.</param>
    public async Task SwitchTo(Manifest remote, List<int> indexes, Action<float>? progress = null, Action? use = null)
    {
        long total = CalculateTotalSize(remote, indexes);
        var arrived = new Dictionary<int, long>();
        int percentage = 0;
        void Tell(int index, long bytes)
        {
            arrived[index] = Math.Max(bytes, arrived.GetValueOrDefault(index));
            int now = (int)((double)arrived.Values.Sum() / total * 100);
            if (now == percentage)
                return;
            percentage = now;
            progress?.Invoke(percentage / 100f);
        }
        foreach (int[] batch in indexes.Chunk(MaxDownloadConcurrency))
        {
            string?[] errors = await Task.WhenAll(Array.ConvertAll(batch, index => Fetch(remote, index, bytes => Tell(index, bytes))));
            if (Array.Find(errors, static error => error != null) is { } error)
                throw new IOException(error);
            foreach (int index in batch)
                Tell(index, remote.Size[index]); // also those that were there already
        }
        foreach (int index in indexes)
        {
            string target = GetPath(remote.Files[index]);
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            File.Move(Path.Combine(_downloadTmpDir, remote.Files[index]), target, overwrite: true);
        }
        use?.Invoke();
        if (Directory.Exists(_downloadTmpDir))
            Directory.Delete(_downloadTmpDir, recursive: true);
        SaveManifest(remote.Version);
    }

    private static Manifest? Read(string path) =>
        File.Exists(path) && Json.Read<Manifest>(File.ReadAllText(path), path) is { IsWhole: true } manifest ? manifest : null;

    private List<int> GetDiffFiles(Manifest remote)
    {
        var missing = new List<int>();
        for (int i = 0; i < remote.Files.Count; i++)
        {
            if (!IsListed(_bundledManifest, remote, i) &&
                !(IsListed(LocalManifest, remote, i) && CheckFileValid(GetPath(remote.Files[i]), remote.Hashes[i], remote.Size[i])))
            {
                missing.Add(i);
            }
        }
        return missing;
    }

    private static bool IsListed(Manifest known, Manifest remote, int index)
    {
        int place = known.Files.FindIndex(file => file.Equals(remote.Files[index], StringComparison.OrdinalIgnoreCase));
        return place >= 0 && known.Size[place] == remote.Size[index] && known.Hashes[place] == remote.Hashes[index];
    }

    private Task<string?> Fetch(Manifest remote, int index, Action<long> tell)
    {
        string file = remote.Files[index];
        GetPath(file);
        return Download(file, Path.Combine(_downloadTmpDir, file), path => CheckFileValid(path, remote.Hashes[index], remote.Size[index]), remote.Size[index], tell);
    }

    /// <summary>The answer is what went wrong in the last of some tries.</summary>
    private async Task<string?> Download(
        string file, string path, Func<string, bool>? isSound, long most = WebRequestEx.LongestList, Action<long>? tell = null)
    {
        var request = WebRequestEx.Create(Timeout);
        request.DownloadProgressChanged += (_, bytes, _) => tell?.Invoke((long)bytes);
        var pause = new RetryPause();
        string? error = null;
        for (int retry = 0; retry <= MaxDownloadRetryCount; retry++)
        {
            if (retry > 0)
            {
                var wait = new TaskCompletionSource();
                request.CallLater(pause.Next(), wait.SetResult);
                await wait.Task;
            }
            var done = new TaskCompletionSource<string?>();
            void Finish(WebRequestEx sender, string? problem) => done.SetResult(problem);
            request.DownloadFileCompleted += Finish;
            string time = DateTime.Now.Ticks.ToString(CultureInfo.InvariantCulture);
            request.DownloadFileAsync($"{remoteUrl}/{WebRequestEx.Escape(file)}?ts={time}", path, isSound, most);
            error = await done.Task;
            request.DownloadFileCompleted -= Finish;
            if (error is null or "404")
                break;
            Log.Error($"failed to download file: {file} {error}");
        }
        WebRequestEx.Destroy(request);
        return error;
    }

    private void SaveManifest(string version)
    {
        string path = Path.Combine(_rootDir, Manifest.FileName);
        Directory.CreateDirectory(_rootDir);
        IEnumerable<string> files = Directory.GetFiles(_rootDir, "*", SearchOption.AllDirectories).Where(file => file != path);
        LocalManifest = Manifest.BuildLocal(version, _rootDir, files);
        SafeFile.Write(path, System.Text.Encoding.UTF8.GetBytes(Json.Write(LocalManifest)));
    }
}
