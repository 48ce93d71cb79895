namespace CSCommon.Stage;

/// <summary>The part of the ground that a still camera shows, and that groups may not leave.</summary>
public sealed class RestrictArea
{
    private RectFix _area;

    public void Set(fix2 center, fix2 size) => _area = new(center - size * fix.Half, size);

    /// <summary>The nearest place where the whole group is inside. One that is too wide stands at the lower edge.</summary>
    public fix3 Clamp(GroupData group, fix3 position) => new(
        Clamp(position.x, group.Radius, _area.x, _area.XMax), position.y, Clamp(position.z, group.Radius, _area.y, _area.YMax));

    private static fix Clamp(fix value, fix radius, fix min, fix max)
    {
        if (value - radius < min)
            return min + radius;
        return value + radius > max ? max - radius : value;
    }
}
