using System.Collections;
using MVC.Interface;

namespace ClientOnly.Assets;

/// <summary>
/// The one loader of assets. Requests for the same path share one load; what an asset needs is loaded before it and stays
/// as long as anything that needs it. An asset goes when its last user has let go of it, for everybody: so whoever shows
/// something loads it here and not past this class. A ".prefab" gives an <see cref="ObjectTemplate"/>, a ".png" a
/// <see cref="Texture"/>; for other files see <see cref="Content.TypeOf"/>.
/// </summary>
public sealed class AssetsFactory(IAssetStore store) : IAssetLoader
{
    private const float LongestWait = 5f;

    private static AssetsFactory? _instance;

    private readonly Dictionary<string, AssetInfo> _assetsDic = [];
    private readonly Dictionary<string, LoadRequest> _loadRequestDic = [];
    private readonly Dictionary<string, string> _localizedKeys = [];

    /// <summary>What couldn't be loaded is told once; a battle may ask for it a hundred times.</summary>
    private readonly HashSet<string> _missing = [];

    private static Manifest? _manifest;

    public static AssetsFactory Instance => _instance ??= new(_manifest == null ? new DirectFiles() : new PackedBundles(_manifest));

    /// <summary>
    /// The files of the version that an update has put in place; none while the program runs with its own. What was loaded
    /// before stays as it is until <see cref="Content.Clear"/>.
    /// </summary>
    public static Manifest? Manifest
    {
        get => _manifest;
        set
        {
            Destroy();
            _manifest = value;
            ContentOverlay.Current = value == null ? null : new PackedFiles(value);
        }
    }

    /// <summary>Forgets everything; what still loads reaches nobody. Open files stay with those who hold them.</summary>
    public static void Destroy()
    {
        _instance?.Forget();
        _instance = null;
    }

    /// <summary>What all loads need; the answer is true when that failed.</summary>
    public void LoadDefaultAssetsAsync(Action<bool> loadDone) => store.Prepare(loadDone);

    /// <summary>
    /// The answer comes in a later frame, or at once for an asset that is there already; it is none for one that can't be
    /// read. Each answer must be given back with <see cref="UnloadAsset"/>.
    /// </summary>
    /// <param name="isLocalized">The path is the wanted language's already.</param>
    public void LoadAssetAsync(string path, Action<object?> loadDoneCallback, bool isLocalized = false) =>
        Request(path, loadDoneCallback, isLocalized, isScene: false);

    /// <summary>The answer is the opened <see cref="AssetBundle"/> of the scene, which <see cref="SceneManager"/> can load then.</summary>
    public void LoadSceneAsync(string path, Action<object?> loadDoneCallback) =>
        Request(path, loadDoneCallback, isLocalized: false, isScene: true);

    /// <summary>Also true for what is only there because another asset needs it.</summary>
    public bool isAssetLoaded(string path) =>
        !string.IsNullOrEmpty(path) && _assetsDic.TryGetValue(KeyInUse(path), out AssetInfo? info) && info.File.Bundle != null;

    /// <summary>The addresses of all that an asset needs.</summary>
    public IReadOnlyList<string> GetAllDependencies(string path) => store.GetAllDependencies(store.KeyOf(path));

    public string GetFilePath(string path) => store.GetFilePath(store.KeyOf(path));

    /// <summary>
    /// Lets go of one answer. Without <paramref name="unloadAllLoadedObjects"/> the objects live on when the file is closed, as
    /// long as somebody has them.
    /// </summary>
    public void UnloadAsset(string path, bool unloadAllLoadedObjects = true)
    {
        if (string.IsNullOrEmpty(path))
            return;
        string key = KeyInUse(path);
        if (_loadRequestDic.TryGetValue(key, out LoadRequest? request))
        {
            request.Released++;
            request.KeepObjects |= !unloadAllLoadedObjects;
        }
        else if (_assetsDic.TryGetValue(key, out AssetInfo? info))
        {
            Release(info, !unloadAllLoadedObjects);
        }
    }

    /// <summary>The callback won't be called any more. Others who wait for the asset still get it.</summary>
    public void CancelLoad(string path, Action<object?> loadDoneCallback)
    {
        if (MicroClient.Instance.Enabled)
            MicroClient.Instance.CancelLoad(path, loadDoneCallback);
        if (!string.IsNullOrEmpty(path) && _loadRequestDic.TryGetValue(KeyInUse(path), out LoadRequest? request))
            request.Callback.Remove(loadDoneCallback);
    }

    /// <summary>A good moment to look for loaded objects that nobody has any more.</summary>
    public void Clear() => GC.Collect(GC.MaxGeneration, GCCollectionMode.Optimized, blocking: false);

    private void Request(string path, Action<object?> loadDoneCallback, bool isLocalized, bool isScene)
    {
        if (string.IsNullOrEmpty(path))
        {
            Log.Warning("AssetsFactor:LoadAssetAsync parameter Path is invalid");
            loadDoneCallback(null);
            return;
        }
        string key = store.KeyOf(path);
        if (!isLocalized && LanguageConfig.ConvertAssetPath(key, store) is { } localized)
        {
            _localizedKeys[key] = localized;
            key = localized;
        }
        if (_assetsDic.TryGetValue(key, out AssetInfo? info) && info.Asset != null)
        {
            info.Holders++;
            loadDoneCallback(info.Asset);
            return;
        }
        if (_loadRequestDic.TryGetValue(key, out LoadRequest? request))
        {
            request.Callback.Add(loadDoneCallback);
            return;
        }
        request = new(key, isScene, loadDoneCallback);
        _loadRequestDic[key] = request;
        RoutineRunner.Main.Start(Load(request));
    }

