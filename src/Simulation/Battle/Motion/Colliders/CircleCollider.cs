namespace CSCommon.Motion;

/// <summary>A round obstacle.</summary>
public class CircleCollider : ICollider
{
    private RectFix _bounds;
    private fix _radius;

    public uint Id { get; set; }

    public bool IsStatic { get; set; }

    public fix3 Position { get; set; }

    public fix Rotation { get; set; }

    public bool IgnoreMapLimit { get; set; }

    public object? Parent { get; set; }

    public fix Speed => fix.Zero;

    public fix Radius => _radius;

    public fix ColliderRadius => _radius;

    public bool DisabledCollision => false;

    public RectFix Bounds => _bounds;

    public void Init(fix3 center, fix radius)
    {
        Position = center;
        _radius = radius;
        IsStatic = true;
        fix diameter = radius * fix.Two;
        _bounds = new RectFix(center.x - radius, center.z - radius, diameter, diameter);
    }

    public int CompareTo(object? other) => Id.CompareTo(((IMovable)other!).Id);
}
