using System.Numerics;

namespace Assets.PathFinding;

/// <summary>
/// The search of a grid. Costs are whole numbers, steps are tried in a fixed order, and of two equal ways the one
/// found first stays: every client finds the same way.
/// </summary>
internal sealed class PathSearch
{
    private const int StraightValue = 10;
    private const int DiagonalValue = 14;

    private readonly Cell[] _cells;
    private readonly byte[] _steps;
    private readonly int[] _offsets = new int[PathGrid.Direction.Length];

    /// <summary>The open cells as a heap by cost, from entry 1 on.</summary>
    private readonly (int F, int Cell)[] _open;
    private int _openCount;
    private uint _closedNum;

    private struct Cell
    {
        public int Row;
        public int Col;
        public int G;
        public int F;
        public int Parent;
        public int OpenIndex;

        /// <summary>Tells whether the current search has the cell open or is done with it.</summary>
        public uint CheckNum;
    }

    /// <summary><paramref name="steps"/> has one bit for each direction that leads on from a cell.</summary>
    public PathSearch(int colCount, byte[] steps)
    {
        _steps = steps;
        _cells = new Cell[steps.Length];
        _open = new (int, int)[steps.Length + 1];
        for (int i = 0; i < _cells.Length; i++)
            (_cells[i].Row, _cells[i].Col) = (i / colCount, i % colCount);
        for (int i = 0; i < _offsets.Length; i++)
            _offsets[i] = PathGrid.Direction[i].y * colCount + PathGrid.Direction[i].x;
    }

    public int ParentOf(int cell) => _cells[cell].Parent;

    public bool Find(int start, int target)
    {
        // New marks make all cells fresh: even ones for closed cells, odd ones for open cells.
        _closedNum += 2;
        _openCount = 1;
        _cells[start].G = 0;
        Append(start, Estimate(_cells[start].Row, _cells[start].Col, _cells[target]));
        while (_openCount > 1)
        {
            int cell = _open[1].Cell;
            if (cell == target)
                return true;
            RemoveFirst();
            _cells[cell].CheckNum = _closedNum;
            Expand(cell, _cells[target]);
        }
        return false;
    }

    private static int Estimate(int row, int col, in Cell target) =>
        (int.Abs(target.Row - row) + int.Abs(target.Col - col)) * StraightValue;

    private void Expand(int cell, in Cell target)
    {
        Cell from = _cells[cell];
        uint openNum = _closedNum + 1;
        for (uint steps = _steps[cell]; steps != 0; steps &= steps - 1)
        {
            int direction = BitOperations.TrailingZeroCount(steps);
            int next = cell + _offsets[direction];
            ref Cell to = ref _cells[next];
            if (to.CheckNum == _closedNum)
                continue;

            // Every second direction is a diagonal.
            int g = from.G + ((direction & 1) == 0 ? StraightValue : DiagonalValue);
            int f = g + Estimate(to.Row, to.Col, target);
            bool isOpen = to.CheckNum == openNum;
            if (isOpen && f >= to.F)
                continue;
            to.Parent = cell;
            to.G = g;
            if (isOpen)
            {
                to.F = f;
                SiftUp(to.OpenIndex, (f, next));
            }
            else
            {
                to.CheckNum = openNum;
                Append(next, f);
            }
        }
    }

    private void Append(int cell, int f)
    {
        _cells[cell].F = f;
        SiftUp(_openCount++, (f, cell));
    }

    private void SiftUp(int index, (int F, int Cell) entry)
    {
        for (; index > 1 && entry.F < _open[index / 2].F; index /= 2)
            Place(_open[index / 2], index);
        Place(entry, index);
    }

    private void RemoveFirst()
    {
        int count = --_openCount;
        (int F, int Cell)[] open = _open;
        (int F, int Cell) entry = open[count];
        // The freed place is a sentinel: with it every entry on the way down has two children.
        open[count].F = int.MaxValue;
        int index = 1;
        for (int child = 2; child < count; child = 2 * index)
        {
            // The right one of two equal children comes up.
            int left = open[child].F;
            int right = open[child + 1].F;
            child += left >= right ? 1 : 0;
            if (int.Min(left, right) >= entry.F)
                break;
            Place(open[child], index);
            index = child;
        }
        Place(entry, index);
    }

    private void Place((int F, int Cell) entry, int index)
    {
        _open[index] = entry;
        _cells[entry.Cell].OpenIndex = index;
    }
}
