namespace ClientOnly.UI;

/// <summary>
/// The assets of one kind that the interface shows, each once however many show it. A part of the interface holds one at
/// most; what nobody holds goes with the next <see cref="Release"/>.
/// </summary>
public sealed class AssetCacheHelper<T> where T : class
{
    private readonly Dictionary<string, AssetCache<T>> _assetCacheDic = new(10);
    private readonly Dictionary<int, AssetCache<T>> _assetBindDic = new(10);
    private readonly List<AssetCache<T>> _waitReleaseAssetList = [];

    /// <summary>The entry of a path that is about to be loaded; none when there is one already.</summary>
    public AssetCache<T>? AddAsset(int instanceId, SceneObject holder, string? assetPath, Action<object?> completion, bool releaseAndDestroy)
    {
        if (string.IsNullOrEmpty(assetPath) || _assetCacheDic.ContainsKey(assetPath))
            return null;
        var entry = AssetCache<T>.Create(releaseAndDestroy);
        entry.Name = assetPath;
        entry.SetLoadCall(completion);
        _assetCacheDic.Add(assetPath, entry);
        TryAdd(entry, instanceId, holder);
        return entry;
    }

    public AssetCache<T>? GetAsset(int instanceId, string? assetPath, SceneObject holder)
    {
        if (string.IsNullOrEmpty(assetPath) || !_assetCacheDic.TryGetValue(assetPath, out AssetCache<T>? entry))
            return null;
        TryAdd(entry, instanceId, holder);
        return entry;
    }

    /// <summary>The holder lets go of what it held.</summary>
    public void TryAdd(AssetCache<T> entry, int instanceId, SceneObject holder)
    {
        if (_assetBindDic.Remove(instanceId, out AssetCache<T>? old))
            old.RemoveBindAsset(instanceId);
        entry.BindAsset(instanceId, holder);
        _assetBindDic.Add(instanceId, entry);
    }

    /// <summary>The asset has come. If nobody wants it any more, or another one came first, what was made for it goes.</summary>
    public void SetLoadAsset(string? assetPath, T? asset, IDisposable? owned = null)
    {
        if (string.IsNullOrEmpty(assetPath) || !_assetCacheDic.TryGetValue(assetPath, out AssetCache<T>? entry) || entry.LoadFinish)
            owned?.Dispose();
        else
            entry.Finish(asset, owned);
    }

    /// <summary>The asset can't be had: who waits is forgotten, and the next who asks has it loaded anew.</summary>
    public void Fail(string assetPath)
    {
        if (!_assetCacheDic.TryGetValue(assetPath, out AssetCache<T>? entry) || entry.LoadFinish)
            return;
        foreach (int holder in entry.Holders)
            _assetBindDic.Remove(holder);
        _assetCacheDic.Remove(assetPath);
        ReferencePool.Release(entry);
    }

    /// <summary>Drops what the holder holds, whatever its path.</summary>
    public void RemoveAsset(int instanceId, string? assetPath)
    {
        if (!string.IsNullOrEmpty(assetPath) && _assetBindDic.Remove(instanceId, out AssetCache<T>? entry))
            entry.RemoveBindAsset(instanceId);
    }

    public void Release()
    {
        foreach (AssetCache<T> entry in _assetCacheDic.Values)
        {
            if (entry.Count == 0)
                _waitReleaseAssetList.Add(entry);
        }
        foreach (AssetCache<T> entry in _waitReleaseAssetList)
        {
            _assetCacheDic.Remove(entry.Name);
            ReferencePool.Release(entry);
        }
        _waitReleaseAssetList.Clear();
    }

    /// <summary>Everything, held or not.</summary>
    public void Clear()
    {
        foreach (AssetCache<T> entry in _assetCacheDic.Values)
            ReferencePool.Release(entry);
        _assetCacheDic.Clear();
        _assetBindDic.Clear();
    }
}
