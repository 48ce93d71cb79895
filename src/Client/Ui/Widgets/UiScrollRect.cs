using System.Numerics;

namespace ClientOnly.UI;

/// <summary>Scrolls a content, tells the scripts of each move and the host when the content has come to rest.</summary>
public sealed class UiScrollRect : ScrollRect
{
    /// <summary>Squared: no move at all.</summary>
    private const float Near = 1e-10f;

    private readonly CallBackListener _callBackListener = new();
    private Action? _rollEndDelegate;
    private bool _isRoll;

    /// <summary>The vertical bar's handle always has this length.</summary>
    [Stored] public float verticalSize { get; set; }

    [Stored] public float horizontalSize { get; set; }

    /// <summary>Kept for the scripts.</summary>
    [Stored] public bool IsCanDrag { get; set; } = true;

    /// <summary>The content doesn't go to this place, and scripts hear nothing of it. (0, 0) is no such place.</summary>
    [Stored] public Vector2 vector2 { get; set; }

    public int m_InstanceId => InstanceId;

    public void SetContenPosChanageDelegate(ScriptFunction? call) =>
        _callBackListener.AddLua(CallBackType.ScrollRectContentChangeCall, InstanceId, call);

    public void SetRollEndDelegate(Action? call) => _rollEndDelegate = call;

    /// <summary>The content fills the view.</summary>
    public bool IsContentFull() => Axis is { } axis && Content.Alive() && View.Rect.Size[axis] <= Content.Rect.Size[axis];

    public float GetVerticalNormalizedPosition() => VerticalNormalizedPosition;

    /// <summary>What the view doesn't show, in steps of this length.</summary>
    public float GetViewWithContent(float moveValue) =>
        Axis is { } axis && Content.Alive() ? (Content.Rect.Size[axis] - View.Rect.Size[axis]) / moveValue : 0f;

    /// <summary>Its bars move it in this way, and scripts hear of that too.</summary>
    public override void SetNormalizedPosition(float value, int axis)
    {
        Vector2 before = Content?.AnchoredPosition ?? default;
        base.SetNormalizedPosition(value, axis);
        if (Content.Alive() && Vector2.DistanceSquared(before, Content.AnchoredPosition) >= Near)
            _callBackListener.CallLua(CallBackType.ScrollRectContentChangeCall, InstanceId);
    }

    protected override void SetContentPosition(Vector2 place)
    {
        if (vector2 != default && Vector2.DistanceSquared(place, vector2) < Near)
            return;
        base.SetContentPosition(place);
        _callBackListener.CallLua(CallBackType.ScrollRectContentChangeCall, InstanceId);
    }

    protected override void UpdateBars()
    {
        base.UpdateBars();
        if (VerticalBar.Alive())
            VerticalBar.Size = verticalSize;
        if (HorizontalBar.Alive())
            HorizontalBar.Size = horizontalSize;
    }

    protected override void OnFrame() => _isRoll |= Velocity != Vector2.Zero;

    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        if (!_isRoll || Velocity != Vector2.Zero)
            return;
        _isRoll = false;
        _rollEndDelegate?.Invoke();
    }

    protected override void OnDestroyed() => _callBackListener.Release();

    private int? Axis => Vertical ? 1 : Horizontal ? 0 : null;
}
