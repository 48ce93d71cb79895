using System.IO.Compression;
using System.Text;

namespace ClientOnly.Assets;

/// <summary>
/// The content of a version as bundles: zip archives whose entries are named by their address in lower case. Each asset has
/// one of its own; all tables share one, and so do all scripts and all changed modules of the program.
/// </summary>
public sealed class PackedFiles(Manifest manifest) : ContentOverlay
{
    /// <summary>Tells what each asset needs: a line for each with its address and theirs.</summary>
    public const string DependencyList = "StreamingAssets";

    public const string DependencyEntry = "dependencies.txt";

    public const string Tables = "assets/res/config/config.txt" + BuildConfig.AssetBundleExtName;
    public const string Scripts = BuildConfig.Lua + BuildConfig.AssetBundleExtName;
    public const string Code = "assets/res/code" + BuildConfig.AssetBundleExtName;

    public static string BundleOf(string address)
    {
        string entry = EntryOf(address);
        if (entry.StartsWith("assets/res/config/", StringComparison.Ordinal) && entry.EndsWith(".txt", StringComparison.Ordinal))
            return Tables;
        return entry.StartsWith("assets/res/code/", StringComparison.Ordinal) ? Code : entry + BuildConfig.AssetBundleExtName;
    }

    /// <summary>The list's lines, each with an address and those that it needs.</summary>
    public IEnumerable<string[]> Dependencies => Encoding.UTF8.GetString(Read(DependencyList, DependencyEntry) ?? [])
        .Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(static line => line.Split('|'));

    public override IEnumerable<string> Addresses => Dependencies.Select(static line => line[0]);

    /// <summary>Where a bundle lies: a downloaded one goes before the one that came with the program.</summary>
    public static string GetFilePath(Manifest manifest, string bundle)
    {
        string name = manifest.Assets.TryGetValue(bundle, out Manifest.AssetData? asset) ? BuildConfig.AppendSuffix(bundle, asset.md5) : bundle;
        string downloaded = BuildConfig.WritablePath + name;
        return File.Exists(downloaded) ? downloaded : Path.Combine(AppPaths.Content, name);
    }

    public override bool Has(string address) => manifest.Assets.ContainsKey(BundleOf(address));

    public override byte[]? Read(string address) => Read(BundleOf(address), EntryOf(address));

    public byte[]? Read(string bundle, string entry)
    {
        try
        {
            using ZipArchive archive = ZipFile.OpenRead(GetFilePath(manifest, bundle));
            if (archive.GetEntry(entry) is not { } file)
                return null;
            using Stream stream = file.Open();
            return SafeFile.Read(stream);
        }
        catch (Exception error) when (error is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Error($"{bundle}: {error.Message}");
            return null;
        }
    }

    private static string EntryOf(string address)
    {
        int mark = address.LastIndexOf('#');
        string file = mark < 0 ? address : address[..mark];
        return (file.StartsWith("Assets/", StringComparison.OrdinalIgnoreCase) ? file : Content.AddressPrefix + file).ToLowerInvariant();
    }
}
