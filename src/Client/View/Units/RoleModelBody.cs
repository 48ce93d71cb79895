using System.Numerics;

namespace ClientOnly.RoleModule;

/// <summary>
/// What pictures of units share: a root with its anchors, and a body that is loaded when the unit is first seen. The latest
/// request wins, and what was delivered is given back once.
/// </summary>
public abstract class RoleModelBody : SchedulerRegister
{
    private const float FarAway = -1000f;

    private readonly Action<object?> _loadDone;
    private readonly Action _created;
    private string? _loadingPath;
    private string? _heldPath;
    private bool _isAway;

    protected RoleModelBody(Transform parent, ModelData modelData, Action created)
    {
        ModelData = modelData;
        _created = created;
        _loadDone = LoadModelDone;
        Root = Child(parent, "ModelRoot");
        Foot = Child(Root, "Foot");
        Foot1 = Child(Root, "Foot1");
        Head = Child(Root, "Head");
        if (modelData.DefaultScale.z != fix.Zero)
            Head.LocalPosition = new(0f, 0f, modelData.Height / modelData.DefaultScale.z);
    }

    public Transform Root { get; }
    public Transform? Transform => Root.Alive() ? Root : null;
    public Transform? Foot { get; }
    public Transform? Foot1 { get; }
    public Transform? Head { get; }
    public Transform? Body { get; private set; }
    public bool IsHidden => Body == null;
    public bool IsLoadingModel => _loadingPath != null;
    protected ModelData ModelData { get; set; }

    /// <summary>A transformation names a whole file. The name of a skin that the unit wears is in its own path already.</summary>
    private string? Look =>
        ModelData.SkinName is { } skin && skin.EndsWith(ModelData.TemplateExtension, StringComparison.Ordinal) ? skin : ModelData.AssetPath;

    public bool Show()
    {
        Root.SceneObject.SetActive(true);
        _isAway = false;
        if (Body != null)
            Body.LocalPosition = Vector3.Zero;
        // A unit that was transformed may have left its body to the next one.
        if ((_loadingPath ?? _heldPath) != FileOf(Look ?? ""))
            ReloadModel();
        return true;
    }

    /// <summary>Out of sight is cheaper than inactive for who comes and goes.</summary>
    public void Hide(bool highFrequency)
    {
        _isAway = true;
        if (Body != null)
            Body.LocalPosition = new(FarAway, 0f, 0f);
    }

    public void ReloadModel() => Load(Look);

    public virtual void Destroy()
    {
        CancelLoad();
        if (_heldPath != null)
            AssetsFactory.Instance.UnloadAsset(_heldPath);
        _heldPath = null;
        Body = null;
    }

    protected virtual string FileOf(string assetPath) => assetPath;

    /// <summary>The body hangs below the root; now it gets its look.</summary>
    protected abstract void BodyCreated(SceneObject body);

    private void Load(string? path)
    {
        CancelLoad();
        if (string.IsNullOrEmpty(path))
            return;
        _loadingPath = FileOf(path);
        AssetsFactory.Instance.LoadAssetAsync(_loadingPath, _loadDone);
    }

    private void CancelLoad()
    {
        if (_loadingPath != null)
            AssetsFactory.Instance.CancelLoad(_loadingPath, _loadDone);
        _loadingPath = null;
    }

    private void LoadModelDone(object? loaded)
    {
        string? path = _loadingPath;
        _loadingPath = null;
        if (loaded is not ObjectTemplate template || !Root.Alive())
        {
            if (loaded != null)
                AssetsFactory.Instance.UnloadAsset(path!);
            return;
        }
        if (Body.Alive())
            Body.SceneObject.DestroyNow();
        if (_heldPath != null)
            AssetsFactory.Instance.UnloadAsset(_heldPath);
        _heldPath = path;

        SceneObject body = template.Instantiate(Root);
        body.SetLayerOfTree(Root.SceneObject.Layer);
        Body = body.Transform;
        Body.LocalPosition = _isAway ? new(FarAway, 0f, 0f) : Vector3.Zero;
        // The feet stand half a body below the middle of the picture.
        var feet = new Vector3(0f, 0f, -(float)ModelData.HalfHeight);
        Foot!.LocalPosition = Foot1!.LocalPosition = feet;
        BodyCreated(body);
        _created();
    }

    private static Transform Child(Transform parent, string name) =>
        new SceneObject(name, parent) { Layer = parent.SceneObject.Layer }.Transform;
}
