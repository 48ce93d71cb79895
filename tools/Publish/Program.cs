using System.Security.Cryptography;
using Client.Common;
using Ombrel.Publish;

bool areLibraries = args is ["--libraries", ..];
if ((areLibraries ? args[1..] : args) is not [var source, var output, var version, var keyFile] ||
    !Version.TryParse(version, out Version? number) || number is not { Build: >= 0, Revision: < 0 })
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
try
{
    if (!Directory.Exists(source))
        throw new DirectoryNotFoundException($"There is no folder {source}");
    if (!areLibraries)
        CheckGame();
    else if (Directory.GetDirectories(source).Length == 0)
        throw new InvalidDataException($"{source} has no folder for a kind of machine, as linux-x64");
    foreach (string own in (string[])[keyFile, output])
    {
        string way = Path.GetRelativePath(source, Path.Combine(".", own));
        if (!way.StartsWith("..", StringComparison.Ordinal) && !Path.IsPathRooted(way))
            throw new InvalidDataException($"{own} lies in {source}, and players get all of that");
    }
    using ECDsa key = KeyFile.Open(keyFile, offered);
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
}
catch (Exception fault) when (fault is InvalidDataException or IOException or UnauthorizedAccessException)
{
    Console.Error.WriteLine(fault.Message);
    return 1;
}

// Players would get nothing from it, or nothing to play.
void CheckGame()
{
    if (!File.Exists(Path.Combine(source, "Lua", "Main.bytes")))
        throw new InvalidDataException($"{source} is not the folder of a game: it has no Lua/Main.bytes");
    string? last = File.Exists(offered) ? XmlToolKits.ParseDataAttributes(File.ReadAllText(offered)).GetValueOrDefault("version") : null;
    if (Version.TryParse(last, out Version? known) && number <= known)
        throw new InvalidDataException($"Players who have {last} don't take {version}: give it a higher number");
}
