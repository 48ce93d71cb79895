using System.IO.Compression;
using System.Security.Cryptography;

namespace ClientOnly.Scripting;

/// <summary>All scripts in one bundle, with an entry for each, named by its path in lower case. It runs only as the manifest knows it.</summary>
public sealed class ScriptBundle : IDisposable
{
    private readonly ZipArchive _archive;

    private ScriptBundle(byte[] content) => _archive = new(new MemoryStream(content, writable: false));

    /// <summary>None when there are no sound scripts.</summary>
    public static ScriptBundle? Load(Manifest manifest)
    {
        try
        {
            string path = PackedFiles.GetFilePath(manifest, PackedFiles.Scripts);
            byte[] content = File.ReadAllBytes(path);
            if (manifest.Assets.TryGetValue(PackedFiles.Scripts, out Manifest.AssetData? asset) &&
                Convert.ToHexString(MD5.HashData(content)).Equals(asset.md5, StringComparison.OrdinalIgnoreCase))
            {
                return new(content);
            }
            Log.Error("The scripts are not those of the manifest: " + path);
        }
        catch (Exception error) when (error is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Error("The scripts can't be loaded: " + error.Message);
        }
        return null;
    }

    public byte[]? Read(string path)
    {
        if (_archive.GetEntry(path.ToLowerInvariant()) is not { } entry)
            return null;
        using Stream stream = entry.Open();
        return SafeFile.Read(stream);
    }

    public void Dispose() => _archive.Dispose();
}
