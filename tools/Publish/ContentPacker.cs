using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;
using Assets.Scripts.Downloader;
using Client.Common;
using ClientOnly.Assets;

namespace Ombrel.Publish;

/// <summary>Makes the files that a content server offers: bundles, their manifest, and the signed version file.</summary>
public static class ContentPacker
{
    private const string ScriptFolder = "Lua/", Staged = ".new";

    /// <summary>The same files give the same bundles, so that players fetch only what has changed.</summary>
    private static readonly DateTimeOffset Stamp = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);

    public static void Pack(string content, string output, string version, ECDsa key)
    {
        Content.Root = content;
        var bundles = new SortedDictionary<string, SortedDictionary<string, byte[]>>(StringComparer.Ordinal);
        var dependencies = new StringBuilder();
        string[] files = Directory.GetFiles(content, "*", SearchOption.AllDirectories);
        Array.Sort(files, StringComparer.Ordinal);
        foreach (string file in files)
        {
            string name = Path.GetRelativePath(content, file).Replace('\\', '/');
            if (name.StartsWith(ScriptFolder, StringComparison.Ordinal))
            {
                Add(bundles, PackedFiles.Scripts, "Assets/" + name, File.ReadAllBytes(file));
                continue;
            }
            string address = name.StartsWith("Assets/", StringComparison.Ordinal) ? name : Content.AddressPrefix + name;
            Add(bundles, PackedFiles.BundleOf(address), address, File.ReadAllBytes(file));
            dependencies.Append(string.Join('|', ContentLinks.From(address).Prepend(address))).Append('\n');
        }
        Add(bundles, PackedFiles.DependencyList, PackedFiles.DependencyEntry, Encoding.UTF8.GetBytes(dependencies.ToString()));

        var manifest = new StringBuilder();
        foreach ((string name, SortedDictionary<string, byte[]> entries) in bundles)
        {
            byte[] bundle = Zip(entries);
            string path = Path.Combine(output, name);
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.WriteAllBytes(path + Staged, bundle);
            manifest.Append($"{name} {Convert.ToHexStringLower(MD5.HashData(bundle))} {bundle.Length} 0\n");
        }
        // Only now, and all at once: whoever updates meanwhile fetches from both versions and has to begin again.
        foreach (string name in bundles.Keys)
            File.Move(Path.Combine(output, name) + Staged, Path.Combine(output, name), overwrite: true);
        Sign(output, version, Encoding.UTF8.GetBytes(manifest.ToString()), key);
    }

    /// <summary>
    /// The version file comes last: from then on players fetch the rest. It offers the packages of the program that lie in the
    /// folder.
    /// </summary>
    public static void Sign(string output, string version, byte[] manifest, ECDsa key)
    {
        Write(output, Manifest.FileName, manifest);
        byte[] file = Encoding.UTF8.GetBytes($"""
            <?xml version="1.0" encoding="utf-8"?>
            <root>
              <data version="{version}" compatibleVersion="{BuildConfig.BuildVersion}" manifest="{HashOf(manifest)}"{DescribePackages(output)} />
            </root>
            """);
        Write(output, VersionData.FileName + ".sig", key.SignData(file, HashAlgorithmName.SHA256, DSASignatureFormat.Rfc3279DerSequence));
        Write(output, VersionData.FileName, file);
    }

    private static string DescribePackages(string output)
    {
        string[] names = FullDownloader.NameFor("*").Split('*');
        string[] files = Directory.GetFiles(output, string.Join('*', names));
        if (files.Length == 0)
            return "";
        IEnumerable<string> packages = files.Select(file => $"{Path.GetFileName(file)[names[0].Length..^names[1].Length]}:{HashOf(File.ReadAllBytes(file))}");
        return $" size=\"{files.Max(static file => new FileInfo(file).Length)}\" type=\"{(int)VersionData.DownLoadTypeEnum.Download}\" package=\"{string.Join(';', packages)}\"";
    }

    private static string HashOf(byte[] file) => Convert.ToHexStringLower(SHA256.HashData(file));

    private static void Add(SortedDictionary<string, SortedDictionary<string, byte[]>> bundles, string bundle, string address, byte[] file)
    {
        if (!bundles.TryGetValue(bundle, out SortedDictionary<string, byte[]>? entries))
            bundles[bundle] = entries = new(StringComparer.Ordinal);
        if (!entries.TryAdd(address.ToLowerInvariant(), file))
            throw new InvalidDataException($"Two files are {address} for players, to whom letter case doesn't count");
    }

    private static byte[] Zip(SortedDictionary<string, byte[]> entries)
    {
        var file = new MemoryStream();
        using (var archive = new ZipArchive(file, ZipArchiveMode.Create))
        {
            foreach ((string name, byte[] content) in entries)
            {
                ZipArchiveEntry entry = archive.CreateEntry(name);
                entry.LastWriteTime = Stamp;
                using Stream stream = entry.Open();
                stream.Write(content);
            }
        }
        return file.ToArray();
    }

    private static void Write(string folder, string name, byte[] content)
    {
        Directory.CreateDirectory(folder);
        SafeFile.Write(Path.Combine(folder, name), content);
    }
}
