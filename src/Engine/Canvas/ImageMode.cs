namespace Ombrel.Engine;

public enum ImageMode
{
    Simple,

    /// <summary>The sprite's border keeps its size, the rest is stretched.</summary>
    Sliced,

    /// <summary>The rest is repeated instead.</summary>
    Tiled,

    /// <summary>Shows a part, as a bar or a clock hand does.</summary>
    Filled,
}
