using System.Globalization;

namespace Client.Common;

/// <summary>How this build finds and names its files, and what the start-up took over from the <see cref="GlobalConfig"/>.</summary>
public static class BuildConfig
{
    /// <summary>Name of the scripts' bundle, without the extension.</summary>
    public const string Lua = "assets/abc/abc.lib";

    public const string CodeAssetPath = "Assets/Res/Code";
    public const string Dll = "Assembly-Host.dll";
    public const string NativePatchFolder = "native";
    public const string AssetBundleExtName = ".ab";
    public const string MD5Separator = "_";

    /// <summary>Name of the bundle that tells which bundles need which.</summary>
    private const string BundleList = "StreamingAssets";

    private static bool _appendMD5;

    /// <summary>Below it stands everything that the program writes.</summary>
    public static string WritableRoot => AppPaths.Persistent;

    public static string WritablePath => WritableRoot + "/Download/";

    /// <summary>Assets come from the bundles of an update instead of the program's plain files.</summary>
    public static bool AssetBundleMode => AssetsFactory.Manifest != null;

    public static int ChannelIndex { get; set; }

    public static string DefaultLanguage { get; set; } = "CHS";

    public static int LoginType { get; set; }

    /// <summary>Missing bundles are fetched while the game runs.</summary>
    public static bool MicroClientMode { get; private set; }

    /// <summary>Bundle files carry their checksum in their names.</summary>
    public static bool AppendMD5 => _appendMD5;

    /// <summary>Three numbers.</summary>
    public static string ProgramVersion => ProgramNumber.ToString(3);

    public static string BuildVersion => GetVersionCode(ProgramNumber).ToString(CultureInfo.InvariantCulture);

    private static Version ProgramNumber => typeof(BuildConfig).Assembly.GetName().Version!;

    public static int GetVersionCode(Version version) => version.Major * 1_000_000 + version.Minor * 10_000 + version.Build;

    public static string AppendSuffix(string fileName, string md5) =>
        _appendMD5 && (fileName.EndsWith(AssetBundleExtName, StringComparison.Ordinal) || fileName.EndsWith(BundleList, StringComparison.Ordinal))
            ? fileName + MD5Separator + md5 + AssetBundleExtName
            : fileName;

    public static void ParseBuildConfig(GlobalConfig config)
    {
        ChannelIndex = config.channel;
        MicroClientMode = config.microClient;
        if (config.language.Length > 0)
            DefaultLanguage = config.language;
        foreach (GlobalConfig.CustomData item in config.customData)
        {
            if (item.key == "appendMD5")
                _appendMD5 = item.jsonData == "true";
            else if (item.key == "loginType" && int.TryParse(item.jsonData, NumberStyles.Integer, CultureInfo.InvariantCulture, out int type))
                LoginType = type;
            else if (item.key == "loginType")
                Log.Error("The setting loginType is no number: " + item.jsonData);
        }
    }

    public static void WriteToLocal()
    {
        Preferences.SetInt("loginType", LoginType);
        Preferences.SetInt("channelIndex", ChannelIndex);
        Log.Info($" ===================  ChannelIndex: {ChannelIndex} LoginType: {LoginType}");
    }
}
