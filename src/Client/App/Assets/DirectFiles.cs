using System.Collections;
using System.Diagnostics;

namespace ClientOnly.Assets;

/// <summary>
/// Assets as plain files below the content folder. Other threads unpack pictures, and the rest of the reading is spread over
/// frames, so that the picture doesn't stall.
/// </summary>
public sealed class DirectFiles : IAssetStore
{
    private static readonly TimeSpan WorkPerFrame = TimeSpan.FromMilliseconds(8);

    private readonly Dictionary<string, string> _keys = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<string, IReadOnlyList<string>> _dependencies = [];

    /// <summary>Pictures on their way, each with what ends when it is there.</summary>
    private readonly Dictionary<string, Task> _fetched = [];

    private int _frame;
    private TimeSpan _spent;

    /// <summary>Without it each file is read in the frame that asks, however long it takes: tests count frames.</summary>
    public bool UsesThreads { get; init; } = WindowLoop.IsRunning;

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

    public IReadOnlyList<string> GetAllDependencies(string key)
    {
        if (_dependencies.TryGetValue(key, out IReadOnlyList<string>? found))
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
        object? asset = null;
        bool isLoaded = false;
        using IEnumerator<Task?> ahead = Fetch(key);
        while (!isLoaded)
        {
            yield return ahead.Current;
            while (!isLoaded && ahead.Current is not { IsCompleted: false } && HasTimeLeft())
            {
                long start = Stopwatch.GetTimestamp();
                isLoaded = !ahead.MoveNext();
                // Whoever asked for a file that isn't there tells it.
                if (isLoaded && Content.FindAddress(key) != null)
                    asset = Content.Load(key, Content.TypeOf(key));
                _spent += Stopwatch.GetElapsedTime(start);
            }
        }
        if (asset != null)
        {
            info.Bundle = new OpenFile(key, asset);
            yield break;
        }
        info.IsFailed = true;
        // The file may be there at the next try.
        Content.Unload(key);
        _dependencies.Remove(key);
    }

    /// <summary>Brings a picture to the card. Everything else only waits for the pictures among what it needs.</summary>
    private IEnumerator<Task?> Fetch(string key)
    {
        if (!UsesThreads)
            yield break;
        foreach (string needed in GetAllDependencies(key))
        {
            if (_fetched.TryGetValue(needed, out Task? arrival))
                yield return arrival;
        }
        if (Content.TypeOf(key) != typeof(Texture) || _fetched.ContainsKey(key) || Content.FindAddress(key) == null)
            yield break;
        var arrived = new TaskCompletionSource();
        _fetched[key] = arrived.Task;
        using IEnumerator<Task?> steps = Platform.Graphics.Fetch(key, () => Content.ReadFile(key));
        try
        {
            while (steps.MoveNext())
                yield return steps.Current;
        }
        finally
        {
            _fetched.Remove(key);
            arrived.SetResult();
        }
    }

    private bool HasTimeLeft()
    {
        if (_frame != Clock.FrameCount)
            (_frame, _spent) = (Clock.FrameCount, TimeSpan.Zero);
        return !UsesThreads || _spent < WorkPerFrame;
    }

    private sealed class OpenFile(string key, object asset) : AssetBundle
    {
        public override AssetReading Read() => AssetReading.Done(asset);

        public override void Unload(bool unloadAllLoadedObjects) => Content.Unload(key, release: unloadAllLoadedObjects);
    }
}
