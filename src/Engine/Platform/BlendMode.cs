namespace Ombrel.Engine;

public enum BlendMode
{
    Alpha, Additive, Multiply, Replace,

    /// <summary>Multiplies what a target holds by the drawn alpha.</summary>
    SoftMask,
}
