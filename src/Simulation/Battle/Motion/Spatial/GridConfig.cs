namespace CSCommon.Utilities;

/// <summary>A grid of equal cells on the ground; cell (0, 0) begins at the world's origin.</summary>
public class GridConfig
{
    public int gridWidth = 10;
    public int gridHeight = 18;
    public fix2 cellSize = new(fix.One, fix.One);

    /// <summary>Which point of a cell stands for it.</summary>
    public enum WorldCoordMode
    {
        Center = 0,
        BottomLeft = 1,
        TopRight = 2,
    }

    public Vector2Int GetGridCoord(fix2 center) => new(CellIndex(center.x, cellSize.x), CellIndex(center.y, cellSize.y));

    // Below zero an exact multiple of the cell size counts to the cell before it.
    private static int CellIndex(fix coordinate, fix size) =>
        coordinate >= fix.Zero ? fix.FloorToInt(coordinate / size) : -fix.FloorToInt(-coordinate / size) - 1;

    /// <summary>The cell with a row-major index, counted from the middle of the grid.</summary>
    public Vector2Int GetGridCoord(int index)
    {
        int row = Vector2Int.Divide(index, gridWidth);
        return new Vector2Int(index - row * gridWidth, row) - new Vector2Int(gridWidth / 2, gridHeight / 2);
    }

    public fix2 GetWorldCoord(int x, int y, WorldCoordMode mode)
    {
        fix2 corner = new(x * cellSize.x, y * cellSize.y);
        return mode switch
        {
            WorldCoordMode.Center => corner + cellSize / fix.Two,
            WorldCoordMode.TopRight => corner + cellSize,
            _ => corner,
        };
    }

    public fix2 GetWorldCoord(Vector2Int coord, WorldCoordMode mode) => GetWorldCoord(coord.x, coord.y, mode);

    /// <summary>The diagonal neighbour in a direction; a component of 0 counts as negative.</summary>
    public Vector2Int GetForwardCoord(fix2 pos, fix2 dir, out Vector2Int offset)
    {
        Vector2Int coord = GetGridCoord(pos);
        offset = dir == fix2.zero ? default : new(dir.x > fix.Zero ? 1 : -1, dir.y > fix.Zero ? 1 : -1);
        return coord + offset;
    }
}
