using System.Security.Cryptography;

namespace Assets.Scripts.Downloader;

/// <summary>
/// Who may change this program's files: the holder of the key whose public half is the setting "updateKey". The version file
/// is signed with it, and names the checksum of the manifest, which names those of all other files. Without that setting it
/// is the content server itself, which has to prove by its certificate who it is.
/// </summary>
public static class Publisher
{
    /// <summary>Ending of the file with the signature of another.</summary>
    public const string Signature = ".sig";

    private const string Setting = "updateKey";

    public static bool HasKey => Settings.Get(Setting) is { Length: > 0 };

    /// <summary>What comes from there may be used, if it is signed where it must be.</summary>
    public static bool IsTrusted(string address) => HasKey || address.StartsWith("https://", StringComparison.OrdinalIgnoreCase);

    /// <param name="hash">SHA-256, in hexadecimal, from the version file.</param>
    public static bool HasNamed(string path, string hash)
    {
        using FileStream file = File.OpenRead(path);
        return Convert.ToHexString(SHA256.HashData(file)).Equals(hash, StringComparison.OrdinalIgnoreCase);
    }

    /// <summary>Without a key nothing has to be signed.</summary>
    public static bool HasSigned(byte[] content, string signaturePath)
    {
        if (!HasKey)
            return true;
        byte[] signature = File.ReadAllBytes(signaturePath);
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
