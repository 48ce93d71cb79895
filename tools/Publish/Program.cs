using System.Security.Cryptography;
using Ombrel.Publish;

if (args is not [var content, var output, var version, var keyFile] || !Directory.Exists(content) || !Version.TryParse(version, out var parsed) || parsed is not { Build: >= 0, Revision: < 0 })
{
    Console.Error.WriteLine("""
        Publish CONTENT OUTPUT VERSION KEY
          CONTENT   folder with the game's files, as content/ is
          OUTPUT    folder that a web server offers
          VERSION   three numbers, above those of earlier versions: 1.0.1
          KEY       the private key, a PEM file; it is made when it isn't there. Keep it to yourself.
        """);
    return 2;
}
using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
if (File.Exists(keyFile))
{
    key.ImportFromPem(File.ReadAllText(keyFile));
}
else
{
    var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
    if (!OperatingSystem.IsWindows())
        options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
    using var writer = new StreamWriter(keyFile, options);
    writer.Write(key.ExportPkcs8PrivateKeyPem());
}
ContentPacker.Pack(Path.GetFullPath(content), Path.Combine(output, "Desktop"), version, key);
Console.WriteLine("updateKey: " + Convert.ToBase64String(key.ExportSubjectPublicKeyInfo()));
return 0;
