using System.Security.Cryptography;
using System.Xml.Linq;
using Assets.Scripts.Downloader;
using Client.Common;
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
string folder = Path.Combine(output, "Desktop"), offered = Path.Combine(folder, VersionData.FileName);
// Players would be left with nothing to play, or never get it.
string? fault = !File.Exists(keyFile) && File.Exists(offered + Publisher.Signature)
    ? $"There is no key {keyFile}. A new one would lock out all players who know the one that OUTPUT was signed with."
    : areLibraries ? null
    : !File.Exists(Path.Combine(source, "Lua", "Main.bytes")) ? $"{source} is no game: it has no Lua/Main.bytes"
    : File.Exists(offered) && Version.Parse(XDocument.Load(offered).Root!.Element("data")!.Attribute("version")!.Value) is var last && last >= parsed
        ? $"Players who have {last} don't take {version}: give it a higher number"
    : null;
if (fault != null)
{
    Console.Error.WriteLine(fault);
    return 1;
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
