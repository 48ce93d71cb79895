namespace CSCommon.UnitsAI;

/// <summary>Which cells of the map are taken, and which free one near a goal is closest to a start. The program itself doesn't use it.</summary>
public class MapGrid
{
    /// <summary>Edge of a cell.</summary>
    public static readonly fix GridSize = fix.Half;

    private int[,]? _gridArray;
    private int _rowCount;
    private int _colCount;

    /// <summary>Frees all cells of a map.</summary>
    public void Reset(fix2 mapSize)
    {
        _colCount = fix.FloorToInt(mapSize.x / GridSize);
        _rowCount = fix.FloorToInt(mapSize.y / GridSize);
        if (_gridArray != null && _gridArray.GetLength(0) == _rowCount && _gridArray.GetLength(1) == _colCount)
            ClearGrid();
        else
            _gridArray = new int[_rowCount, _colCount];
    }

    public void ClearGrid()
    {
        if (_gridArray != null)
            Array.Clear(_gridArray);
    }

    public bool OutOfRange(int row, int col) => row < 0 || col < 0 || row >= _rowCount || col >= _colCount;

    /// <summary>Takes the point's cell if it is free; else the cell is (-1, -1).</summary>
    public bool Occupy(fix3 point, out int row, out int col)
    {
        (row, col) = CellOf(point);
        if (IsFree(row, col))
        {
            _gridArray![row, col] = 1;
            return true;
        }
        row = col = -1;
        return false;
    }

    public void Occupy(int row, int col)
    {
        if (IsFree(row, col))
            _gridArray![row, col] = 1;
    }

    public void Release(ref int row, ref int col)
    {
        if (OutOfRange(row, col))
            return;
        _gridArray![row, col] = 0;
        row = col = -1;
    }

    /// <summary>
    /// Of the free cells around the end, no farther from it than one distance and farther than the other, the one with
    /// the fewest steps to the start. The first of equals wins, by row and column. The cell stays free.
    /// </summary>
    public bool FindFreePoint(
        fix3 start, fix3 end, fix maxDistance, fix minDistance, out int row, out int col, out fix3 result)
    {
        row = col = -1;
        result = fix3.zero;
        (int startRow, int startCol) = CellOf(start);
        (int endRow, int endCol) = CellOf(end);
        int minCells = fix.RoundToInt(minDistance / GridSize);
        int maxCells = fix.FloorToInt(maxDistance / GridSize);
        if (OutOfRange(endRow, endCol) || maxCells < 1)
            return false;

        fix maxSquared = maxDistance * maxDistance;
        int best = int.MaxValue;
        for (int i = 1 - maxCells; i < maxCells; i++)
        {
            for (int j = 1 - maxCells; j < maxCells; j++)
            {
                if ((i == 0 && j == 0) || (int.Abs(i) <= minCells && int.Abs(j) <= minCells) || !IsFree(endRow + i, endCol + j))
                    continue;
                int steps = int.Abs(endRow + i - startRow) + int.Abs(endCol + j - startCol);
                if (steps >= best || (PointOf(endRow + i, endCol + j) - end).lengthSquared > maxSquared)
                    continue;
                row = endRow + i;
                col = endCol + j;
                best = steps;
            }
        }
        if (best == int.MaxValue)
            return false;
        result = PointOf(row, col);
        return true;
    }

    private bool IsFree(int row, int col) => !OutOfRange(row, col) && _gridArray![row, col] == 0;

    private static (int Row, int Col) CellOf(fix3 point) =>
        (fix.FloorToInt(point.z / GridSize), fix.FloorToInt(point.x / GridSize));

    private static fix3 PointOf(int row, int col) => new(col * GridSize, fix.Zero, row * GridSize);
}
