using System.Collections;
using System.Numerics;

namespace ClientOnly.UI;

/// <summary>
/// A form that the scripts open. It waits out of view until they give it a place or call <see cref="PlayOpenAnim"/>; for one
/// with pictures to load, their arrival does that.
/// </summary>
public sealed partial class UiPanel : UIFormLogic, IUiBase
{
    private const float FadeTime = 0.3f;

    private static readonly Vector3 WaitingPlace = new(0f, 30f, 0f);

    private readonly CallBackListener _callBackListener = new();
    private readonly WidgetCache _cache = new();
    private CanvasGroup? _group;
    private ScriptFunction? _preprocessFinishCallBack;
    private Routine? _fade;

    /// <summary>Everybody who waits for the end of the present closing.</summary>
    private Action? _whenClosed;

    /// <summary>From its opening by the form manager until that closes it: from then on nothing brings it back.</summary>
    private bool _uiAvailable;

    [Stored] public UIModel UIModel { get; set; }

    [Stored] public GameGlobalSetting.SortingLayers Layers { get; set; } = GameGlobalSetting.SortingLayers.UI;

    /// <summary>Kept for the scripts.</summary>
    [Stored] public bool SynTextFont { get; set; }

    /// <summary>Fades in when it opens and out before it closes.</summary>
    [Stored] public bool OpenFade { get; set; } = true;

    [Stored] public int OpenSoundId { get; set; }

    [Stored] public int CloseSoundId { get; set; }

    [Stored] public MyDictionary Dict { get; set; } = new();

    [Stored] public IntDictionary IdDict { get; set; } = new();

    [Stored] public bool AddCanvasGroup { get; set; } = true;

    /// <summary>Takes pointers.</summary>
    [Stored] public bool AddGraphicRaycaster { get; set; } = true;

    [Stored] public PanelAnimtionType OpenAnim { get; set; }

    [Stored] public PanelAnimtionType CloseAnim { get; set; }

    [Stored] public string OpenAnimStateName { get; set; } = "";

    [Stored] public string CloseAnimStateName { get; set; } = "";

    /// <summary>Opens when its pictures and lists are there.</summary>
    [Stored] public bool NeedLoad { get; set; }

    public UiBase UIBase => SceneObject.GetOrAddComponent<UiBase>();

    public UiPanelAnimtion PanelAnimtion => field ??= new();

    public UIAssetPreprocess UIAssetPreprocess
    {
        get
        {
            field ??= new();
            field.Target = SceneObject;
            field.SetPreprocessFinishCallBack(PreprocessAssetFinishCallBack);
            return field;
        }
    }

    /// <summary>Opening, closing, hiding and the arrival of pictures all go by it, so none can pass another.</summary>
    public PanelState State
    {
        get;
        private set
        {
            field = value;
            _canvas.TakesPointers = AddGraphicRaycaster && value != PanelState.Closed;
        }
    }

    public void SetVisible(bool visible) => Visible = visible;

    /// <summary>One that is about to close or hide stays, and who waited for its end isn't told.</summary>
    public void PlayOpenAnim()
    {
        if (!_uiAvailable)
            return;
        Appear(PanelState.Opening);
        Visible = true;
        SceneObject.SetActive(true);
        // Closing may have shrunk it. Any other size was given by scripts.
        if (Transform.LocalScale == Vector3.Zero || Transform.LocalScale == PanelAnimtion.ShrunkScale)
            Transform.LocalScale = Vector3.One;
        _callBackListener.CallLua(CallBackType.UIOpenAnimStart, InstanceId);
        PlayUISound(OpenSoundId);
        FadeIn();
        PanelAnimtion.PlayAnim(this, OpenAnim, OpenAnimEnded, OpenAnimStateName);
    }

    public void FadeIn()
    {
        if (!_uiAvailable || !SceneObject.ActiveSelf || !_group.Alive())
            return;
        if (State is PanelState.Closed or PanelState.Closing)
            Appear(PanelState.Open);
        _group.Alpha = OpenFade ? 0f : 1f;
        if (OpenFade)
            Fade(1f, null);
    }

    /// <summary>Without a callback, the form itself is closed in the end.</summary>
    public void Close(Action? callBack = null)
    {
        if (State is PanelState.Opening or PanelState.Open)
        {
            StopAllRoutines();
            PlayCloseAnim(null);
        }
        Close(OpenFade, callBack);
    }

    /// <summary>Who closes a panel that is closing already waits for the same end.</summary>
    /// <param name="ignoreFade">True fades, against its name.</param>
    public void Close(bool ignoreFade, Action? callBack = null)
    {
        _whenClosed += callBack ?? (() => UIFramework.UI.CloseUIForm(this));
        if (!ignoreFade || State == PanelState.Closed || !IsRunning)
        {
            EndClosing();
        }
        else if (State != PanelState.Closing)
        {
            State = PanelState.Closing;
            Fade(0f, EndClosing);
        }
    }

    public void PlayCloseAnim(Action? callBack)
    {
        if (!IsRunning)
            return;
        PlayUISound(CloseSoundId);
        PanelAnimtion.PlayAnim(this, CloseAnim, callBack, CloseAnimStateName);
    }

    public void SetCanvasGroupAlpha(float alpha)
    {
        if (!_group.Alive())
            return;
        _group.Alpha = alpha;
        if (alpha > 0f && State == PanelState.Closed && _uiAvailable)
            Appear(PanelState.Open);
    }

    public void Pause() => UIForm?.OnPause();

    public void Resume() => UIForm?.OnResume();

