namespace ClientOnly.UI;

/// <summary>A switch that shows one object while on and another one while off. A tutorial can take its changes and clicks over.</summary>
public sealed class UiToggle : Toggle, IUiBase
{
    private readonly CallBackListener m_CallBackListener = new();
    private Action<bool>? m_ChangeEventHost;
    private SceneObject? m_UnSelectObj, m_SelectObj;
    private UiEventTrigger? m_EventTrigger;
    private bool m_Init;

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
            if (m_EventTrigger.Alive())
                return m_EventTrigger;
            m_EventTrigger = SceneObject.GetOrAddComponent<UiEventTrigger>();
            m_EventTrigger.OnPointerClickAction = PointerClick;
            m_EventTrigger.OnPointerEnterAction = PointerEnter;
            return m_EventTrigger;
        }
    }

    public void InitToggle()
    {
        if (m_Init)
            return;
        m_UnSelectObj = Transform.Find("UnSelectObj")?.SceneObject;
        m_SelectObj = Transform.Find("SelectObj")?.SceneObject;
        Changed = OnChanged;
        ResetState();
        m_Init = true;
    }

    public void ResetState()
    {
        if (!m_SelectObj.Alive() || !m_UnSelectObj.Alive())
            return;
        m_SelectObj.SetActive(IsOn);
        m_UnSelectObj.SetActive(!IsOn);
    }

    public void SetOn(bool isOn)
    {
        InitToggle();
        IsOn = isOn;
    }

    public void SetLuaChangeListener(ScriptFunction? call, bool isGuide = false) =>
        m_CallBackListener.AddLua(isGuide ? CallBackType.ToggleGuideChangeCall : CallBackType.ToggleChangeCall, InstanceId, call);

    public void SetChangeListener(Action<bool>? call) => m_ChangeEventHost = call;

    public void SetLuaClickListener(ScriptFunction? call, bool isGuide = false) => EventTrigger.onClickListener(call, isGuide);

    public void PlayUISound() => UIFramework.AssetBridge?.PlayUISound(SoundId);

    /// <summary>Once there is a trigger, clicks come through it: one click, one change.</summary>
    public override void OnPointerClick(PointerData e)
    {
        if (!m_EventTrigger.Alive())
            base.OnPointerClick(e);
    }

    protected override void OnCreated() => InitToggle();

    /// <summary>It may have been set while nobody saw it.</summary>
    protected override void OnEnabled()
    {
        if (m_SelectObj.Alive() && m_SelectObj.ActiveSelf != IsOn)
            ShowState();
    }

    protected override void OnDestroyed() => m_CallBackListener.Release();

    private void OnChanged(bool isOn)
    {
        if (!IsRunning)
            return;
        ShowState();
        if (!IsGuideUI && !UiEventTrigger.OpenAllEventTrigger)
            return;
        if (m_CallBackListener.HasCallBack(CallBackType.ToggleGuideChangeCall, InstanceId))
        {
            m_CallBackListener.CallLua(CallBackType.ToggleGuideChangeCall, InstanceId,
                ScriptValue.Host(this), ScriptValue.Host(m_CallBackListener.GetCallBack(CallBackType.ToggleChangeCall, InstanceId)), isOn);
            return;
        }
        m_CallBackListener.CallLua(CallBackType.ToggleChangeCall, InstanceId, isOn);
        m_ChangeEventHost?.Invoke(isOn);
    }

    private void ShowState()
    {
        if (IsOn && m_SelectObj.Alive() && m_UnSelectObj.Alive() && m_ToggleGroup is { IsRunning: true })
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
        if (EventTrigger.HasCallBack(CallBackType.EventOnClickGuide))
        {
            EventTrigger.CallLua(CallBackType.EventOnClickGuide,
                ScriptValue.Host(this), ScriptValue.Host(EventTrigger.GetCallBack(CallBackType.EventOnClick)), IsOn);
            return;
        }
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