    /// <summary>The key under which the path was loaded: its language variant's, if there is one.</summary>
    private string KeyInUse(string path)
    {
        string key = store.KeyOf(path);
        return _localizedKeys.TryGetValue(key, out string? localized) &&
            (_assetsDic.ContainsKey(localized) || _loadRequestDic.ContainsKey(localized)) ? localized : key;
    }

    private IEnumerator Load(LoadRequest request)
    {
        var needed = new List<AssetInfo>();
        var waits = new List<IPending>();
        foreach (string key in store.GetAllDependencies(request.FilePath))
        {
            needed.Add(Use(key, out IPending? opened));
            waits.Add(opened);
        }
        foreach (IPending wait in waits)
        {
            if (!wait.IsDone)
                yield return wait;
        }
        AssetInfo info = Use(request.FilePath, out IPending? ownFile);
        if (!ownFile.IsDone)
            yield return ownFile;

        if (info.File.Bundle is { } bundle && info.Asset == null)
        {
            if (request.IsScene)
            {
                info.Asset = bundle;
            }
            else
            {
                AssetReading reading = bundle.Read();
                if (!reading.IsDone)
                    yield return reading;
                info.Asset = reading.Asset;
            }
        }
        if (_loadRequestDic.GetValueOrDefault(request.FilePath) == request)
            Complete(request, info, needed);
    }

    /// <summary>Opens the file unless that has been done or is being done. It stays open while a load uses it.</summary>
    private AssetInfo Use(string key, out IPending opened)
    {
        if (!_assetsDic.TryGetValue(key, out AssetInfo? info))
        {
            info = new(key);
            _assetsDic[key] = info;
            info.Opening = RoutineRunner.Main.Start(store.Open(key, info.File));
            opened = info.Opening;
        }
        else
        {
            opened = info.Opening!.IsDone ? info.Opening : RoutineRunner.Main.Start(WaitForOther(info));
        }
        info.Loads++;
        return info;
    }

    private static IEnumerator WaitForOther(AssetInfo info)
    {
        float end = Clock.UnscaledTime + LongestWait;
        while (!info.Opening!.IsDone)
        {
            if (Clock.UnscaledTime > end)
            {
                Log.Error("等待依赖资源加载超时：" + info.Key);
                yield break;
            }
            yield return null;
        }
    }

    private void Complete(LoadRequest request, AssetInfo info, List<AssetInfo> needed)
    {
        _loadRequestDic.Remove(request.FilePath);
        object? asset = info.Asset;
        if (asset == null)
        {
            if (_missing.Add(request.FilePath))
                Log.Warning("Can't load asset:" + request.FilePath);
        }
        else
        {
            _missing.Remove(request.FilePath);
            info.Holders += request.Callback.Count;
            Depend(info, needed);
        }
        foreach (AssetInfo other in needed)
            EndUse(other);
        EndUse(info);

        foreach (Action<object?> callback in request.Callback)
        {
            try
            {
                callback(asset);
            }
            catch (Exception error)
            {
                Log.Error(error.ToString());
            }
        }
        for (int early = request.Released; early > 0; early--)
            Release(info, request.KeepObjects);
    }

    private static void Depend(AssetInfo info, List<AssetInfo> needed)
    {
        foreach (AssetInfo other in needed)
        {
            if (other.File.Bundle == null)
            {
                Log.Warning("Can't load assetBundle:" + other.Key);
                continue;
            }
            other.Dependants++;
            info.Dependencies.Add(other);
        }
    }

    private void EndUse(AssetInfo info)
    {
        info.Loads--;
        CloseUnused(info);
    }

    private void Release(AssetInfo info, bool keepObjects)
    {
        if (info.Holders == 0)
            return;
        info.Holders--;
        info.MarkUnload |= keepObjects;
        CloseUnused(info);
    }

    private void CloseUnused(AssetInfo info)
    {
        if (info.RefCount > 0 || info.Loads > 0 || _assetsDic.GetValueOrDefault(info.Key) != info)
            return;
        _assetsDic.Remove(info.Key);
        info.Asset = null;
        info.File.Bundle?.Unload(!info.MarkUnload);
        foreach (AssetInfo other in info.Dependencies)
        {
            other.Dependants--;
            other.MarkUnload |= info.MarkUnload;
            CloseUnused(other);
        }
    }

    private void Forget()
    {
        _assetsDic.Clear();
        _loadRequestDic.Clear();
        _localizedKeys.Clear();
    }

    /// <summary>How often an asset is in use; for tests and developer tools.</summary>
    internal int RefCountOf(string path) => _assetsDic.GetValueOrDefault(KeyInUse(path))?.RefCount ?? 0;

    private sealed class AssetInfo(string key)
    {
        public readonly string Key = key;
        public readonly BundleInfo File = new();
        public readonly List<AssetInfo> Dependencies = [];
        public Routine? Opening;
        public object? Asset;

        /// <summary>Answers not yet given back, assets that need this one, loads that work with its file.</summary>
        public int Holders, Dependants, Loads;

        /// <summary>The loaded objects outlive the file.</summary>
        public bool MarkUnload;

        public int RefCount => Holders + Dependants;
    }

    private sealed class LoadRequest(string filePath, bool isScene, Action<object?> callback)
    {
        public readonly string FilePath = filePath;
        public readonly bool IsScene = isScene;
        public readonly List<Action<object?>> Callback = [callback];
        public int Released;
        public bool KeepObjects;
    }
}
