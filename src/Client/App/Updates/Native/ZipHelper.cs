using System.IO.Compression;

namespace ClientOnly.App;

public static class ZipHelper
{
    /// <summary>Unpacks an archive over the files of a folder. Names that lead out of it are left out.</summary>
    public static void UnZip(string archive, string targetFolder)
    {
        using ZipArchive content = ZipFile.OpenRead(archive);
        foreach (ZipArchiveEntry entry in content.Entries)
        {
            if (entry.Name.Length == 0 || SafeFile.PathInside(targetFolder, entry.FullName) is not { } path)
                continue;
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            // A library that is in use can be moved, but not written to.
            if (File.Exists(path))
                File.Move(path, path + ".old", overwrite: true);
            entry.ExtractToFile(path);
        }
    }
}
