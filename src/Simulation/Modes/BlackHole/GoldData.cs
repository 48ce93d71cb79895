namespace CSCommon.BlackHole.Data;

/// <summary>A gold piece. It is found where it was laid out, also after it has flown.</summary>
public class GoldData(uint id, GoldConfig config, fix3 position) : IBounds, IMovable
{
    public GoldConfig Config { get; } = config;
    public RectFix Bounds { get; } = new(position.x - config.Radius, position.z - config.Radius, config.Width, config.Width);
    public object? Parent { get; set; }

    /// <summary>The hole that it flies to.</summary>
    public BlackHoleData? Owner { get; set; }

    /// <summary>False from its first flight on.</summary>
    public bool IsMoveEnd { get; set; } = true;

    public uint Id { get; set; } = id;
    public bool IsStatic { get; set; }
    public fix3 Position { get; set; } = position;
    public fix Rotation { get; set; }
    public fix Speed { get; set; }
    public fix Radius => fix.Zero;
    public bool IgnoreMapLimit { get; set; }

    public int CompareTo(object? obj) => Id.CompareTo((obj as IMovable)?.Id ?? 0);
}
