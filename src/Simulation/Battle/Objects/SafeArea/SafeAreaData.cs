namespace CSCommon.SafeArea;

/// <summary>One phase of a safe area.</summary>
public class SafeAreaData
{
    /// <summary>Which borders a rectangle keeps while it shrinks. Two opposite ones cancel out.</summary>
    [Flags]
    public enum DirectionEnum
    {
        None = 0,

        /// <summary>The border at the smaller z.</summary>
        Up = 1,

        /// <summary>The border at the larger z.</summary>
        Down = 2,

        /// <summary>The border at the smaller x.</summary>
        Left = 4,

        /// <summary>The border at the larger x.</summary>
        Right = 8,
    }

    public SafeAreaData(RowCells row)
    {
        Id = row.Int(0);
        Time = row.Fix(1);
        Direction = (DirectionEnum)row.Int(2);
        Size = row.Fix2(3);
        ScaleTime = row.Fix(4);
        Radius = Size.x * fix.Half;
    }

    public int Id { get; }

    /// <summary>When the phase begins, in seconds of the zone's clock; the first one begins with the battle.</summary>
    public fix Time { get; }

    /// <summary>The full size; x is a circle's diameter.</summary>
    public fix2 Size { get; }

    public fix Radius { get; }

    /// <summary>How long the area takes to reach the size.</summary>
    public fix ScaleTime { get; }

    public DirectionEnum Direction { get; }
}
