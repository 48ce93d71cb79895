/*
 * Encrypts short texts with AES-GCM under a random key that lies in a file of the user's. Protect
 * makes that key when there is none yet and returns a marked Base64 text; Read undoes this, and
 * gives null when the mark, the key or the content doesn't fit. Both must agree on the order
 * nonce, tag, cipher.
 */
using System.Security.Cryptography;
using System.Text;

namespace Assets.Scripts.Platform;

/// <summary>Texts that may lie on disk but that only this user's programs can read: encrypted with a key file of the user's own.</summary>
internal static class SecretText
{
    private const string Mark = "aes:";
    private const int KeySize = 32;

    private static string KeyPath => Path.Combine(AppPaths.Persistent, "user.key");

    public static string Protect(string text)
    {
        // Drawn afresh for each text, since GCM breaks down when a nonce is used twice with one
        // key. Equal texts therefore give different results.
        byte[] nonce = RandomNumberGenerator.GetBytes(AesGcm.NonceByteSizes.MaxSize);
        byte[] tag = new byte[AesGcm.TagByteSizes.MaxSize];
        byte[] plain = Encoding.UTF8.GetBytes(text), cipher = new byte[plain.Length];
        using var aes = new AesGcm(ReadKey() ?? MakeKey(), tag.Length);
        aes.Encrypt(nonce, plain, cipher, tag);
        // With a nonce of 12 bytes and a tag of 16, "hello" makes 12 + 16 + 5 = 33 bytes, which
        // are 44 Base64 characters after the mark.
        return Mark + Convert.ToBase64String([.. nonce, .. tag, .. cipher]);
    }

    /// <summary>None for a text that another user or an older key has written.</summary>
    public static string? Read(string secret)
    {
        if (!secret.StartsWith(Mark, StringComparison.Ordinal) || ReadKey() is not { } key)
            return null;
        try
        {
            ReadOnlySpan<byte> all = Convert.FromBase64String(secret[Mark.Length..]);
            int nonceSize = AesGcm.NonceByteSizes.MaxSize, tagSize = AesGcm.TagByteSizes.MaxSize;
            // Fewer than 28 bytes make this length negative, and the OverflowException is caught
            // below like a wrong tag or bad Base64.
            byte[] plain = new byte[all.Length - nonceSize - tagSize];
            using var aes = new AesGcm(key, tagSize);
            aes.Decrypt(all[..nonceSize], all[(nonceSize + tagSize)..], all.Slice(nonceSize, tagSize), plain);
            return Encoding.UTF8.GetString(plain);
        }
        catch (Exception error) when (error is CryptographicException or FormatException or OverflowException)
        {
            Log.Warning("A stored secret can't be read any more");
            return null;
        }
    }

    /// <summary>
    /// A key file of the wrong length counts as missing: Read then gives null, and Protect writes a
    /// new key, after which texts under an older key can't be read.
    /// </summary>
    private static byte[]? ReadKey() => File.Exists(KeyPath) && File.ReadAllBytes(KeyPath) is { Length: KeySize } key ? key : null;

    private static byte[] MakeKey()
    {
        byte[] key = RandomNumberGenerator.GetBytes(KeySize);
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        // Setting this property throws on Windows, hence the check.
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using var file = new FileStream(KeyPath, options);
        file.Write(key);
        return key;
    }
}
