using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;
using RemoteFileRepo.Runtime;

namespace Ombrel.Publish;

/// <summary>Makes a patch of the program's native libraries: an archive for each kind of machine, and the signed list of them.</summary>
public static class LibraryPacker
{
    /// <summary>Players name it in their setting "remoteCatalogName".</summary>
    public const string CatalogName = "libraries";

    /// <param name="libraries">A folder for each kind of machine, as "linux-x64".</param>
    public static void Pack(string libraries, string output, string version, ECDsa key)
    {
        string patch = Path.Combine(output, "Patch", CatalogName), archives = Path.Combine(patch, "buildData", "patch");
        Directory.CreateDirectory(archives);
        foreach (string folder in Directory.GetDirectories(libraries))
        {
            string archive = Path.Combine(archives, $"lib_{Path.GetFileName(folder)}.so.zip");
            File.Delete(archive);
            ZipFile.CreateFromDirectory(folder, archive);
        }
        Sign(patch, version, key);
    }

    /// <summary>Lists all files of a folder, and signs the list.</summary>
    public static void Sign(string folder, string version, ECDsa key)
    {
        string path = Path.Combine(folder, Manifest.FileName), signature = path + ".sig";
        IOrderedEnumerable<string> files = Directory.GetFiles(folder, "*", SearchOption.AllDirectories).Where(file => file != path && file != signature).Order(StringComparer.Ordinal);
        byte[] manifest = Encoding.UTF8.GetBytes(Json.Write(Manifest.BuildLocal(version, folder, files)));
        File.WriteAllBytes(signature, key.SignData(manifest, HashAlgorithmName.SHA256, DSASignatureFormat.Rfc3279DerSequence));
        File.WriteAllBytes(path, manifest);
    }
}
