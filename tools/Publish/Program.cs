using System.Security.Cryptography;
using Ombrel.Publish;

bool areLibraries = args is ["--libraries", ..];
if ((areLibraries ? args[1..] : args) is not [var source, var output, var version, var keyFile] || !Directory.Exists(source) ||
    !Version.TryParse(version, out Version? parsed) || parsed is not { Build: >= 0, Revision: < 0 })
{
    Console.Error.WriteLine("""
        Publish CONTENT OUTPUT VERSION KEY
          CONTENT   folder with the game's files, as content/ is
          OUTPUT    folder that a web server offers. Players whose program is too old are offered a newer one if it lies there
                    as Desktop/Ombrel-linux-x64.zip, or with another system and processor in its name.
          VERSION   three numbers, above those of earlier versions: 1.0.1
          KEY       the private key, a PEM file; it is made when it isn't there. Keep it to yourself.

        Publish --libraries LIBRARIES OUTPUT VERSION KEY
          LIBRARIES folder with a folder for each kind of machine, with newer native libraries: linux-x64/libraylib.so
          VERSION   that of the program for which they are, or above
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
string folder = Path.Combine(output, "Desktop");
if (areLibraries)
{
    LibraryPacker.Pack(source, folder, version, key);
    Console.WriteLine("remoteCatalogName: " + LibraryPacker.CatalogName);
}
else
{
    ContentPacker.Pack(Path.GetFullPath(source), folder, version, key);
}
Console.WriteLine("updateKey: " + Convert.ToBase64String(key.ExportSubjectPublicKeyInfo()));
return 0;
