using System.Security.Cryptography;

namespace Common.Bootstrap;

/// <summary>Files that came with the program, from wherever the platform keeps them: a folder, or an address.</summary>
public static class StreamingAssetsReader
{
    /// <summary>Hears each address that can't be read, and why.</summary>
    public static Action<string, string>? LoadErrorEvent { get; set; }

    /// <summary>May name a file that is to be read in place of the program's own.</summary>
    public static Func<string, string?>? FilePathTransformer { get; set; }

    /// <summary>Seconds for each request.</summary>
    public static int WebRequestTimeout { get; set; } = 10;

    /// <summary>A folder here; platforms that keep the files in a package or on the web give an address.</summary>
    public static string Root { get; set; } = AppPaths.Content;

    public static void Unload() => LoadErrorEvent = null;

    /// <summary>None when the file is missing or can't be read. A request that fails is sent again, so many times.</summary>
    public static async Task<Stream?> ReadRawAsync(string relativePath, SymmetricAlgorithm? encryption = null, int retryCount = 3)
    {
        string path = GetValidFilePath(relativePath);
        Stream? content = ShouldUseRequest(path) ? await Request(path, Math.Max(retryCount, 0)) : OpenFile(path);
        return content == null || encryption == null ? content : new CryptoStream(content, encryption.CreateDecryptor(), CryptoStreamMode.Read);
    }

    private static string GetValidFilePath(string relativePath) =>
        FilePathTransformer?.Invoke(relativePath) is { Length: > 0 } other && File.Exists(other) ? other : $"{Root}/{relativePath}";

    private static bool ShouldUseRequest(string path) => path.Contains("://");

    private static FileStream? OpenFile(string path)
    {
        if (!File.Exists(path))
            return null;
        try
        {
            return File.OpenRead(path);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"读取错误. 文件路径:{path}, 错误: {error.Message}");
            return null;
        }
    }

    private static async Task<Stream?> Request(string address, int retries)
    {
        for (; ; retries--)
        {
            using var request = new WebRequest(address) { Timeout = WebRequestTimeout };
            var done = new TaskCompletionSource();
            request.Completed += _ => done.SetResult();
            request.Send();
            await done.Task;
            if (request.Succeeded)
            {
                if (request.Data is { Length: > 0 } body)
                    return new MemoryStream(body);
                Log.Warning("内容为空. 文件路径:" + address);
                LoadErrorEvent?.Invoke(address, "null data");
                return null;
            }
            if (retries > 0)
                continue;
            string error = $"{request.Error}({request.StatusCode})";
            Log.Error($"failed to ReadRawAsync: {address}, err: {error}");
            LoadErrorEvent?.Invoke(address, error);
            return null;
        }
    }
}
