using System.Globalization;

namespace Common.Bootstrap;

/// <summary>What distinguishes one installation from another. None of it is needed to play on one's own.</summary>
public sealed class GlobalConfig
{
    private static GlobalConfig? _production;

    public enum ServerMode
    {
        None = 0,
        Debug = 1,
        Release = 2,
    }

    public static GlobalConfig Production => _production ??= FromSettings();

    /// <summary>Base address of the content server; empty without one.</summary>
    public string remoteCatalogUrl { get; init; } = "";

    /// <summary>Another content server, as the game server wished; it stays for later starts.</summary>
    public static string RemoteCatalogUrlOverride
    {
        get => Preferences.GetString(nameof(RemoteCatalogUrlOverride));
        set => Preferences.SetString(nameof(RemoteCatalogUrlOverride), value);
    }

    public ServerMode server { get; init; }

    public int channel { get; init; }

    public bool enableGM { get; init; }

    public bool microClient { get; init; }

    public string language { get; init; } = "";

    public List<CustomData> customData { get; init; } = [];

    /// <summary>Developer tools are shut for players of the released game.</summary>
    public bool IsRealUser() => !enableGM && server == ServerMode.Release;

    public string? GetCustomData(string key) => customData.Find(item => item.key == key)?.jsonData;

    /// <summary>The next read takes the settings again.</summary>
    public static void UnloadAll() => _production = null;

    private static GlobalConfig FromSettings()
    {
        var config = new GlobalConfig
        {
            remoteCatalogUrl = RemoteCatalogUrlOverride is { Length: > 0 } other ? other : Settings.Get("remoteCatalogUrl", ""),
            server = Enum.TryParse(Settings.Get("server"), ignoreCase: true, out ServerMode mode) ? mode : ServerMode.None,
            channel = int.TryParse(Settings.Get("channel"), NumberStyles.Integer, CultureInfo.InvariantCulture, out int channel) ? channel : 0,
            enableGM = Settings.Get("enableGM") == "true",
            microClient = Settings.Get("microClient") == "true",
            language = Settings.Get("language", ""),
        };
        foreach (string key in (string[])["appendMD5", "loginType", "cdn2"])
        {
            if (Settings.Get(key) is { } value)
                config.customData.Add(new(key, value));
        }
        return config;
    }

    /// <summary>A free setting by name.</summary>
    public sealed record CustomData(string key, string jsonData);
}
