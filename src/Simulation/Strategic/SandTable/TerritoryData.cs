using System.Numerics;

namespace ClientOnly.SandTable.Data;

/// <summary>The tiles around a city that take its owner's colour.</summary>
public sealed class TerritoryData
{
    public const int Columns = 3;

    public TerritoryData(RowCells cells)
    {
        BuildingId = cells.Int(0);
        if (cells.Floats(1) is [var red, var green, var blue])
            Color = new(red, green, blue, 0f);
        int[] numbers = cells.Ints(2) ?? [];
        Tiles = new (int, int)[numbers.Length / 2];
        for (int i = 0; i < Tiles.Length; i++)
            Tiles[i] = (numbers[2 * i], numbers[2 * i + 1]);
    }

    public int BuildingId { get; }
    public Vector4 Color { get; }
    public (int X, int Y)[] Tiles { get; }
}
