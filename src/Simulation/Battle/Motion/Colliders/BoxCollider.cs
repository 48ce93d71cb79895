namespace CSCommon.Motion;

/// <summary>A rectangular obstacle, along the axes of the map or turned.</summary>
public class BoxCollider : ICollider
{
    private RectFix _bounds;
    private fix2 _size;
    private fix2 _halfSize;
    private fix2 _right;
    private bool _isObb;

    public uint Id { get; set; }

    public bool IsStatic { get; set; }

    public fix3 Position { get; set; }

    public fix Rotation { get; set; }

    public bool IgnoreMapLimit { get; set; }

    public object? Parent { get; set; }

    public fix Speed => fix.Zero;

    public fix Radius => fix.Zero;

    public fix ColliderRadius => fix.Zero;

    public bool DisabledCollision => false;

    public RectFix Bounds => _bounds;

    /// <summary>Whether the box is turned.</summary>
    public bool IsObb => _isObb;

    public fix2 HalfSize => _halfSize;

    /// <summary>The direction of the box's own x axis, of length 1; zero for a box along the axes of the map.</summary>
    public fix2 Right => _right;

    /// <summary>A turned box is filed under its unturned rectangle: what reaches beyond it is not found there.</summary>
    public void Init(fix3 center, fix2 size, fix2 right)
    {
        Position = center;
        _size = size;
        _halfSize = size * fix.Half;
        _right = right;
        _isObb = right != fix2.zero;
        IsStatic = true;
        _bounds = new RectFix(new fix2(center.x - _halfSize.x, center.z - _halfSize.y), _size);
    }

    public int CompareTo(object? other) => Id.CompareTo(((IMovable)other!).Id);
}
