using System.Collections;
using System.Numerics;

namespace ClientOnly.UI;

/// <summary>
/// A form that the scripts open. It waits out of view for <see cref="PlayOpenAnim"/>, which either the scripts call or, for
/// one with pictures to load, their arrival.
/// </summary>
public sealed partial class UiPanel : UIFormLogic, IUiBase
{
    private const float FadeTime = 0.3f;

    private static readonly Vector3 WaitingPlace = new(0f, 30f, 0f);

    private readonly CallBackListener m_CallBackListener = new();
    private readonly WidgetCache _cache = new();
    private CanvasGroup? _group;
    private ScriptFunction? m_PreprocessFinishCallBack;
    private bool m_UIAvailable;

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

    public void SetVisible(bool visible) => Visible = visible;

    public void PlayOpenAnim()
    {
        SceneObject.SetActive(true);
        StopAllRoutines();
        // it may have shrunk away when it was closed
        if (Transform.LocalScale == Vector3.Zero)
            Transform.LocalScale = Vector3.One;
        m_CallBackListener.CallLua(CallBackType.UIOpenAnimStart, InstanceId);
        PlayUISound(OpenSoundId);
        FadeIn();
        PanelAnimtion.PlayAnim(this, OpenAnim, () => m_CallBackListener.CallLua(CallBackType.UIOpenAnimEnd, InstanceId), OpenAnimStateName);
    }

    public void FadeIn()
    {
        if (!SceneObject.ActiveSelf || !_group.Alive())
            return;
        _group.Alpha = OpenFade ? 0f : 1f;
        if (OpenFade)
            StartRoutine(_group.FadeToAlpha(1f, FadeTime));
    }

    /// <summary>Without a callback, the form itself is closed in the end.</summary>
    public void Close(Action? callBack = null)
    {
        StopAllRoutines();
        PlayCloseAnim(null);
        Close(OpenFade, callBack);
    }

    /// <param name="ignoreFade">True fades, against its name.</param>
    public void Close(bool ignoreFade, Action? callBack = null)
    {
        if (ignoreFade && IsRunning)
            StartRoutine(CloseCo(FadeTime, callBack));
        else
            EndClosing(callBack);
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
        if (_group.Alive())
            _group.Alpha = alpha;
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

    public void SetLuaUIDestroyCallBack(ScriptFunction? call) => m_CallBackListener.AddLua(CallBackType.UIDestroy, InstanceId, call);

    public void SetLuaUIDepthChangedCallBack(ScriptFunction? call) => m_CallBackListener.AddLua(CallBackType.UIDepthChanged, InstanceId, call);

    public void SetOpenAnimStartCallBack(ScriptFunction? call) => m_CallBackListener.AddLua(CallBackType.UIOpenAnimStart, InstanceId, call);

    public void SetOpenAnimEndCallBack(ScriptFunction? call) => m_CallBackListener.AddLua(CallBackType.UIOpenAnimEnd, InstanceId, call);

    /// <summary>Called once; another function that waits for it is forgotten.</summary>
    public void SetPreprocessAssetFinishCallBack(ScriptFunction? call) => m_PreprocessFinishCallBack = call;

    public int ResetPreprocessAsset() => UIAssetPreprocess.ResetPreprocessAsset();

    /// <summary>Everything is loaded.</summary>
    public void PreprocessAssetFinishCallBack()
    {
        if (UIAssetPreprocess.m_PreprocessAssetFilish)
            return;
        UIAssetPreprocess.m_PreprocessAssetFilish = true;
        var call = m_PreprocessFinishCallBack;
        m_PreprocessFinishCallBack = null;
        call?.CallBack();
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
        foreach (var button in SceneObject.GetComponentsInChildren<UiButton>(includeInactive: true))
            button.FitClickArea();
        if (NeedLoad)
            UIAssetPreprocess.FindNeedPreprocessAsset();
    }

    public override void OnOpen(object? userData)
    {
        m_UIAvailable = true;
        base.OnOpen(userData);
    }

    public override void OnClose(bool isShutdown, object? userData)
    {
        m_UIAvailable = false;
        RemoveBackGroup();
        ClearAllRedDot();
        ClearAllDynamicLoadImage();
        ClearAllEventTrigger();
        if (isShutdown)
            base.OnClose(isShutdown, userData);
        else
            Close(() => base.OnClose(isShutdown, userData));
    }

    public override void OnRecycle()
    {
        UIAssetPreprocess.m_PreprocessAssetFilish = false;
        m_CallBackListener.CallLua(CallBackType.UIDestroy, InstanceId);
        m_CallBackListener.Release();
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
            m_UIBackGrounpMask?.SetActive(true);
        }
        else if (m_UIAvailable)
        {
            m_UIBackGrounpMask?.SetActive(false);
            ClearAllRedDot();
            Close(() =>
            {
                // it may have been shown again meanwhile
                if (!Visible)
                    UIBase.SetActive(false);
            });
        }
    }

    private IEnumerator CloseCo(float duration, Action? callBack)
    {
        yield return _group.FadeToAlpha(0f, duration);
        EndClosing(callBack);
    }

    private void EndClosing(Action? callBack)
    {
        if (callBack != null)
            callBack();
        else
            UIFramework.UI.CloseUIForm(this);
    }
}
