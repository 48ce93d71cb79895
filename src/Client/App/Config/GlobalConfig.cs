using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Common.Bootstrap;

/// <summary>
/// What distinguishes one installation from another. None of it is needed to play on one's own. It comes from the encrypted
/// file of the package, if there is one; over it go the channel's properties, and over them the settings.
/// </summary>
public sealed class GlobalConfig
{
    public const string GlobalConfigFileName = "globalConfig.txt";
    public const string OverrideFileName = "channel.txt";

    private const int KeySize = 32, VectorSize = 16;

    /// <summary>All desktops share their content.</summary>
    private const string PlatformName = "Desktop";

    private static GlobalConfig? _production;

    public enum ServerMode
    {
        None = 0,
        Debug = 1,
        Release = 2,
    }

    /// <summary>Raises an error when the package's file is there but can't be read.</summary>
    public static GlobalConfig Production => _production ??= Load();

    /// <summary>Folder of the content server for this kind of machine; empty without a server.</summary>
    public static string RemoteCatalogUrl => Production.CatalogUrl;

    /// <summary>Another content server, as the game server wished; it stays for later starts.</summary>
    public static string RemoteCatalogUrlOverride
    {
        get => Preferences.GetString(nameof(RemoteCatalogUrlOverride));
        set => Preferences.SetString(nameof(RemoteCatalogUrlOverride), value);
    }

    /// <summary>Base address of the content server; empty without one.</summary>
    public string remoteCatalogUrl { get; set; } = "";

    public string remoteCatalogDirSuffix { get; set; } = "";

    /// <summary>Folder of the content server with patches of native libraries; empty without any.</summary>
    public string remoteCatalogName { get; set; } = "";

    public ServerMode server { get; set; }

    public int channel { get; set; }

    public bool enableGM { get; set; }

    public List<CustomData> customData { get; set; } = [];

    public bool microClient { get; set; }

    public string language { get; set; } = "";

    internal string CatalogUrl =>
        AppendRemoteCatalogUrl(RemoteCatalogUrlOverride is { Length: > 0 } other ? other : remoteCatalogUrl, this);

    public static string AppendRemoteCatalogUrl(string url, GlobalConfig config)
    {
        if (url.Length == 0)
            return "";
        string suffix = string.IsNullOrWhiteSpace(config.remoteCatalogDirSuffix) ? "" : "_" + config.remoteCatalogDirSuffix;
        return (url.EndsWith('/') ? url : url + "/") + PlatformName + suffix;
    }

    /// <summary>The next read takes everything anew.</summary>
    public static void UnloadAll() => _production = null;

    /// <summary>Developer tools are shut for players of the released game.</summary>
    public bool IsRealUser() => !enableGM && server == ServerMode.Release;

    public string? GetCustomData(string key) => customData.Find(item => item.key == key)?.jsonData;

    public void SetCustomData(string key, string value)
    {
        int place = customData.FindIndex(item => item.key == key);
        if (place < 0)
            customData.Add(new(key, value));
        else
            customData[place] = new(key, value);
    }

    /// <summary>Names that aren't fields become free ones.</summary>
    public void OverrideFromDict(IReadOnlyDictionary<string, string> properties)
    {
        foreach (var (key, value) in properties)
        {
            switch (key)
            {
                case nameof(remoteCatalogUrl):
                    remoteCatalogUrl = value;
                    break;
                case nameof(remoteCatalogDirSuffix):
                    remoteCatalogDirSuffix = value;
                    break;
                case nameof(remoteCatalogName):
                    remoteCatalogName = value;
                    break;
                case nameof(server):
                    server = Enum.TryParse(value, ignoreCase: true, out ServerMode mode) ? mode : ServerMode.None;
                    break;
                case nameof(channel):
                    channel = int.TryParse(value, NumberStyles.Integer, CultureInfo.InvariantCulture, out int index) ? index : 0;
                    break;
                case nameof(enableGM):
                    enableGM = IsTrue(value);
                    break;
                case nameof(microClient):
                    microClient = IsTrue(value);
                    break;
                case nameof(language):
                    language = value;
                    break;
                default:
                    SetCustomData(key, value);
                    break;
            }
        }
    }

    /// <summary>A line each with name and value; a line without '=' ends the reading.</summary>
    public static Dictionary<string, string> ReadChannelProperties(string text)
    {
        var properties = new Dictionary<string, string>();
        foreach (string line in text.ReplaceLineEndings("\n").Split('\n', StringSplitOptions.RemoveEmptyEntries))
        {
            string[] pieces = line.Split('=');
            if (pieces.Length < 2)
            {
                Log.Error("failed to read channel: a line without =");
                break;
            }
            properties[pieces[0].Trim()] = pieces[1].Trim();
        }
        return properties;
    }

    /// <summary>The two key texts are settings of the build that made the file.</summary>
    internal static Aes GetAlgorithm()
    {
        var algorithm = Aes.Create(); // CBC with PKCS7 padding
        algorithm.Key = Padded(Settings.Get("configKey", ""), KeySize);
        algorithm.IV = Padded(Settings.Get("configVector", ""), VectorSize);
        return algorithm;
    }

    private static GlobalConfig Load()
    {
        var config = new GlobalConfig();
        using (var algorithm = GetAlgorithm())
        {
            if (ResourceReader.Read(GlobalConfigFileName, algorithm) is { } text)
                config = Json.Read<GlobalConfig>(text, GlobalConfigFileName) ?? throw new InvalidDataException("加载GlobalConfig失败");
        }
        if (ResourceReader.Read(OverrideFileName) is { } properties)
            config.OverrideFromDict(ReadChannelProperties(properties));
        config.OverrideFromDict(FromSettings());
        return config;
    }

    private static Dictionary<string, string> FromSettings()
    {
        var found = new Dictionary<string, string>();
        string[] names =
        [
            nameof(remoteCatalogUrl), nameof(remoteCatalogDirSuffix), nameof(remoteCatalogName), nameof(server), nameof(channel),
            nameof(enableGM), nameof(microClient), nameof(language), "appendMD5", "loginType", "cdn2",
        ];
        foreach (string name in names)
        {
            if (Settings.Get(name) is { } value)
                found[name] = value;
        }
        return found;
    }

    private static byte[] Padded(string text, int length)
    {
        byte[] padded = new byte[length];
        byte[] bytes = Encoding.UTF8.GetBytes(text);
        bytes.AsSpan(0, Math.Min(bytes.Length, length)).CopyTo(padded);
        return padded;
    }

    private static bool IsTrue(string value) => value.Equals("true", StringComparison.OrdinalIgnoreCase);

    /// <summary>A free setting by name.</summary>
    public sealed record CustomData(string key, string jsonData);
}
