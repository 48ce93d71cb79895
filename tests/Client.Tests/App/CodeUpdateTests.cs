using System.IO.Compression;
using System.Security.Cryptography;

namespace Ombrel.Client.Tests.App;

/// <summary>Changed modules reach the program as their list says, or not at all.</summary>
public sealed class CodeUpdateTests : ICodeModules
{
    private const string List = """
        { "dllItems": [
            { "assetName": "Maps.dll", "assemblyName": "Maps", "loadType": 1 }, { "assetName": "Maps.diff", "assemblyName": "Maps", "loadType": 2 },
            { "assetName": "Base.dll", "assemblyName": "Base", "loadType": 0 }, { "assetName": "Entry.dll", "assemblyName": "Entry", "loadType": 3 },
            { "assetName": "Views.dll", "assemblyName": "Views", "loadType": 1 } ] }
        """;

    private readonly List<string> _loaded = [];

    int ICodeModules.LoadOriginal(string module)
    {
        _loaded.Add(module);
        return 7; // a failure doesn't hold up the others
    }

    int ICodeModules.LoadUpdated(string module, byte[] code, byte[] difference)
    {
        _loaded.Add($"{module} {code[0]} {difference[0]}");
        return 0;
    }

    [Fact]
    public void ModulesAreLoadedInTheOrderOfTheList()
    {
        Load(("dllManifest.txt", List), ("Maps.diff.bytes", "2"), ("Maps.dll.bytes", "1"), ("Views.dll.bytes", "3"));
        Assert.Equal(["Maps 49 50", "Base"], _loaded); // Views has no difference data
    }

    [Fact]
    public void NothingRunsFromAnUnknownOrBrokenBundle()
    {
        Assert.Throws<InvalidDataException>(() => Load(("Maps.dll.bytes", "1")));
        Assert.Throws<InvalidDataException>(() => Load(("dllManifest.txt", "no list"), ("Maps.dll.bytes", "1")));
        Assert.Throws<InvalidDataException>(() => Load(("dllManifest.txt", List), ("Other.dll.bytes", "1")));
        Assert.Throws<ArgumentException>(() => Load(("dllManifest.txt", List.Replace("Views.dll", "Maps.dll"))));
        byte[] bundle = Zip(("dllManifest.txt", List), ("Maps.dll.bytes", "1"), ("Maps.diff.bytes", "2"));
        Assert.Throws<InvalidDataException>(() => new HotUpdateLoader(this).LoadUpdatedAssemblies(bundle, new("code", new string('0', 32), 1, 0)));
        Assert.Empty(_loaded);
    }

    private void Load(params (string Name, string Text)[] files)
    {
        byte[] bundle = Zip(files);
        new HotUpdateLoader(this).LoadUpdatedAssemblies(bundle, new("code", Convert.ToHexString(MD5.HashData(bundle)), 1, 0));
    }

    private static byte[] Zip(params (string Name, string Text)[] files)
    {
        var file = new MemoryStream();
        using (var archive = new ZipArchive(file, ZipArchiveMode.Create))
        {
            foreach ((string name, string text) in files)
            {
                using var writer = new StreamWriter(archive.CreateEntry("assets/res/code/" + name.ToLowerInvariant()).Open());
                writer.Write(text);
            }
        }
        return file.ToArray();
    }
}
