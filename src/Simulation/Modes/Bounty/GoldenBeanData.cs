namespace CSCommon.Reward.Data;

/// <summary>A golden bean that has left its troop.</summary>
public class GoldenBeanData : IPickUpAble, IMovable
{
    /// <summary>Counts from 1 in every battle.</summary>
    public uint Id { get; set; }

    public bool IsStatic { get; set; }
    public fix3 Position { get; set; }
    public fix Rotation { get; set; }

    /// <summary>Of the flight to its owner.</summary>
    public fix Speed { get; set; }

    public fix Radius => fix.One;
    public bool IgnoreMapLimit { get; set; }

    /// <summary>The troop that it flies to.</summary>
    public TroopData? Owner { get; set; }

    /// <summary>Still in the air after its troop's death: nobody can have it yet.</summary>
    public bool IsWatingBorn { get; set; }

    public int CompareTo(object? other) => other is IMovable movable ? Id.CompareTo(movable.Id) : 1;
}
