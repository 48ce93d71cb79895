using System.Numerics;

namespace Ombrel.Engine;

/// <summary>
/// One pointer as it is now: each finger and each mouse button has its own, which lives from event to event. Places are
/// pixels from the lower left.
/// </summary>
public sealed class PointerData(int pointerId = 0, PointerButton button = PointerButton.Left)
{
    /// <summary>The finger; 0 is the mouse.</summary>
    public int PointerId { get; } = pointerId;

    public PointerButton Button { get; } = button;

    public Vector2 Position { get; set; }

    /// <summary>Since the last frame.</summary>
    public Vector2 Delta { get; set; }

    public Vector2 PressPosition { get; set; }

    /// <summary>Steps of the wheel; y is positive away from the player.</summary>
    public Vector2 ScrollDelta { get; set; }

    /// <summary>The topmost graphic under the pointer.</summary>
    public PointerHit? Hit { get; internal set; }

    /// <summary>The object that took the press.</summary>
    public SceneObject? Pressed { get; internal set; }

    /// <summary>The object that takes the drag.</summary>
    public SceneObject? Dragged { get; internal set; }

    public bool IsDragging { get; internal set; }

    /// <summary>Through which the pressed object is seen, or else the one under the pointer.</summary>
    public Camera? Camera { get; set; }

    internal SceneObject? ClickTarget;
    internal readonly List<SceneObject> Entered = [];
}
