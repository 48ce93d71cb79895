using System.Security.Cryptography;
using Assets.Scripts.Downloader;

namespace Ombrel.Publish;

/// <summary>The private key of who makes the content. Players take only what is signed with it.</summary>
public static class KeyFile
{
    /// <summary>Makes the key when there is none.</summary>
    /// <param name="signed">What players have got so far, if anything: signed with another key, nothing more would reach them.</param>
    public static ECDsa Open(string path, string signed)
    {
        var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        bool isNew = !File.Exists(path);
        if (!isNew)
            Read(key, path);
        if (File.Exists(signed) && !key.VerifyData(
            File.ReadAllBytes(signed), File.ReadAllBytes(signed + Publisher.Signature), HashAlgorithmName.SHA256, DSASignatureFormat.Rfc3279DerSequence))
        {
            string problem = isNew ? $"There is no key {path}, and a new one would not be that" : $"The key {path} is not that";
            throw new InvalidDataException(
                $"{problem} with which {signed} is signed. Players who know that one would get nothing more. To give them another, or if publishing broke off last time, delete {signed}");
        }
        if (isNew)
            Write(key, path);
        return key;
    }

    private static void Read(ECDsa key, string path)
    {
        try
        {
            key.ImportFromPem(File.ReadAllText(path));
            key.ExportParameters(includePrivateParameters: true); // fails when it is the public one
        }
        catch (Exception error) when (error is ArgumentException or CryptographicException)
        {
            throw new InvalidDataException($"{path} is no private key", error);
        }
    }

    private static void Write(ECDsa key, string path)
    {
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using var writer = new StreamWriter(path, options);
        writer.Write(key.ExportPkcs8PrivateKeyPem());
    }
}
