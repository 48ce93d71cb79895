namespace CSCommon.Utilities;

/// <summary>
/// A rectangle on the battle's ground: x and y hold the world x and z. A maximum follows its minimum and size,
/// never the other way round.
/// </summary>
public struct RectFix
{
    private fix _xMin;
    private fix _yMin;
    public fix XMax;
    public fix YMax;
    private fix _width;
    private fix _height;

    public RectFix(fix x, fix y, fix width, fix height)
    {
        _xMin = x;
        _yMin = y;
        _width = width;
        _height = height;
        XMax = x + width;
        YMax = y + height;
    }

    public RectFix(fix2 position, fix2 size) : this(position.x, position.y, size.x, size.y)
    {
    }

    public static RectFix Zero => default;

    public fix x
    {
        readonly get => _xMin;
        set
        {
            _xMin = value;
            XMax = value + _width;
        }
    }

    public fix y
    {
        readonly get => _yMin;
        set
        {
            _yMin = value;
            YMax = value + _height;
        }
    }

    public fix width
    {
        readonly get => _width;
        set
        {
            _width = value;
            XMax = _xMin + value;
        }
    }

    public fix height
    {
        readonly get => _height;
        set
        {
            _height = value;
            YMax = _yMin + value;
        }
    }

    public fix2 position
    {
        readonly get => new(_xMin, _yMin);
        set => (x, y) = (value.x, value.y);
    }

    public fix2 size
    {
        readonly get => new(_width, _height);
        set => (width, height) = (value.x, value.y);
    }

    public readonly fix2 center => new(_xMin + _width / fix.Two, _yMin + _height / fix.Two);

    /// <summary>The minimum edges belong to the rectangle, the maximum edges do not.</summary>
    public readonly bool Contains(fix2 point) =>
        point.x >= _xMin && point.y >= _yMin && point.x < XMax && point.y < YMax;

    /// <summary>Rectangles that only touch overlap.</summary>
    public readonly bool Overlaps(in RectFix other) =>
        other._xMin <= XMax && other.XMax >= _xMin && other._yMin <= YMax && other.YMax >= _yMin;

    public override readonly string ToString() => $"x:{_xMin}, y:{_yMin}, width:{_width}, height:{_height}";
}
