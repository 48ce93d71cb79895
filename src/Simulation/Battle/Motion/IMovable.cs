namespace CSCommon.Motion;

/// <summary>Something that <see cref="MotionProxy"/> can move. Movable things are ordered by their id.</summary>
public interface IMovable : IComparable
{
    uint Id { get; set; }

    /// <summary>False while a movement of the thing is registered.</summary>
    bool IsStatic { get; set; }

    fix3 Position { get; set; }

    fix Rotation { get; set; }

    /// <summary>World units a second.</summary>
    fix Speed { get; }

    /// <summary>The margin kept from the border of the map.</summary>
    fix Radius { get; }

    bool IgnoreMapLimit { get; set; }
}
