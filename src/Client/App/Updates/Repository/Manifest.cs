namespace RemoteFileRepo.Runtime;

/// <summary>A set of files as "manifest.json" has it: three lists, of which each place describes one file.</summary>
public sealed class Manifest
{
    public const string FileName = "manifest.json";

    public string Version { get; set; } = "";

    /// <summary>Paths below the folder, with '/' between their parts.</summary>
    public List<string> Files { get; set; } = [];

    /// <summary>MD5, in hexadecimal.</summary>
    public List<string> Hashes { get; set; } = [];

    public List<long> Size { get; set; } = [];

    public bool IsWhole => Files.Count == Hashes.Count && Files.Count == Size.Count;

    public static Manifest BuildLocal(string version, string rootDir, IEnumerable<string> files)
    {
        var manifest = new Manifest { Version = version };
        foreach (string file in files)
        {
            manifest.Files.Add(Path.GetRelativePath(rootDir, file).Replace('\\', '/'));
            manifest.Hashes.Add(FileRepo.FileMd5(file));
            manifest.Size.Add(new FileInfo(file).Length);
        }
        return manifest;
    }
}
