/*
 * Turns pointer input into clicks, presses and long presses for script listeners and C# actions.
 * The first use of EventTrigger ties the pointer methods to a UiEventTrigger; from then on input
 * runs through PointerDown, PointerUp or PointerClick to the listeners kept in the trigger.
 * OnFrame does what depends on time: it ends the pause after a click and fires long presses. The
 * two sides share _onDownTime, which PointerDown sets and PointerUp clears; 0 means that no press
 * is being timed.
 */
using System.Numerics;

namespace ClientOnly.UI;

/// <summary>
/// A button whose clicks and long presses reach the scripts. A tutorial can take a click or press over: it then gets the
/// usual function along and decides itself whether to call it.
/// </summary>
public partial class UiButton : Button, IUiBase
{
    /// <summary>
    /// Null until EventTrigger is first used. OnPointerClick looks at this field and not at the
    /// property, as the property would create the trigger.
    /// </summary>
    private UiEventTrigger? _eventTrigger;
    /// <summary>
    /// Set only by FitClickArea. It may sit on a child, where IsInClickArea wouldn't look for it
    /// otherwise.
    /// </summary>
    private PolygonArea? _fittedArea;
    /// <summary>
    /// Both are values of Clock.Time, not durations.
    /// </summary>
    private float _clickTime, _onDownTime;
    /// <summary>
    /// True from a click of an Interva button until its pause is over.
    /// </summary>
    private bool _clickTimerStart;
    private int _multiStateIndex;

    [Stored] public ButtonType ButtonType { get; set; }

    /// <summary>Seconds after a click in which <see cref="ButtonType.Interva"/> takes no other.</summary>
    [Stored] public float ClickInterva { get; set; }

    /// <summary>It is grey meanwhile.</summary>
    [Stored] public bool IsGray { get; set; } = true;

    /// <summary>Seconds until a press is a long one; 0 knows no long presses.</summary>
    [Stored] public float LongPressOnTime { get; set; }

    [Stored] public int SoundId { get; set; }

    /// <summary>Only one of these is shown at a time.</summary>
    [Stored] public List<SceneObject> StateObjList { get; set; } = new(4);

    /// <summary>The area that takes clicks keeps its own shape instead of getting the button's.</summary>
    [Stored] public bool CustomPolygon { get; set; }

    public UiBase UIBase => SceneObject.GetOrAddComponent<UiBase>();

    public UiImage? ButtonImage => GetComponent<UiImage>();

    /// <summary>
    /// Looked up once and kept; a destroyed text is looked up again. Hidden ones count too.
    /// </summary>
    public UiText? ButtonText => field.Alive() ? field : field = SceneObject.GetComponentInChildren<UiText>(includeInactive: true);

    /// <summary>The area that takes clicks; without one all of the button does.</summary>
    public PolygonArea? PolygonCollider2D => field.Alive() ? field : field = SceneObject.GetComponentInChildren<PolygonArea>();

    /// <summary>Takes input while everything else is closed.</summary>
    public bool IsGuideUI
    {
        get;
        set
        {
            Log.Info("标记Button为引导UI:" + Name);
            field = value;
        }
    }

    /// <summary>From its first use on, all input comes through it.</summary>
    public UiEventTrigger EventTrigger
    {
        get
        {
            if (_eventTrigger.Alive())
                return _eventTrigger;
            // A trigger that is already on the object is used again, and its pointer actions are
            // replaced by this button's.
            _eventTrigger = SceneObject.GetOrAddComponent<UiEventTrigger>();
            _eventTrigger.OnPointerClickAction = PointerClick;
            _eventTrigger.OnPointerEnterAction = PointerEnter;
            _eventTrigger.OnPointerExitAction = PointerExit;
            _eventTrigger.OnPointerDownAction = PointerDown;
            _eventTrigger.OnPointerUpAction = PointerUp;
            _eventTrigger.OnPointerMoveAction = Move;
            return _eventTrigger;
        }
    }

    /// <summary>
    /// Asked when a click listener is set, so the type has to be set first: on a pure long-press
    /// button the listener is dropped without notice.
    /// </summary>
    private bool TakesClicks => ButtonType is not (ButtonType.LongPressOn or ButtonType.LongPressOnLoop);

    /// <summary>
    /// These types can't click through PointerClick, as a release may also end a long press.
    /// PointerUp decides for them.
    /// </summary>
    private bool ClicksOnRelease => ButtonType is ButtonType.ClickAndLongPressOn or ButtonType.ClickAndLongPressOnLoop;

    public void SetButtonType(int type) => ButtonType = (ButtonType)type;

    public void SetClickInterval(float seconds) => ClickInterva = seconds;

    public void SetLongPressOnTime(float seconds) => LongPressOnTime = seconds;

    /// <summary>
    /// Creates the trigger if there is none yet, even when it is only to be closed.
    /// </summary>
    public void SetEventTrigger(bool open) => EventTrigger.OpenEventTrigger = open;

