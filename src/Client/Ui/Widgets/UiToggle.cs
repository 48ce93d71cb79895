namespace ClientOnly.UI;

/// <summary>A switch that shows one object while on and another one while off. A tutorial can take its changes and clicks over.</summary>
public sealed class UiToggle : Toggle, IUiBase
{
    private readonly CallBackListener _callBackListener = new();
    private Action<bool>? _changeEventHost;
    private SceneObject? _unSelectObj, _selectObj;
    private UiEventTrigger? _eventTrigger;
    private bool _init;

    /// <summary>A state of the animator that a click plays.</summary>
    [Stored] public string OnClickAnimName { get; set; } = "";

    [Stored] public int SoundId { get; set; }

    /// <summary>Its background follows this toggle.</summary>
    [Stored] public UiToggleGroup? m_ToggleGroup { get; set; }

    public UiBase UIBase => SceneObject.GetOrAddComponent<UiBase>();

    public UiText? ToggleText => field.Alive() ? field : field = Transform.Find("Lable")?.GetComponent<UiText>();

    /// <summary>Takes input while everything else is closed.</summary>
    public bool IsGuideUI
    {
        get;
        set
        {
            Log.Info("标记Toggle为引导UI:" + Name);
            field = value;
        }
    }

    /// <summary>From its first use on, all clicks come through it.</summary>
    public UiEventTrigger EventTrigger
    {
        get
        {
            if (_eventTrigger.Alive())
                return _eventTrigger;
            _eventTrigger = SceneObject.GetOrAddComponent<UiEventTrigger>();
            _eventTrigger.OnPointerClickAction = PointerClick;
            _eventTrigger.OnPointerEnterAction = PointerEnter;
            return _eventTrigger;
        }
    }

    public void InitToggle()
    {
        if (_init)
            return;
        _unSelectObj = Transform.Find("UnSelectObj")?.SceneObject;
        _selectObj = Transform.Find("SelectObj")?.SceneObject;
        Changed = OnChanged;
        ResetState();
        _init = true;
    }

    public void ResetState()
    {
        if (!_selectObj.Alive() || !_unSelectObj.Alive())
            return;
        _selectObj.SetActive(IsOn);
        _unSelectObj.SetActive(!IsOn);
    }

    public void SetOn(bool isOn)
    {
        InitToggle();
        IsOn = isOn;
    }

    public void SetLuaChangeListener(ScriptFunction? call, bool isGuide = false) =>
        _callBackListener.AddLua(isGuide ? CallBackType.ToggleGuideChangeCall : CallBackType.ToggleChangeCall, InstanceId, call);

    public void SetChangeListener(Action<bool>? call) => _changeEventHost = call;

    public void SetLuaClickListener(ScriptFunction? call, bool isGuide = false) => EventTrigger.onClickListener(call, isGuide);

    public void PlayUISound() => UIFramework.AssetBridge?.PlayUISound(SoundId);

    /// <summary>Once there is a trigger, clicks come through it: one click, one change.</summary>
    public override void OnPointerClick(PointerData e)
    {
        if (!_eventTrigger.Alive())
            base.OnPointerClick(e);
    }

    protected override void OnCreated() => InitToggle();

    /// <summary>It may have been set while nobody saw it.</summary>
    protected override void OnEnabled()
    {
        if (_selectObj.Alive() && _selectObj.ActiveSelf != IsOn)
            ShowState();
    }

    protected override void OnDestroyed() => _callBackListener.Release();

    private void OnChanged(bool isOn)
    {
        if (!IsRunning)
            return;
        ShowState();
        if (!IsGuideUI && !UiEventTrigger.OpenAllEventTrigger)
            return;
        if (_callBackListener.TryCallGuide(
            CallBackType.ToggleGuideChangeCall, CallBackType.ToggleChangeCall, InstanceId, ScriptValue.Host(this), isOn))
        {
            return;
        }
        _callBackListener.CallLua(CallBackType.ToggleChangeCall, InstanceId, isOn);
        _changeEventHost?.Invoke(isOn);
    }

    private void ShowState()
    {
        if (IsOn && _selectObj.Alive() && _unSelectObj.Alive() && m_ToggleGroup is { IsRunning: true })
            m_ToggleGroup.SetSelectToggle(this);
        ResetState();
    }

    private void PointerClick(PointerData e, bool enable)
    {
        PlayUISound();
        if (OnClickAnimName.Length > 0 && UIBase.UAnimator != null)
            UIBase.OpenUIAnimtion(OnClickAnimName);
        if (!IsGuideUI && !enable)
            return;
        if (EventTrigger.TryCallGuide(CallBackType.EventOnClickGuide, CallBackType.EventOnClick, ScriptValue.Host(this), IsOn))
            return;
        EventTrigger.CallLua(CallBackType.EventOnClick, IsOn);
        EventTrigger.OnClickAction?.Invoke();
        base.OnPointerClick(e);
    }

    private void PointerEnter(PointerData e, bool enable)
    {
        if (!enable)
            return;
        EventTrigger.CallLua(CallBackType.EventOnEnter, IsOn);
        EventTrigger.OnEnterAction?.Invoke();
    }
}