    /// <summary>A locked panel is kept for good when it is closed.</summary>
    public void SetLock(bool locked) => UIFramework.UI?.SetUIFormInstanceLocked(this, locked);

    public void PlayUISound(int soundId) => UIFramework.AssetBridge?.PlayUISound(soundId);

    /// <summary>Keeps its place below the new parent.</summary>
    public void SetParent(Transform? parent) => Transform.SetParent(parent, keepWorldPlacement: false);

    /// <summary>Goes back to the group it was opened in.</summary>
    public void DetachFrom()
    {
        if (UIForm is { } form)
            SetParent(form.UIGroup.Helper.Transform);
    }

    public void SetLuaUIDestroyCallBack(ScriptFunction? call) => _callBackListener.AddLua(CallBackType.UIDestroy, InstanceId, call);

    public void SetLuaUIDepthChangedCallBack(ScriptFunction? call) => _callBackListener.AddLua(CallBackType.UIDepthChanged, InstanceId, call);

    public void SetOpenAnimStartCallBack(ScriptFunction? call) => _callBackListener.AddLua(CallBackType.UIOpenAnimStart, InstanceId, call);

    public void SetOpenAnimEndCallBack(ScriptFunction? call) => _callBackListener.AddLua(CallBackType.UIOpenAnimEnd, InstanceId, call);

    /// <summary>Called once; another function that waits for it is forgotten.</summary>
    public void SetPreprocessAssetFinishCallBack(ScriptFunction? call) => _preprocessFinishCallBack = call;

    public int ResetPreprocessAsset() => UIAssetPreprocess.ResetPreprocessAsset();

    /// <summary>Everything is loaded. Pictures also say so when they are hidden with their panel, which mustn't bring it back.</summary>
    public void PreprocessAssetFinishCallBack()
    {
        if (!_uiAvailable || !Visible || UIAssetPreprocess.m_PreprocessAssetFilish)
            return;
        UIAssetPreprocess.m_PreprocessAssetFilish = true;
        ScriptFunction? call = _preprocessFinishCallBack;
        _preprocessFinishCallBack = null;
        call?.CallBack();
        if (State != PanelState.Closing)
            PlayOpenAnim();
    }

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        InitCanvas();
        if (AddCanvasGroup)
            _group = SceneObject.GetOrAddComponent<CanvasGroup>();
        if (UIModel == UIModel.FullScreen)
            AdaptiveNotchFit();
        Transform.Position = WaitingPlace;
        foreach (UiButton button in SceneObject.GetComponentsInChildren<UiButton>(includeInactive: true))
            button.FitClickArea();
        State = PanelState.Closed;
    }

    public override void OnOpen(object? userData)
    {
        _uiAvailable = true;
        // Scripts may place it themselves, unless it waits for its pictures or has faded away the last time.
        if (!NeedLoad && _group is not { Alpha: 0f })
            State = PanelState.Open;
        base.OnOpen(userData);
    }

    public override void OnClose(bool isShutdown, object? userData)
    {
        _uiAvailable = false;
        RemoveBackGroup();
        ClearAllRedDot();
        ClearAllEventTrigger();
        Action end = () =>
        {
            ClearAllDynamicLoadImage();
            base.OnClose(isShutdown, userData);
        };
        if (isShutdown)
            Close(ignoreFade: false, end);
        else
            Close(end);
    }

    public override void OnRecycle()
    {
        _callBackListener.CallLua(CallBackType.UIDestroy, InstanceId);
        _callBackListener.Release();
        UIAssetPreprocess.CleanPreprocessAsset();
    }

    protected override void InternalSetVisible(bool visible)
    {
        if (UIFramework.Instance?.State != UIFramework.UIFrameworkState.Runtime)
            return;
        if (visible)
        {
            if (UIForm is { } form)
                UIFramework.UI?.RefocusUIForm(form);
            UIBase.SetActive(true);
            _uiBackgroundMask?.SetActive(true);
            if (NeedLoad && !UIAssetPreprocess.m_PreprocessAssetFilish)
                UIAssetPreprocess.FindNeedPreprocessAsset();
        }
        else if (_uiAvailable)
        {
            _uiBackgroundMask?.SetActive(false);
            ClearAllRedDot();
            Close(Hide);
        }
    }

    protected override void OnDestroyed() => _fade?.Stop();

    private void Appear(PanelState state)
    {
        _fade?.Stop();
        _whenClosed = null;
        State = state;
    }

    private void OpenAnimEnded()
    {
        // An animator goes on while the panel closes.
        if (State != PanelState.Opening)
            return;
        State = PanelState.Open;
        _callBackListener.CallLua(CallBackType.UIOpenAnimEnd, InstanceId);
    }

    /// <summary>One at a time. It comes to its end even if somebody switches the panel off meanwhile.</summary>
    private void Fade(float alpha, Action? end)
    {
        _fade?.Stop();
        _fade = RoutineRunner.Main.Start(FadeCo(alpha, end));
    }

    private IEnumerator FadeCo(float alpha, Action? end)
    {
        yield return _group.FadeToAlpha(alpha, FadeTime);
        end?.Invoke();
    }

    private void EndClosing()
    {
        _fade?.Stop();
        State = PanelState.Closed;
        Action? waiting = _whenClosed;
        _whenClosed = null;
        waiting?.Invoke();
    }

    private void Hide()
    {
        // It may have been shown again meanwhile.
        if (Visible)
            return;
        bool isLoading = NeedLoad && !UIAssetPreprocess.m_PreprocessAssetFilish;
        UIBase.SetActive(false);
        if (isLoading)
            UIAssetPreprocess.CleanPreprocessAsset();
    }
}
