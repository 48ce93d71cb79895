using System.Security.Cryptography;

namespace Assets.Scripts.Downloader;

/// <summary>
/// Who may change this program's files: the holder of the key whose public half is the setting "updateKey". The version file
/// is signed with it, and names the checksum of the manifest, which names those of all other files.
/// </summary>
public static class Publisher
{
    private const string Setting = "updateKey";

    public static bool IsKnown => Settings.Get(Setting) is { Length: > 0 };

    /// <param name="hash">SHA-256, in hexadecimal, from something that is signed.</param>
    public static bool HasNamed(string path, string hash)
    {
        using var file = File.OpenRead(path);
        return Convert.ToHexString(SHA256.HashData(file)).Equals(hash, StringComparison.OrdinalIgnoreCase);
    }

    public static bool HasSigned(byte[] content, byte[] signature)
    {
        try
        {
            using var key = ECDsa.Create();
            key.ImportSubjectPublicKeyInfo(Convert.FromBase64String(Settings.Get(Setting, "")), out _);
            return key.VerifyData(content, signature, HashAlgorithmName.SHA256, DSASignatureFormat.Rfc3279DerSequence);
        }
        catch (Exception error) when (error is FormatException or CryptographicException)
        {
            Log.Error("The setting updateKey is no public key");
            return false;
        }
    }
}
