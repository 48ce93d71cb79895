using Common.Bootstrap;

namespace Ombrel.Client.Tests.App;

public class VersionTests
{
    [Theory]
    [InlineData("1.2.9", "1.2.10", -1)]
    [InlineData("1.10.0", "1.9.9", 1)]
    [InlineData("1.2.3.4", "1.2.3", 0)]
    [InlineData("1.2.3", "1.2", 0)]
    [InlineData("1.2", "1.2.3", 0)]
    [InlineData("1.2.3", null, 0)]
    public void VersionsAreComparedByNumber(string own, string? other, int expected) =>
        Assert.Equal(expected, Read($"version=\"{own}\"").CompareVersion(other));

    [Theory]
    [InlineData("1020003", "1020003", true)]
    [InlineData("1020004", "1020003", false)]
    [InlineData("999999", "1000000", true)]
    [InlineData("10000000", "9990000", false)]
    [InlineData("", "1", true)]
    public void ContentNeedsItsProgram(string needed, string build, bool expected) =>
        Assert.Equal(expected, Read($"compatibleVersion=\"{needed}\"").IsCompatible(build));

    [Fact]
    public void VersionFileReadsBackAsItWasSaved()
    {
        VersionData version = Read("version=\"1.2.3\" compatibleVersion=\"1020000\" size=\"77\" type=\"2\" cdn1=\"http://other/\" url=\"a;; ;b\" notice=\"\"");
        version.Parse(new GlobalConfig { remoteCatalogUrl = "http://here", customData = { new("cdn2", " ") } });
        Assert.Equal(("http://here/Desktop/", "http://here/Desktop/", "a", ""), (version.CDN1, version.CDN2, version.Url, version.Notice));
        string path = Path.Combine(Directory.CreateTempSubdirectory("version").FullName, "new", "version.xml");
        version.Save(path);
        var copy = new VersionData();
        Assert.True(copy.ParseWithFilePath(path));
        Assert.Equal(("1.2.3", "1020000", 77ul, VersionData.DownLoadTypeEnum.OpenUrl), (copy.Version, copy.CompatibleVersion, copy.PackageSize, copy.DownLoadType));
        BuildConfig.ChannelIndex = 1;
        Assert.Equal("b", copy.Url);
        BuildConfig.ChannelIndex = 7;
        Assert.Equal("a", copy.Url);
        BuildConfig.ChannelIndex = 0;
        Directory.Delete(Path.GetDirectoryName(Path.GetDirectoryName(path))!, recursive: true);
    }

    [Fact]
    public void ManifestKnowsWhatChanged()
    {
        Manifest old = Manifest("assets/a.x 0f1e 1024 0\r\nmy file.x aa 10 2\r\na b c\r\na b c x 1\r\n");
        Assert.Equal(["assets/a.x", "my file.x"], old.Assets.Keys);
        Assert.Equal((10ul, 2), (old.Assets["my file.x"].size, old.Assets["my file.x"].priority));

        Manifest fresh = Manifest("assets/a.x 0F1E 1024 0\nmy file.x aa 10 2\nlib/arm64-v8a.so 1 1 0");
        Assert.Equal(["assets/a.x"], old.GetDiff(fresh).Select(asset => asset.name));
        Assert.Equal(3, new Manifest().GetDiff(fresh).Count);
        Assert.Throws<FormatException>(() => Manifest("a m z 0").Assets);
        Assert.Throws<ArgumentException>(() => Manifest("a m 1 0\na m 1 0").Assets);
    }

    private static VersionData Read(string attributes)
    {
        var version = new VersionData();
        version.ParseWithXml($"<root>\r\n  <data {attributes} />\r\n</root>");
        return version;
    }

    private static Manifest Manifest(string text)
    {
        var manifest = new Manifest();
        manifest.ParseWithString(text);
        return manifest;
    }
}
