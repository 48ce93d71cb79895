namespace Ombrel.Engine;

/// <summary>Where something stands in a larger rectangle. The numbers are stored and used by scripts.</summary>
public enum Alignment
{
    UpperLeft, UpperCenter, UpperRight,
    MiddleLeft, MiddleCenter, MiddleRight,
    LowerLeft, LowerCenter, LowerRight,
}
