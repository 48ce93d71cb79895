namespace ClientOnly.Assets;

/// <summary>
/// An instance of a template below a node. It comes when it has been loaded, in the node's display layer, and what was
/// delivered is given back once.
/// </summary>
public sealed class TemplateBody
{
    private readonly string _path;
    private readonly Transform _parent;
    private readonly Action<SceneObject>? _arrived;
    private bool _isDelivered;

    public TemplateBody(string path, Transform parent, Action<SceneObject>? arrived = null)
    {
        _path = path;
        _parent = parent;
        _arrived = arrived;
        AssetsFactory.Instance.LoadAssetAsync(path, LoadAssetDone);
    }

    public SceneObject? Body { get; private set; }

    /// <summary>Also false when nothing could be loaded.</summary>
    public bool IsLoading { get; private set; } = true;

    /// <summary>The instance goes with its node.</summary>
    public void Release()
    {
        if (IsLoading)
            AssetsFactory.Instance.CancelLoad(_path, LoadAssetDone);
        else if (_isDelivered)
            AssetsFactory.Instance.UnloadAsset(_path);
        IsLoading = _isDelivered = false;
        Body = null;
    }

    private void LoadAssetDone(object? loaded)
    {
        IsLoading = false;
        _isDelivered = loaded != null;
        if (loaded is not ObjectTemplate template || !_parent.Alive())
            return;
        Body = template.Instantiate(_parent);
        Body.SetLayerOfTree(_parent.SceneObject.Layer);
        _arrived?.Invoke(Body);
    }
}
