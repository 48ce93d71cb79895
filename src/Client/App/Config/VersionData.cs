using System.Globalization;
using System.Text;

namespace Client.Common;

/// <summary>A version of the game's content: its number, the program it needs, and where a new program comes from.</summary>
public sealed class VersionData
{
    private const char Delimiter = ';';

    /// <summary>"%contents%" stands for the attributes.</summary>
    private const string Template = "<?xml version=\"1.0\" encoding=\"utf-8\"?>\r\n<root>\r\n  <data %contents% />\r\n</root>";

    /// <summary>Name of the file that came with the program, without its extension.</summary>
    public const string VersionConfigShortPath = "version";

    public const string FileName = VersionConfigShortPath + ".xml";

    private string? _version, _compatibleVersion;
    private string[]? _url, _notice, _package;

    /// <summary>How a new program is obtained.</summary>
    public enum DownLoadTypeEnum
    {
        /// <summary>By the player, from where this one came.</summary>
        None = 0,
        Download = 1,
        OpenUrl = 2,
        NativeDownload = 3,
    }

    /// <summary>The first content server is in use, not the second.</summary>
    public static bool CDN1Avalible { get; set; } = true;

    /// <summary>What the program runs with; none without an update check.</summary>
    public static VersionData? Current { get; set; }

    public static VersionData? Remote { get; set; }

    /// <summary>Revision of the design tables.</summary>
    public static int Revision => DesignDataLoader.Revision;

    public string? Version => _version;

    /// <summary>The oldest build of the program that can use the content.</summary>
    public string? CompatibleVersion
    {
        get => _compatibleVersion;
        set => _compatibleVersion = value;
    }

    public ulong PackageSize { get; private set; }

    public DownLoadTypeEnum DownLoadType { get; private set; }

    /// <summary>SHA-256 of the version's <see cref="Assets.Scripts.Downloader.Manifest"/>, in hexadecimal.</summary>
    public string ManifestHash { get; private set; } = "";

    /// <summary>SHA-256 of the new program for this kind of machine, in hexadecimal; empty when there is none.</summary>
    public string PackageHash
    {
        get
        {
            string mark = Device.Kind + ":";
            return Array.Find(_package ?? [], item => item.StartsWith(mark, StringComparison.Ordinal))?[mark.Length..] ?? "";
        }
    }

    public string CDN1 { get; private set; } = "";

    public string CDN2 { get; private set; } = "";

    public string CDN => CDN1Avalible ? CDN1 : CDN2;

    public string Url => OfChannel(_url);

    /// <summary>Stops players of this channel with a text, unless it is empty.</summary>
    public string Notice => OfChannel(_notice);

    public void ParseWithXml(string text)
    {
        Dictionary<string, string> attributes = XmlToolKits.ParseDataAttributes(text);
        _version = attributes.GetValueOrDefault("version");
        _compatibleVersion = attributes.GetValueOrDefault("compatibleVersion");
        ManifestHash = attributes.TryGetValue("manifest", out string? hash) && hash.All(char.IsAsciiHexDigit) ? hash : "";
        XmlToolKits.TryGetULong(attributes, "size", out ulong size);
        XmlToolKits.TryGetInt(attributes, "type", out int type);
        (PackageSize, DownLoadType) = (size, (DownLoadTypeEnum)type);
        XmlToolKits.TryGetStrings(attributes, "url", out _url, Delimiter);
        XmlToolKits.TryGetStrings(attributes, "notice", out _notice, Delimiter);
        XmlToolKits.TryGetStrings(attributes, "package", out _package, Delimiter);
        Parse(GlobalConfig.Production);
    }

    /// <summary>The content servers come from the settings, never from a version file.</summary>
    public void Parse(GlobalConfig config)
    {
        CDN1 = AsFolder(config.CatalogUrl);
        string? second = config.GetCustomData("cdn2");
        CDN2 = string.IsNullOrWhiteSpace(second) ? CDN1 : AsFolder(second);
    }

    public bool ParseWithFilePath(string path)
    {
        if (!File.Exists(path))
            return false;
        ParseWithXml(File.ReadAllText(path));
        return true;
    }

    public bool ParseFromResourceFolder() => ParseWithFilePath(Path.Combine(AppPaths.Content, FileName));

    public void Save(string path)
    {
        string contents = string.Create(CultureInfo.InvariantCulture,
            $"version=\"{_version}\" compatibleVersion=\"{_compatibleVersion}\" size=\"{PackageSize}\" type=\"{(int)DownLoadType}\" cdn1=\"{CDN1}\" cdn2=\"{CDN2}\" url=\"{string.Join(Delimiter, _url ?? [])}\"");
        if (Path.GetDirectoryName(path) is { Length: > 0 } folder && !Directory.Exists(folder))
        {
            Log.Error(path + "not exist");
            Directory.CreateDirectory(folder);
        }
        SafeFile.Write(path, Encoding.UTF8.GetBytes(Template.Replace("%contents%", contents)));
    }

    public int CompareVersion(VersionData other) => CompareVersion(other._version);

    /// <summary>1 when this one is newer, -1 when it is older; 0 also for a text that isn't three numbers.</summary>
    public int CompareVersion(string? newVersion)
    {
        if (string.IsNullOrEmpty(newVersion))
            return 0;
        string[] theirs = newVersion.Split('.');
        if (theirs.Length != 3)
            return 0;
        try
        {
            string[] ours = _version!.Split('.');
            for (int i = 0; i < theirs.Length; i++)
            {
                int order = int.Parse(ours[i], CultureInfo.InvariantCulture).CompareTo(int.Parse(theirs[i], CultureInfo.InvariantCulture));
                if (order != 0)
                    return order;
            }
        }
        catch (Exception error)
        {
            Log.Error(_version ?? "");
            Log.Error(newVersion);
            Log.Error(error.ToString());
        }
        return 0;
    }

    /// <summary>Whether that build of the program can use the content; content that names no build fits all.</summary>
    public bool IsCompatible(string buildVersion)
    {
        if (string.IsNullOrEmpty(_compatibleVersion))
            return true;
        return long.TryParse(_compatibleVersion, NumberStyles.Integer, CultureInfo.InvariantCulture, out long needed) &&
            long.TryParse(buildVersion, NumberStyles.Integer, CultureInfo.InvariantCulture, out long given)
                ? needed <= given
                : string.CompareOrdinal(_compatibleVersion, buildVersion) <= 0;
    }

    private static string OfChannel(string[]? items) =>
        items is not { Length: > 0 } ? "" : (uint)BuildConfig.ChannelIndex < (uint)items.Length ? items[BuildConfig.ChannelIndex] : items[0];

    private static string AsFolder(string address) => address.Length == 0 || address.EndsWith('/') ? address : address + "/";
}