    public void SetLuaClickListener(ScriptFunction? call, bool isGuide = false)
    {
        if (TakesClicks)
            EventTrigger.onClickListener(call, isGuide);
    }

    public void SetClickListener(Action? call)
    {
        if (TakesClicks)
            EventTrigger.onClickListener(call);
    }

    public void SetLuaDownListener(ScriptFunction? call, bool isGuide = false) => EventTrigger.onDownListener(call, isGuide);

    public void SetLuaUpListener(ScriptFunction? call, bool isGuide = false) => EventTrigger.onUpListener(call);

    public void SetLuaLongPressListener(ScriptFunction? call, bool isGuide = false) => EventTrigger.onLongPressListener(call);

    public void SetLuaMoveListener(ScriptFunction? call, bool isGuide = false) => EventTrigger.onMoveListener(call);

    public void SetLuaEnterListener(ScriptFunction? call, bool isGuide = false) => EventTrigger.onEnterListener(call);

    public void SetLuaExitListener(ScriptFunction? call, bool isGuide = false) => EventTrigger.onExitListener(call);

    public void SetDownListener(Action? call, bool isGuide = false) => EventTrigger.onDownListener(call);

    public void SetUpListener(Action? call, bool isGuide = false) => EventTrigger.onUpListener(call);

    public void SetLongPressListener(Action? call, bool isGuide = false) => EventTrigger.onLongPressListener(call);

    public void SetMoveListener(Action? call, bool isGuide = false) => EventTrigger.onMoveListener(call);

    public void SetEnterListener(Action? call, bool isGuide = false) => EventTrigger.onEnterListener(call);

    public void SetExitListener(Action? call, bool isGuide = false) => EventTrigger.onExitListener(call);

    /// <summary>As if it had been clicked, whether or not it is open.</summary>
    public void TriggerButtonClickEvent()
    {
        // Reaches the script listeners only. Neither the C# actions nor a tutorial's listener are
        // called, and no sound is played.
        EventTrigger.CallLua(CallBackType.EventOnClick, ScriptValue.Host(this));
        EventTrigger.CallLua(CallBackType.EventOnUp, ScriptValue.Host(this));
    }

    /// <summary>A list around it is being dragged.</summary>
    public bool IsDragList()
    {
        // Begins with the button itself and goes up to the top, so any list further out counts,
        // not just the nearest.
        for (Transform? node = Transform; node != null; node = node.Parent)
        {
            if (node.SceneObject.GetComponent<UiScrollView>() is { m_IsDrag: true })
                return true;
        }
        return false;
    }

    /// <summary>
    /// Without an area of at least three points there is nothing to test, and the whole button
    /// counts.
    /// </summary>
    public bool IsInClickArea()
    {
        // One below it that wasn't fitted to it belongs to another button.
        if ((_fittedArea.Alive() ? _fittedArea : GetComponent<PolygonArea>()) is not { Points.Length: > 2 } area)
            return true;
        InputState input = Platform.Input;
        // The first touch goes before the mouse.
        Vector2 point = input.Touches.Count > 0 ? input.Touches[0].Position : input.MousePosition;
        Camera? camera = SceneObject.GetComponentInParent<Canvas>()?.EventCamera;
        if (!RectTransform.ScreenToLocal(point, camera, out Vector2 local))
            return false;
        // The point goes from the screen to the button's own plane and from there to the world,
        // because the area is asked with world coordinates.
        Vector3 world = Transform.TransformPoint(new(local, 0f));
        return area.Contains(new(world.X, world.Y));
    }

    /// <summary>Makes the area that takes clicks as large as the button, unless it has a shape of its own.</summary>
    internal void FitClickArea()
    {
        if (CustomPolygon || PolygonCollider2D is not { } area)
            return;
        // Remembered so that IsInClickArea also accepts an area on a child.
        _fittedArea = area;
        Vector2 half = RectTransform.Rect.Size / 2;
        // The corners run around the edge from the top left. A button of 100 by 40 gives (-50,
        // 20), (50, 20), (50, -20) and (-50, -20).
        area.Points = [new(-half.X, half.Y), half, new(half.X, -half.Y), -half];
    }

    /// <summary>Once there is a trigger, clicks come through it.</summary>
    public sealed override void OnPointerClick(PointerData e)
    {
        // PointerClick calls the base method itself, so calling it here as well would handle one
        // click twice.
        if (!_eventTrigger.Alive())
            base.OnPointerClick(e);
    }

    public virtual void PointerClick(PointerData e, bool enable)
    {
        // The pattern binds more tightly than &&, so the area is checked for both types.
        if (ButtonType is ButtonType.Click or ButtonType.Interva && IsInClickArea())
        {
            if (ButtonType == ButtonType.Interva)
            {
                // Leaves the method altogether, so the base class doesn't get this click either.
                if (_clickTimerStart)
                    return;
                // Comes before Click, so listeners find the pause already running.
                StartInterval();
            }
            if (IsGuideUI || enable)
                Click();
        }
        base.OnPointerClick(e);
    }

