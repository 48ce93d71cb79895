namespace ClientOnly.UI;

/// <summary>An animated figure in the interface, loaded by its name.</summary>
public sealed class SkeletalForUI : Component
{
    private const string AssetPath = "Assets/Res/Ossamar/{0}/{1}.prefab";
    private const string Idle = "idle";

    private string _assetPath = "";
    private bool _isLoading, _isGrey;
    private Animator? _skeletal;
    private SceneObject? _figure;
    private Action? _animationComplete;
    private LuaCall? _loadAssetDoneCompleteLuaCall;

    /// <summary>The function is called with the new object when the figure is there.</summary>
    public static SkeletalForUI Create(string folderName, string assetName, ScriptFunction? loadDone)
    {
        SkeletalForUI made = new SceneObject(assetName).AddComponent<SkeletalForUI>();
        made._assetPath = string.Format(AssetPath, folderName, assetName);
        made._loadAssetDoneCompleteLuaCall = LuaCall.Create(loadDone);
        return made;
    }

    public void LoadAsset()
    {
        _isLoading = true;
        AssetsFactory.Instance.LoadAssetAsync(_assetPath, LoadAssetDone);
    }

    public void LoadAssetDone(object? asset)
    {
        _isLoading = false;
        if (asset is not ObjectTemplate template)
            return;
        _figure = template.Instantiate(Transform);
        _skeletal = _figure.GetComponentInChildren<Animator>();
        if (_skeletal != null)
        {
            _skeletal.KeepsState = true;
            _skeletal.Ended += _ => _animationComplete?.Invoke();
        }
        SetGrey(_isGrey);
        Play(Idle, true);
        _loadAssetDoneCompleteLuaCall?.CallWith(ScriptValue.Host(SceneObject));
    }

    /// <summary>An animation that the figure doesn't have ends at once, or never when it loops.</summary>
    public void Play(string animationName, bool loop)
    {
        if (_skeletal.Alive() && _skeletal.Play(animationName, loop: loop))
            return;
        if (!loop)
            Scheduler.Instance.DelayCall(0f, CompleteLater);
    }

    public void SetGrey(bool enable)
    {
        _isGrey = enable;
        if (!_figure.Alive())
            return;
        foreach (Graphic graphic in _figure.GetComponentsInChildren<Graphic>(includeInactive: true))
            graphic.Effect = graphic.Effect with { X = enable ? 1f : 0f };
    }

    public void SetCompleteCallback(Action? callback) => _animationComplete = callback;

    protected override void OnStarted() => LoadAsset();

    protected override void OnDestroyed()
    {
        if (_isLoading)
            AssetsFactory.Instance.CancelLoad(_assetPath, LoadAssetDone);
        else if (_figure != null)
            AssetsFactory.Instance.UnloadAsset(_assetPath);
        ReferencePool.Release(_loadAssetDoneCompleteLuaCall);
        _loadAssetDoneCompleteLuaCall = null;
    }

    private void CompleteLater(float elapsed) => _animationComplete?.Invoke();
}
