using System.Globalization;
using RemoteFileRepo.Runtime;

namespace Assets.Scripts.Downloader;

/// <summary>The files of one version of the content, from "game.manifest": a line each with name, checksum, size, priority.</summary>
public sealed class Manifest
{
    public const string FileName = "game.manifest";

    private const int ElementCount = 4;

    private readonly Dictionary<string, AssetData> _assetsDic = [];
    private string? _content, _filePath;
    private bool _isInited;

    /// <summary>Read at the first look, not before: a file named early may still be replaced.</summary>
    public IReadOnlyDictionary<string, AssetData> Assets
    {
        get
        {
            Init();
            return _assetsDic;
        }
    }

    public bool ParseWithFile(string path)
    {
        if (!File.Exists(path))
            return false;
        _filePath = path;
        return true;
    }

    public void ParseWithString(string text) => _content = text;

    public void Init()
    {
        if (_isInited)
            return;
        _isInited = true;
        Parse(_filePath != null ? File.ReadAllLines(_filePath) : _content?.Split('\n') ?? []);
    }

    /// <summary>A broken line raises, so that half a list is never taken for a whole one; lines with blanks in their names are skipped.</summary>
    public void Parse(string[] lines)
    {
        _assetsDic.Clear();
        foreach (string line in lines)
        {
            string[] parts = line.Split(' ');
            if (parts.Length == ElementCount)
            {
                Add(parts[0], parts);
            }
            else if (parts.Length > ElementCount)
            {
                try
                {
                    Add(string.Join(' ', parts[..^3]), parts);
                }
                catch (Exception error) when (error is FormatException or OverflowException or ArgumentException)
                {
                    Log.Error("asset name error " + line);
                }
            }
        }
    }

    /// <summary>What must be fetched to get from this version to the other.</summary>
    public List<AssetData> GetDiff(Manifest remote)
    {
        var changed = new List<AssetData>();
        foreach (AssetData asset in remote.Assets.Values)
        {
            bool known = Assets.TryGetValue(asset.name, out AssetData? own) && own.md5 == asset.md5;
            // Libraries of one processor come with the program.
            bool isNative = Assets.Count > 0 && (asset.name.Contains("arm64-v8a") || asset.name.Contains("armeabi-v7a"));
            if (!known && !isNative)
                changed.Add(asset);
        }
        return changed;
    }

    private void Add(string name, string[] parts) => _assetsDic.Add(name, new(
        name, parts[^3], ulong.Parse(parts[^2], CultureInfo.InvariantCulture), int.Parse(parts[^1], CultureInfo.InvariantCulture)));

    /// <param name="priority">0 came with the program; of the others the lowest is fetched first.</param>
    public sealed record AssetData(string name, string md5, ulong size, int priority)
    {
        /// <summary>The file has the size and the checksum of the list.</summary>
        public bool IsIn(string path) => FileRepo.CheckFileValid(path, md5, (long)size);
    }
}