    public virtual void PointerDown(PointerData e, bool enable)
    {
        // A guide button skips both checks, that of the trigger and that of the area.
        if (!IsGuideUI && !(enable && IsInClickArea()))
            return;
        // Noted before a tutorial can take the press over, so long presses are timed even then.
        if (LongPressOnTime > 0f)
            _onDownTime = Clock.Time;
        PlayPressSound();
        // When a tutorial takes the press, the usual listeners are left out here.
        if (EventTrigger.TryCallGuide(CallBackType.EventOnDownGuide, CallBackType.EventOnDown, ScriptValue.Host(this)))
            return;
        EventTrigger.CallLua(CallBackType.EventOnDown, ScriptValue.Host(this));
        EventTrigger.OnDownAction?.Invoke();
    }

    public virtual void PointerUp(PointerData e, bool enable)
    {
        if (!IsDragList() && (IsGuideUI || enable))
        {
            // In ClickAndLongPressOn a long press has already set the time to 0, so letting go
            // after one is no click. A short press still has its time and clicks, if the pointer
            // is still inside the area.
            if (ClicksOnRelease && _onDownTime > 0f && LongPressOnTime > 0f && IsInClickArea())
                Click();
            EventTrigger.CallLua(CallBackType.EventOnUp, ScriptValue.Host(this));
            EventTrigger.OnUpAction?.Invoke();
        }
        // Done even when the release is ignored, as OnFrame would otherwise go on timing a press
        // that has ended.
        _onDownTime = 0f;
    }

    public virtual void PointerEnter(PointerData e, bool enable)
    {
        if (!enable)
            return;
        EventTrigger.CallLua(CallBackType.EventOnEnter);
        EventTrigger.OnEnterAction?.Invoke();
    }

    public virtual void PointerExit(PointerData e, bool enable)
    {
        if (!enable)
            return;
        EventTrigger.CallLua(CallBackType.EventOnExit);
        EventTrigger.OnExitAction?.Invoke();
    }

    public virtual void Move(MoveEvent e, bool enable)
    {
        if (!enable)
            return;
        // Scripts get the direction as a number and the movement as a vector with a Z of 0.
        EventTrigger.CallLua(CallBackType.EventOnMove, (int)e.Direction, new Vector3(e.Vector, 0f));
        EventTrigger.OnMoveAction?.Invoke();
    }

    /// <summary>The end of a press doesn't reach a hidden button; a press that still lasts goes on.</summary>
    protected override void OnEnabled()
    {
        foreach (Touch touch in Platform.Input.Touches)
        {
            // One finger still on the screen is enough to keep the press time. With a mouse there
            // are no touches, so the time is cleared.
            if (touch.Phase is not (TouchPhase.Ended or TouchPhase.Canceled))
                return;
        }
        _onDownTime = 0f;
    }

    protected override void OnFrame()
    {
        if (ButtonType == ButtonType.Interva)
            CheckInterval();
        if (LongPressOnTime > 0f)
            CheckLongPress();
    }

    private void Click()
    {
        // True means that a tutorial has taken the click, and then neither script listener nor C#
        // action is called from here.
        if (EventTrigger.TryCallGuide(CallBackType.EventOnClickGuide, CallBackType.EventOnClick, ScriptValue.Host(this)))
            return;
        EventTrigger.CallLua(CallBackType.EventOnClick, ScriptValue.Host(this));
        EventTrigger.OnClickAction?.Invoke();
    }

    private void StartInterval()
    {
        (_clickTime, _clickTimerStart) = (Clock.Time, true);
        // Closes the trigger until CheckInterval opens it again.
        SetEventTrigger(false);
        if (IsGray)
            SetBtnGray();
    }

    private void CheckInterval()
    {
        // After a click at 10 with an interval of 0.5 the button is still closed at 10.5 and opens
        // in the first frame after that. A negative interval keeps it closed.
        if (!_clickTimerStart || ClickInterva < 0f || Clock.Time - _clickTime <= ClickInterva)
            return;
        _clickTimerStart = false;
        SetEventTrigger(true);
        ButtonImage?.RestoreMaterial();
    }

    private void CheckLongPress()
    {
        // A press at 2 with a LongPressOnTime of 0.5 fires in the first frame after 2.5. While a
        // list is dragged nothing fires, but the time stays.
        if (_onDownTime <= 0f || Clock.Time - _onDownTime <= LongPressOnTime || IsDragList())
            return;
        bool repeats = ButtonType is ButtonType.LongPressOnLoop or ButtonType.ClickAndLongPressOnLoop;
        // Repeating types start timing anew from this frame, so the next call comes after another
        // full LongPressOnTime. For the others 0 ends it, and one press gives one call.
        _onDownTime = repeats ? Clock.Time : 0f;
        EventTrigger.CallLua(CallBackType.EventOnLongPress, ScriptValue.Host(this));
        EventTrigger.OnLongPressAction?.Invoke();
    }
}
