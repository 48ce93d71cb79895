namespace ClientOnly.UI;

/// <summary>
/// Hands what pointers do to its object to the widget there, with word whether the event is enabled: the widget decides,
/// since a tutorial closes everything but its own buttons. It also keeps the widget's listeners.
/// </summary>
public sealed class UiEventTrigger : Component, IUiEventTrigger,
    IPointerClick, IPointerPress, IPointerRelease, IPointerEnter, IPointerExit, IMove
{
    private bool _enableEnterListener = true, _enableExitListener = true, _enableClickListener = true, _enableDownListener = true;
    private bool _enableUpListener = true, _enableMoveListener = true;

    /// <summary>Closed, only widgets of the tutorial take input.</summary>
    public static bool OpenAllEventTrigger { get; set; } = true;

    /// <summary>Kept for the scripts.</summary>
    public static bool IsGuide { get; set; }

    /// <summary>A closed one passes nothing on.</summary>
    public bool OpenEventTrigger { get; set; } = true;

    public int m_InstanceId => InstanceId;

    public CallBackListener CallBack { get; } = new();

    public Action<PointerData, bool>? OnPointerClickAction { get; set; }
    public Action<PointerData, bool>? OnPointerDownAction { get; set; }
    public Action<PointerData, bool>? OnPointerEnterAction { get; set; }
    public Action<PointerData, bool>? OnPointerExitAction { get; set; }
    public Action<PointerData, bool>? OnPointerUpAction { get; set; }
    public Action<MoveEvent, bool>? OnPointerMoveAction { get; set; }

    public Action? OnEnterAction { get; set; }
    public Action? OnExitAction { get; set; }
    public Action? OnClickAction { get; set; }
    public Action? OnDownAction { get; set; }
    public Action? OnUpAction { get; set; }
    public Action? OnLongPressAction { get; set; }
    public Action? OnMoveAction { get; set; }

    public bool EnableClickListener
    {
        set
        {
            ActiveCallBack(CallBackType.EventOnClick, value);
            ActiveCallBack(CallBackType.EventOnClickGuide, value);
            _enableClickListener = value;
        }
    }

    public bool EnableDownListener
    {
        set => Enable(CallBackType.EventOnDown, ref _enableDownListener, value);
    }

    public bool EnableUpListener
    {
        set => Enable(CallBackType.EventOnUp, ref _enableUpListener, value);
    }

    /// <summary>Long presses are the widget's own: they only know the switch of the registered function.</summary>
    public bool EnableLongPressListener
    {
        set => ActiveCallBack(CallBackType.EventOnLongPress, value);
    }

    public bool EnableMoveListener
    {
        set => Enable(CallBackType.EventOnMove, ref _enableMoveListener, value);
    }

    public bool EnableEnterListener
    {
        set => Enable(CallBackType.EventOnEnter, ref _enableEnterListener, value);
    }

    public bool EnableExitListener
    {
        set => Enable(CallBackType.EventOnExit, ref _enableExitListener, value);
    }

    public void onClickListener(Action? call) => OnClickAction = call;

    public void onClickListener(ScriptFunction? call) => Add(CallBackType.EventOnClick, call);

    /// <summary>None takes the function away.</summary>
    public void onClickListener(ScriptFunction? call, bool isGuide) =>
        AddOrRemove(isGuide ? CallBackType.EventOnClickGuide : CallBackType.EventOnClick, call);

    public void onDownListener(Action? call) => OnDownAction = call;

    public void onDownListener(ScriptFunction? call) => Add(CallBackType.EventOnDown, call);

    /// <summary>None takes the function away.</summary>
    public void onDownListener(ScriptFunction? call, bool isGuide) =>
        AddOrRemove(isGuide ? CallBackType.EventOnDownGuide : CallBackType.EventOnDown, call);

    public void onUpListener(Action? call) => OnUpAction = call;

    public void onUpListener(ScriptFunction? call) => Add(CallBackType.EventOnUp, call);

    public void onLongPressListener(Action? call) => OnLongPressAction = call;

    public void onLongPressListener(ScriptFunction? call) => Add(CallBackType.EventOnLongPress, call);

    public void onMoveListener(Action? call) => OnMoveAction = call;

    public void onMoveListener(ScriptFunction? call) => Add(CallBackType.EventOnMove, call);

    public void onEnterListener(Action? call) => OnEnterAction = call;

    public void onEnterListener(ScriptFunction? call) => Add(CallBackType.EventOnEnter, call);

    public void onExitListener(Action? call) => OnExitAction = call;

    public void onExitListener(ScriptFunction? call) => Add(CallBackType.EventOnExit, call);

    public void CallLua(CallBackType type, ScriptValue arg1 = default, ScriptValue arg2 = default, ScriptValue arg3 = default) =>
        CallBack.CallLua(type, InstanceId, arg1, arg2, arg3);

    public bool TryCallGuide(CallBackType guide, CallBackType usual, ScriptValue widget, ScriptValue state = default) =>
        CallBack.TryCallGuide(guide, usual, InstanceId, widget, state);

    public bool HasCallBack(CallBackType type) => CallBack.HasCallBack(type, InstanceId);

    public LuaCall? GetCallBack(CallBackType type) => CallBack.GetCallBack(type, InstanceId);

    public void ActiveCallBack(CallBackType type, bool active) => CallBack.ActiveCallBack(type, InstanceId, active);

    public void Clean() => CallBack.Release();

    void IPointerClick.OnPointerClick(PointerData e)
    {
        if (e.Button != PointerButton.Left)
            return;
        if (!OpenAllEventTrigger)
            Log.Info("全局点击关闭,当前对象无法被点击:" + Name);
        Pass(OnPointerClickAction, e, _enableClickListener);
    }

    void IPointerPress.OnPointerPress(PointerData e)
    {
        if (e.Button == PointerButton.Left)
            Pass(OnPointerDownAction, e, _enableDownListener);
    }

    void IPointerRelease.OnPointerRelease(PointerData e)
    {
        if (e.Button == PointerButton.Left)
            Pass(OnPointerUpAction, e, _enableUpListener);
    }

    void IPointerEnter.OnPointerEnter(PointerData e) => Pass(OnPointerEnterAction, e, _enableEnterListener);

    void IPointerExit.OnPointerExit(PointerData e) => Pass(OnPointerExitAction, e, _enableExitListener);

    void IMove.OnMove(MoveEvent e) => Pass(OnPointerMoveAction, e, _enableMoveListener);

    protected override void OnDestroyed() => Clean();

    private void Pass<T>(Action<T, bool>? call, T e, bool enabled)
    {
        if (OpenEventTrigger)
            call?.Invoke(e, OpenAllEventTrigger && enabled);
    }

    private void Enable(CallBackType type, ref bool flag, bool value)
    {
        ActiveCallBack(type, value);
        flag = value;
    }

    private void Add(CallBackType type, ScriptFunction? call) => CallBack.AddLua(type, InstanceId, call);

    private void AddOrRemove(CallBackType type, ScriptFunction? call)
    {
        if (call != null)
            Add(type, call);
        else
            CallBack.RemoveLua(type);
    }
}
