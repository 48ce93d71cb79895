namespace Motion;

/// <summary>The shape of a movement.</summary>
public enum Pattern
{
    /// <summary>Keeps going at the thing's speed until it is stopped.</summary>
    Direction = 0,

    /// <summary>A distance in a given time, with easing.</summary>
    Straight = 1,

    /// <summary>To a point, accelerating, with a sideways drift that fades.</summary>
    Curve = 2,

    /// <summary>After a moving target, accelerating.</summary>
    Chase = 3,

    /// <summary>Around a target until it is stopped.</summary>
    Satellite = 4,

    /// <summary>To a point at the thing's speed.</summary>
    Destination = 5,

    /// <summary>Along an arc to a point in a given time.</summary>
    Parabola = 6,
}
