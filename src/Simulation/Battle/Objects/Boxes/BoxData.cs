namespace CSCommon.Box.Data;

/// <summary>A treasure box on the battlefield.</summary>
public class BoxData : IPickUpAble, IMovable
{
    public int TipsId { get; set; }
    public BoxConfig Config { get; set; } = null!;

    /// <summary>Seconds left, for a box that doesn't stay.</summary>
    public fix LifeTime { get; set; }

    public uint Id { get; set; }
    public bool IsStatic { get; set; }
    public fix3 Position { get; set; }
    public fix Rotation { get; set; }
    public fix Speed { get; set; }
    public fix Radius { get; set; }
    public bool IgnoreMapLimit { get; set; }

    public int CompareTo(object? obj) => obj == null ? 1 : Id.CompareTo(((IMovable)obj).Id);
}
