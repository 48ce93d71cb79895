namespace ClientOnly.UI;

/// <summary>What a pointer did, by the scripts' numbers.</summary>
public enum InputType
{
    OnTouchBegin,

    /// <summary>Held still for a while.</summary>
    OnLongPress,

    OnMoveBegin,

    /// <summary>In each frame of a move.</summary>
    OnMove,

    OnMoveEnd,
    OnClick,

    /// <summary>The last one of each press.</summary>
    OnTouchEnd,

    /// <summary>Two fingers or the wheel.</summary>
    OnScale,

    OnEndLongPress,
    OnDoubleClick,
}
