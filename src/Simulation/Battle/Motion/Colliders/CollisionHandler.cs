namespace CSCommon.Motion;

/// <summary>Pushes units out of obstacles and apart.</summary>
public class CollisionHandler
{
    /// <summary>A process-wide switch for developers.</summary>
    public static bool Enabled = true;

    public enum Shape
    {
        None = 0,
        Circle = 1,
        Box = 2,
        RotatedBox = 3,
    }

    // TODO maps
    /// <summary>Whether a circle meets an obstacle.</summary>
    public bool IsCollision(fix3 point, fix radius) => false;
}
