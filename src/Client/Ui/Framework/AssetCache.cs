namespace ClientOnly.UI;

/// <summary>One loaded asset, the parts of the interface that show it, and those who still wait for it.</summary>
public sealed class AssetCache<T> : IReference where T : class
{
    private readonly Dictionary<int, SceneObject> _refDict = [];
    private Action<object?>? _loadAssetDoneCall;
    private Action<AssetCache<T>>? _loadListeners;
    private bool _releaseAndDestroy;
    private IDisposable? _owned;

    /// <summary>The path by which it was asked for.</summary>
    public string Name { get; set; } = "";

    public T? Asset { get; set; }

    public bool LoadFinish { get; private set; }

    /// <summary>How many parts of the interface hold it.</summary>
    public int Count => _refDict.Count;

    internal IEnumerable<int> Holders => _refDict.Keys;

    /// <param name="releaseAndDestroy">The loaded file's objects go with the entry.</param>
    public static AssetCache<T> Create(bool releaseAndDestroy)
    {
        AssetCache<T> entry = ReferencePool.Acquire<AssetCache<T>>();
        (entry.LoadFinish, entry._releaseAndDestroy) = (false, releaseAndDestroy);
        return entry;
    }

    public void SetLoadCall(Action<object?> completion) => _loadAssetDoneCall = completion;

    public void AddListener(Action<AssetCache<T>>? listener) => _loadListeners += listener;

    /// <param name="owned">What was made for this entry alone and goes with it.</param>
    public void Finish(T? asset, IDisposable? owned = null)
    {
        (Asset, _owned, LoadFinish) = (asset, owned, true);
        Dispose();
    }

    /// <summary>Tells those who wait, and forgets them.</summary>
    public void Dispose()
    {
        Action<AssetCache<T>>? listeners = _loadListeners;
        _loadListeners = null;
        listeners?.Invoke(this);
    }

    public void BindAsset(int instanceId, SceneObject holder) => _refDict.Add(instanceId, holder);

    public void RemoveBindAsset(int instanceId) => _refDict.Remove(instanceId);

    /// <summary>Lets the asset go; what still loads reaches nobody.</summary>
    public void Clear()
    {
        _refDict.Clear();
        _loadListeners = null;
        Asset = null;
        _owned?.Dispose();
        _owned = null;
        if (LoadFinish)
            AssetsFactory.Instance.UnloadAsset(Name, _releaseAndDestroy);
        else if (_loadAssetDoneCall != null)
            AssetsFactory.Instance.CancelLoad(Name, _loadAssetDoneCall);
        _loadAssetDoneCall = null;
    }
}
