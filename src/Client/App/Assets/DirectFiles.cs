using System.Collections;
using System.Diagnostics;

namespace ClientOnly.Assets;

/// <summary>Assets as plain files below the content folder. Reading is spread over frames, so that the picture doesn't stall.</summary>
public sealed class DirectFiles : IAssetStore
{
    private static readonly TimeSpan WorkPerFrame = TimeSpan.FromMilliseconds(8);

    private readonly Dictionary<string, string> _keys = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<string, IReadOnlyList<string>> _dependencies = [];

    private int _frame;
    private TimeSpan _spent;

    public void Prepare(Action<bool> done) => done(false);

    public string KeyOf(string path)
    {
        if (_keys.TryGetValue(path, out string? key))
            return key;
        if (Content.FindAddress(path) is not { } found)
            return path;
        _keys[path] = found;
        return found;
    }

    public bool Has(string key) => Content.Exists(key);

    public string GetFilePath(string key) => Content.PathOf(key);

    public string VariantOf(string key, string language) => key.Replace("Assets", "Assets/" + language);

    public IReadOnlyList<string> GetAllDependencies(string key)
    {
        if (_dependencies.TryGetValue(key, out var found))
            return found;
        try
        {
            return _dependencies[key] = ContentLinks.From(key);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return []; // reading the asset itself will tell
        }
    }

    public IEnumerator Open(string key, BundleInfo info)
    {
        do
            yield return null;
        while (!HasTimeLeft());
        long start = Stopwatch.GetTimestamp();
        // whoever asked for a file that isn't there tells it
        object? asset = Content.FindAddress(key) != null ? Content.Load(key, Content.TypeOf(key)) : null;
        _spent += Stopwatch.GetElapsedTime(start);
        if (asset != null)
        {
            info.Bundle = new OpenFile(key, asset);
            yield break;
        }
        info.IsFailed = true;
        // the file may be there at the next try
        Content.Unload(key);
        _dependencies.Remove(key);
    }

    private bool HasTimeLeft()
    {
        if (_frame != Clock.FrameCount)
            (_frame, _spent) = (Clock.FrameCount, TimeSpan.Zero);
        return _spent < WorkPerFrame;
    }

    private sealed class OpenFile(string key, object asset) : AssetBundle
    {
        public override AssetReading Read() => AssetReading.Done(asset);

        public override void Unload(bool unloadAllLoadedObjects) => Content.Unload(key, release: unloadAllLoadedObjects);
    }
}
