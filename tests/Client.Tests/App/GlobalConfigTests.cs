using System.Security.Cryptography;
using System.Text;
using Common.Bootstrap;

namespace Ombrel.Client.Tests.App;

public sealed class GlobalConfigTests : IDisposable
{
    private static readonly string Packaged = Path.Combine(AppPaths.Content, GlobalConfig.GlobalConfigFileName);
    private static readonly string Channel = Path.Combine(AppPaths.Content, GlobalConfig.OverrideFileName);

    public GlobalConfigTests()
    {
        Environment.SetEnvironmentVariable("OMBREL_CONFIGKEY", "twenty letters of it");
        Environment.SetEnvironmentVariable("OMBREL_CONFIGVECTOR", "nineteen letters of");
        GlobalConfig.UnloadAll();
    }

    public void Dispose()
    {
        foreach (string name in (string[])["CONFIGKEY", "CONFIGVECTOR", "LANGUAGE", "ENABLEGM"])
            Environment.SetEnvironmentVariable("OMBREL_" + name, null);
        File.Delete(Packaged);
        File.Delete(Channel);
        GlobalConfig.UnloadAll();
    }

    [Fact]
    public void ChannelGoesOverThePackageAndSettingsOverBoth()
    {
        const string Json = """
            { "remoteCatalogUrl": "https://here/", "server": 2, "channel": 3, "language": "JPN", "serverName": "north", "minigameType": 1,
              "customData": [ { "key": "cdn2", "className": "", "jsonData": "a" } ] }
            """;
        using (Aes algorithm = GlobalConfig.GetAlgorithm())
            File.WriteAllBytes(Packaged, algorithm.EncryptCbc(Encoding.UTF8.GetBytes(Json), algorithm.IV));
        File.WriteAllText(Channel, "channel = 4\r\n\r\nlanguage=KOR\nremoteCatalogDirSuffix=x=y\ncdn2=b\ngetServerUrl=https://list/\nserverId=7\nminigameType=no such\nserver=1\nenableGM=true\nno pair\nchannel=5");
        Environment.SetEnvironmentVariable("OMBREL_LANGUAGE", "EN");
        GlobalConfig config = GlobalConfig.Production;
        Assert.Equal(("https://here/Desktop_x", 4, "EN", "b"), (GlobalConfig.RemoteCatalogUrl, config.channel, config.language, config.GetCustomData("cdn2")));
        Assert.Equal(("north", "https://list/", "", "7"), (config.serverName, config.getServerUrl, config.serverId, config.GetCustomData("serverId")));
        Assert.Equal((false, true), (config.isMiniGame, config.NeedDownloadBundles));
        Assert.True(config.IsRealUser()); // the channel's own "server" is a free item
        Assert.Equal(("1", false), (config.GetCustomData("server"), config.enableGM));

        GlobalConfig.UnloadAll();
        Environment.SetEnvironmentVariable("OMBREL_ENABLEGM", "true");
        Assert.True(GlobalConfig.Production.enableGM);

        GlobalConfig.UnloadAll();
        Environment.SetEnvironmentVariable("OMBREL_CONFIGKEY", "another");
        Assert.ThrowsAny<Exception>(() => GlobalConfig.Production);
    }

    [Fact]
    public void NothingIsNeededToPlayAlone()
    {
        Assert.Equal("", GlobalConfig.RemoteCatalogUrl);
        Assert.False(GlobalConfig.Production.IsRealUser());
    }
}
