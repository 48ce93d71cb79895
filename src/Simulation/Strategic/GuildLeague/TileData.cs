using System.Numerics;

namespace CSCommon.GuildLeague.Data;

/// <summary>A tile of the league's map. A build has the number of its tile.</summary>
public sealed class TileData(RowCells cells)
{
    public const int Columns = 3;

    public int Id { get; } = cells.Int(0);

    /// <summary>Column and row; odd rows are shifted half a tile to the right.</summary>
    public int[] TilePos { get; } = cells.Ints(1) is { Length: >= 2 } place ? place : throw new FormatException("no column and row");

    public Vector3 Position { get; } = cells.Floats(2) is [var x, var y, ..] ? new(x, y, 0f) : throw new FormatException("no position");
}
