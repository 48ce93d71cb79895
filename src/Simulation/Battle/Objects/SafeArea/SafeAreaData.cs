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

    private int _id;
    private fix _time;
    private fix2 _size;
    private fix _radius;
    private fix _scaleTime;
    private DirectionEnum _direction;

    public SafeAreaData(string[] row) => InitWithConfig(row);

    public int Id => _id;

    /// <summary>When the phase begins, in seconds of the zone's clock; the first one begins with the battle.</summary>
    public fix Time => _time;

    /// <summary>The full size; x is a circle's diameter.</summary>
    public fix2 Size => _size;

    public fix Radius => _radius;

    /// <summary>How long the area takes to reach the size.</summary>
    public fix ScaleTime => _scaleTime;

    public DirectionEnum Direction => _direction;

    private void InitWithConfig(string[] row)
    {
        StringUtils.Parse(row[0], out _id);
        StringUtils.Parse(row[1], out _time);
        StringUtils.Parse(row[2], out int direction);
        _direction = (DirectionEnum)direction;
        StringUtils.Parse(row[3], out _size);
        StringUtils.Parse(row[4], out _scaleTime);
        _radius = _size.x * fix.Half;
    }
}
