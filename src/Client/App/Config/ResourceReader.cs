using System.Security.Cryptography;

namespace Common.Bootstrap;

/// <summary>Small text files that came with the program and are read before any assets.</summary>
public static class ResourceReader
{
    /// <summary>None when there is no such file. One that can't be read or decrypted raises an error.</summary>
    public static string? Read(string name, SymmetricAlgorithm? encryption = null)
    {
        string path = Path.Combine(AppPaths.Content, name);
        if (!File.Exists(path))
            return null;
        using Stream file = File.OpenRead(path);
        using Stream content = encryption == null ? file : new CryptoStream(file, encryption.CreateDecryptor(), CryptoStreamMode.Read);
        using var reader = new StreamReader(content);
        return reader.ReadToEnd();
    }
}
