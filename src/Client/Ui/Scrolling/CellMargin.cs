namespace ClientOnly.UI;

/// <summary>Added to the places of all cells; opposite sides count as their sum.</summary>
public sealed class CellMargin
{
    public int Left { get; set; }

    public int Right { get; set; }

    public int Top { get; set; }

    public int Bottom { get; set; }

    internal int Across => Left + Right;

    internal int Along => Top + Bottom;
}
