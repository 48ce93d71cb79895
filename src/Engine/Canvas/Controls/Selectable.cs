namespace Ombrel.Engine;

/// <summary>A control that shows whether it is under the pointer, pressed or closed, by the tint of one graphic.</summary>
public abstract class Selectable : RectComponent, IPointerPress, IPointerRelease, IPointerEnter, IPointerExit, ISelect, IMove
{
    private static readonly List<Selectable> Found = [];

    private Graphic? _target;
    private bool _isOver, _isPressed;

    [Stored]
    public bool Interactable
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            ShowState();
        }
    } = true;

    /// <summary>Without one set, the graphic on the same object.</summary>
    [Stored]
    public Graphic? TargetGraphic
    {
        get => _target.Alive() ? _target : _target = GetComponent<Graphic>();
        set => _target = value;
    }

    [Stored] public Color NormalColor { get; set; } = Color.White;
    [Stored] public Color HighlightedColor { get; set; } = new(0.96f, 0.96f, 0.96f);
    [Stored] public Color PressedColor { get; set; } = new(0.78f, 0.78f, 0.78f);
    [Stored] public Color DisabledColor { get; set; } = new(0.78f, 0.78f, 0.78f, 0.5f);
    [Stored] public float FadeSeconds { get; set; } = 0.1f;

    /// <summary>Open itself, and no group above closes it.</summary>
    public bool IsInteractable => Interactable && CanvasGroup.AllowsInput(Transform);

    public virtual void OnPointerPress(PointerData e)
    {
        if (e.Button != PointerButton.Left)
            return;
        _isPressed = true;
        ShowState();
    }

    public virtual void OnPointerRelease(PointerData e)
    {
        if (e.Button != PointerButton.Left)
            return;
        _isPressed = false;
        ShowState();
    }

    public virtual void OnPointerEnter(PointerData e)
    {
        _isOver = true;
        ShowState();
    }

    public virtual void OnPointerExit(PointerData e)
    {
        _isOver = false;
        ShowState();
    }

    public virtual void OnSelected() { }

    public virtual void OnDeselected() { }

    public virtual void OnMove(MoveEvent e) { }

    internal static void RefreshBelow(SceneObject root)
    {
        Found.Clear();
        root.GetComponentsInChildren(Found);
        for (int i = 0; i < Found.Count; i++)
            Found[i].ShowState();
    }

    private void ShowState(bool atOnce = false)
    {
        if (!IsRunning || TargetGraphic is not { } graphic)
            return;
        Color color = !IsInteractable ? DisabledColor : _isPressed ? PressedColor : _isOver ? HighlightedColor : NormalColor;
        graphic.FadeTint(color, atOnce ? 0f : FadeSeconds);
    }

    private protected override void OnRunningChanged(bool running)
    {
        _isOver = _isPressed = false;
        if (!running)
            PointerEvents.Forget(SceneObject);
        ShowState(atOnce: true);
    }
}
