using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;

namespace Assets.Scripts.Downloader;

/// <summary>Hands the changed modules of an update to the running program, in the order of the code bundle's list.</summary>
public sealed class HotUpdateLoader(ICodeModules modules)
{
    private const string ManifestName = "dllManifest";

    /// <summary>
    /// Takes the bundle only as the manifest knows it. Raises an error when it is another, or when its list is broken; a
    /// module that can't be changed is logged, and the others follow.
    /// </summary>
    public void LoadUpdatedAssemblies(byte[] bundle, Manifest.AssetData known)
    {
        if (!Convert.ToHexString(MD5.HashData(bundle)).Equals(known.md5, StringComparison.OrdinalIgnoreCase))
            throw new InvalidDataException("the code is not that of the manifest");
        Dictionary<string, byte[]> assets = Read(bundle);
        if (!assets.Remove(ManifestName, out byte[]? list) || Json.Read<DllManifest>(Encoding.UTF8.GetString(list), ManifestName) is not { } manifest)
            throw new InvalidDataException("failed to load manifest");
        Log.Info("All dll assets: " + string.Join(',', assets.Keys));
        Dictionary<string, DllManifest.DllItem> items = manifest.dllItems.ToDictionary(static item => item.assetName, StringComparer.OrdinalIgnoreCase);
        var files = new Dictionary<(string Module, DllLoadType Type), byte[]>();
        foreach ((string name, byte[] content) in assets)
        {
            if (!items.TryGetValue(name, out DllManifest.DllItem? item))
                throw new InvalidDataException("the list lacks " + name);
            files[(Path.GetFileNameWithoutExtension(name).ToLowerInvariant(), item.loadType)] = content;
        }
        foreach (DllManifest.DllItem item in manifest.dllItems)
            Load(item.assemblyName, item.loadType, files);
    }

    private void Load(string module, DllLoadType type, Dictionary<(string Module, DllLoadType Type), byte[]> files)
    {
        if (type == DllLoadType.OriginalAotDll)
        {
            Tell(module, modules.LoadOriginal(module));
        }
        else if (type == DllLoadType.UpdatedDll)
        {
            string name = module.ToLowerInvariant();
            if (!files.TryGetValue((name, DllLoadType.UpdatedDll), out byte[]? code))
                Log.Error($"Updated module {module}: its code is missing");
            else if (!files.TryGetValue((name, DllLoadType.DiffData), out byte[]? difference))
                Log.Error($"Updated module {module}: its difference data is missing");
            else
                Tell(module, modules.LoadUpdated(module, code, difference));
        }
    }

    private static void Tell(string module, int result)
    {
        if (result == 0)
            Log.Info("Loaded module " + module);
        else
            Log.Error($"Module {module} can't be loaded: {result}");
    }

    /// <summary>By file name without the last ending.</summary>
    private static Dictionary<string, byte[]> Read(byte[] bundle)
    {
        var assets = new Dictionary<string, byte[]>(StringComparer.OrdinalIgnoreCase);
        using var archive = new ZipArchive(new MemoryStream(bundle, writable: false));
        foreach (ZipArchiveEntry entry in archive.Entries)
        {
            using Stream stream = entry.Open();
            assets.Add(Path.GetFileNameWithoutExtension(entry.FullName), SafeFile.Read(stream));
        }
        return assets;
    }
}
