using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Serialization;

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

    private static readonly string[] Changeable =
    [
        nameof(remoteCatalogUrl), nameof(remoteCatalogDirSuffix), nameof(channel), nameof(getServerUrl), nameof(getRemoteCatalogUrl),
        nameof(peltoAppId), nameof(remoteCatalogName), nameof(microClient), nameof(language), nameof(minigameType),
        nameof(multiLanguage), nameof(disableAnalytics), nameof(dynamicFont),
    ];

    private static GlobalConfig? _production;

    public enum ServerMode
    {
        None = 0,
        Debug = 1,
        Release = 2,
    }

    public enum MinigameType
    {
        None = 0,
        Wechat = 1,
        ByteDance = 2,
        WebGL = 3,
        AliPay = 4,
        KuaiShou = 5,
        HuaWei = 6,
    }

    /// <summary>Raises an error when the package's file is there but can't be read.</summary>
    public static GlobalConfig Production => _production ??= Load();

    /// <summary>Folder of the content server for this kind of machine; empty without a server.</summary>
    public static string RemoteCatalogUrl => Production.CatalogUrl;

    /// <summary>
    /// Another content server, as the game server wished; it stays for later starts. It counts only where a key tells whose files
    /// they are: others may speak for the game server.
    /// </summary>
    public static string RemoteCatalogUrlOverride
    {
        get => Preferences.GetString(nameof(RemoteCatalogUrlOverride));
        set
        {
            if (!Publisher.HasKey)
                Log.Warning("Without the setting updateKey new content doesn't come from " + value);
            Preferences.SetString(nameof(RemoteCatalogUrlOverride), value);
        }
    }

    // Named as the file has them. Most are read by scripts only.
    public bool allowReplaceByStreamingAssets { get; set; }
    public List<ServerItem> servers { get; set; } = [];
    public string chargeQueryUrl { get; set; } = "";
    public string serverId { get; set; } = "";
    public string serverName { get; set; } = "";

    /// <summary>Base address of the content server; empty without one.</summary>
    public string remoteCatalogUrl { get; set; } = "";

    public string remoteCatalogDirSuffix { get; set; } = "";
    public ServerMode server { get; set; }
    public int channel { get; set; }
    public List<string> preDownloadResLabels { get; set; } = [];
    public bool bindChannelAccount { get; set; }
    public bool enableGM { get; set; }
    public CrashReporterSettings crashReporterSettings { get; set; } = new("", false);
    public string getServerUrl { get; set; } = "";
    public string getRemoteCatalogUrl { get; set; } = "";
    public string peltoAppId { get; set; } = "";

    /// <summary>Folder of the content server with patches of native libraries; empty without any.</summary>
    public string remoteCatalogName { get; set; } = "";

    public MinigameType minigameType { get; set; }
    public bool disableAnalytics { get; set; }
    public bool dynamicFont { get; set; }
    public List<CustomData> customData { get; set; } = [];
    public bool bypassAd { get; set; }
    public bool microClient { get; set; }
    public bool useLocalCatalog { get; set; }
    public string language { get; set; } = "";
    public bool multiLanguage { get; set; }

    [JsonIgnore]
    public bool isMiniGame => minigameType != MinigameType.None;

    [JsonIgnore]
    public bool isWebGL => false;

    [JsonIgnore]
    public bool NeedDownloadBundles => !useLocalCatalog && !isMiniGame && !microClient;

    internal string CatalogUrl =>
        AppendRemoteCatalogUrl(Publisher.HasKey && RemoteCatalogUrlOverride is { Length: > 0 } other ? other : remoteCatalogUrl, this);

    public static string AppendRemoteCatalogUrl(string url, GlobalConfig config)
    {
        if (url.Length == 0)
            return "";
        string suffix = string.IsNullOrWhiteSpace(config.remoteCatalogDirSuffix) ? "" : "_" + config.remoteCatalogDirSuffix;
        return (url.EndsWith('/') ? url : url + "/") + PlatformName + suffix;
    }

    /// <summary>The next read takes everything anew.</summary>
    public static void UnloadAll() => _production = null;

    public static void Reload() => _production = Load();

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

    /// <summary>Names that a channel may not change become free ones.</summary>
    public void OverrideFromDict(IReadOnlyDictionary<string, string> properties)
    {
        foreach ((string key, string value) in properties)
        {
            if (Array.IndexOf(Changeable, key) < 0)
                SetCustomData(key, value);
            else
                Set(key, value);
        }
    }

    public override string ToString() => Json.Write(this);

    private void Set(string key, string value)
    {
        if (typeof(GlobalConfig).GetProperty(key) is { } field)
            field.SetValue(this, Read(value, field.PropertyType));
        else
            SetCustomData(key, value);
    }

    /// <summary>What can't be read is what it would be without a value.</summary>
    private static object? Read(string text, Type type)
    {
        if (type == typeof(string))
            return text;
        if (type == typeof(bool))
            return text.Equals("true", StringComparison.OrdinalIgnoreCase);
        if (type.IsEnum)
            return Enum.TryParse(type, text, ignoreCase: true, out object? choice) ? choice : Enum.ToObject(type, 0);
        return int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out int number) ? number : 0;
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
        using (Aes algorithm = GetAlgorithm())
        {
            if (ResourceReader.Read(GlobalConfigFileName, algorithm) is { } text)
                config = Json.Read<GlobalConfig>(text, GlobalConfigFileName) ?? throw new InvalidDataException("加载GlobalConfig失败");
        }
        if (ResourceReader.Read(OverrideFileName) is { } properties)
            config.OverrideFromDict(ReadChannelProperties(properties));
        // Whether developers' tools are open isn't for a channel to say, but for the settings.
        foreach (string name in (IEnumerable<string>)[.. Changeable, nameof(server), nameof(enableGM), "appendMD5", "loginType", "cdn2"])
        {
            if (Settings.Get(name) is { } value)
                config.Set(name, value);
        }
        return config;
    }

    private static byte[] Padded(string text, int length)
    {
        byte[] padded = new byte[length];
        byte[] bytes = Encoding.UTF8.GetBytes(text);
        bytes.AsSpan(0, Math.Min(bytes.Length, length)).CopyTo(padded);
        return padded;
    }

    public sealed record ServerItem(string name, string url, ServerMode serverMode, List<int> platforms);

    public sealed record CrashReporterSettings(string appId, bool debugMode);

    /// <summary>A free setting by name.</summary>
    public sealed record CustomData(string key, string jsonData);
}
