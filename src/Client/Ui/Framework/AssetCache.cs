namespace ClientOnly.UI;

/// <summary>One loaded asset, the parts of the interface that show it, and those who still wait for it.</summary>
public sealed class AssetCache<T> : IReference where T : class
{
    private readonly Dictionary<int, SceneObject> m_RefDict = [];
    private Action<object?>? m_LoadAssetDoneCall;
    private Action<AssetCache<T>>? m_LoadListeners;
    private bool m_ReleaseAndDestroy;
    private IDisposable? _owned;

    /// <summary>The path by which it was asked for.</summary>
    public string Name { get; set; } = "";

    public T? Asset { get; set; }

    public bool LoadFinish { get; private set; }

    /// <summary>How many parts of the interface hold it.</summary>
    public int Count => m_RefDict.Count;

    internal IEnumerable<int> Holders => m_RefDict.Keys;

    /// <param name="releaseAndDestroy">The loaded file's objects go with the entry.</param>
    public static AssetCache<T> Create(bool releaseAndDestroy)
    {
        var entry = ReferencePool.Acquire<AssetCache<T>>();
        (entry.LoadFinish, entry.m_ReleaseAndDestroy) = (false, releaseAndDestroy);
        return entry;
    }

    public void SetLoadCall(Action<object?> completion) => m_LoadAssetDoneCall = completion;

    public void AddListener(Action<AssetCache<T>>? listener) => m_LoadListeners += listener;

    /// <param name="owned">What was made for this entry alone and goes with it.</param>
    public void Finish(T? asset, IDisposable? owned = null)
    {
        (Asset, _owned, LoadFinish) = (asset, owned, true);
        Dispose();
    }

    /// <summary>Tells those who wait, and forgets them.</summary>
    public void Dispose()
    {
        var listeners = m_LoadListeners;
        m_LoadListeners = null;
        listeners?.Invoke(this);
    }

    public void BindAsset(int instanceId, SceneObject holder) => m_RefDict.Add(instanceId, holder);

    public void RemoveBindAsset(int instanceId) => m_RefDict.Remove(instanceId);

    /// <summary>Lets the asset go; what still loads reaches nobody.</summary>
    public void Clear()
    {
        m_RefDict.Clear();
        m_LoadListeners = null;
        Asset = null;
        _owned?.Dispose();
        _owned = null;
        if (LoadFinish)
            AssetsFactory.Instance.UnloadAsset(Name, m_ReleaseAndDestroy);
        else if (m_LoadAssetDoneCall != null)
            AssetsFactory.Instance.CancelLoad(Name, m_LoadAssetDoneCall);
        m_LoadAssetDoneCall = null;
    }
}
