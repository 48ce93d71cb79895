using System.IO.Compression;
using System.Security.Cryptography;
using Assets.Scripts.Downloader;
using Client.Common;

namespace ClientOnly.Scripting;

/// <summary>
/// All scripts in one file: a zip archive with an entry for each, named by its path in lower case. A downloaded one is used
/// only as the manifest knows it.
/// </summary>
public sealed class ScriptBundle : IDisposable
{
    private const string FileName = BuildConfig.Lua + BuildConfig.AssetBundleExtName;

    private readonly ZipArchive _archive;

    private ScriptBundle(byte[] content) => _archive = new(new MemoryStream(content, writable: false));

    /// <summary>The downloaded scripts, else those that came with the program. None when there are no sound ones.</summary>
    public static ScriptBundle? Load()
    {
        try
        {
            byte[]? content = ReadDownloaded(out bool isForged);
            if (isForged)
                return null;
            return new(content ?? File.ReadAllBytes(Path.Combine(AppPaths.Content, FileName)));
        }
        catch (Exception error) when (error is IOException or InvalidDataException or UnauthorizedAccessException or FormatException)
        {
            Log.Error("The scripts can't be loaded: " + error.Message);
            return null;
        }
    }

    public byte[]? Read(string path)
    {
        if (_archive.GetEntry(path.ToLowerInvariant()) is not { } entry)
            return null;
        using Stream stream = entry.Open();
        var code = new byte[entry.Length];
        stream.ReadExactly(code);
        return code;
    }

    public void Dispose() => _archive.Dispose();

    private static byte[]? ReadDownloaded(out bool isForged)
    {
        var manifest = new Manifest();
        manifest.ParseWithFile(BuildConfig.WritablePath + Manifest.FileName);
        string md5 = manifest.Assets.GetValueOrDefault(FileName)?.md5 ?? "";
        string path = BuildConfig.WritablePath + BuildConfig.AppendSuffix(FileName, md5);
        isForged = false;
        if (!File.Exists(path))
            return null;
        byte[] content = File.ReadAllBytes(path);
        if (Convert.ToHexString(MD5.HashData(content)).Equals(md5, StringComparison.OrdinalIgnoreCase))
            return content;
        // gone, so that the next update fetches it again
        Log.Error("The downloaded scripts are not those of the manifest: " + path);
        File.Delete(path);
        isForged = true;
        return null;
    }
}
