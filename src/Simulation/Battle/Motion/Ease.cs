namespace Motion;

public enum Ease
{
    None = 0,

    /// <summary>Fast start, slow end.</summary>
    Out = 1,

    /// <summary>Slow start, fast end.</summary>
    In = 2,

    Linear = 3,
}
