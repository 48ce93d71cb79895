namespace CSCommon.Prop.Data;

/// <summary>A prop that flies or lies on the map.</summary>
public class PropData(DropData drop) : IMovable
{
    public DropData Drop { get; } = drop;
    public uint Id { get; set; }

    /// <summary>The group that it flies to; none while it lies there for anybody.</summary>
    public GroupData? Owner { get; set; }

    /// <summary>The part of each attacker in the gain.</summary>
    public SortedDictionary<GroupData, fix> ShareWeight { get; } = [];

    public int Count { get; set; } = 1;
    public bool IsStatic { get; set; } = true;
    public fix3 Position { get; set; }
    public fix Rotation { get; set; }
    public fix Speed { get; set; }
    public fix Radius => fix.One;
    public bool IgnoreMapLimit { get; set; }

    public int CompareTo(object? obj) => obj == null ? 1 : Id.CompareTo(((IMovable)obj).Id);
}
