namespace Assets.PathFinding;

/// <summary>A cell of a map's path grid.</summary>
public class Node
{
    /// <summary>The bits of a cell. Only <see cref="Walk"/> decides where units go.</summary>
    public static class Mask
    {
        public const uint None = 0;
        public const uint Walk = 1;
        public const uint Water = 2;
        public const uint Transparency = 16;
        public const uint Sun = 32;
        public const uint Rain = 64;
        public const uint Snow = 128;
        public const uint FireSpurting = 256;
        public const uint LeavesGreen = 512;
        public const uint LeavesYellow = 1024;
        public const uint Star = 2048;
        public const uint Seafloor = 4096;
        public const uint GrassGroup1 = 8192;
        public const uint GrassGroup2 = 16384;
        public const uint GrassGroup3 = 32768;
        public const uint ShallowWater = 131072;
    }

    public readonly int Row;
    public readonly int Col;
    public readonly bool IsTransparent;

    /// <summary>The middle of the cell on the ground.</summary>
    public readonly fix2 Position;

    private readonly bool _isWalkable;
    private readonly uint _bitMask;
    private bool _dynamicBlocked;

    public Node(int row, int col, float x, float y, uint mask)
    {
        Row = row;
        Col = col;
        Position = new fix2(x, y);
        _bitMask = mask;
        _isWalkable = (mask & Mask.Walk) != 0;
        IsTransparent = (mask & Mask.Transparency) != 0;
    }

    public uint BitMask => _bitMask;

    public bool IsWalkable(bool ignoreDynamicBlock) => _isWalkable && (ignoreDynamicBlock || !_dynamicBlocked);

    public bool IsDynamicBlocked() => _dynamicBlocked;

    /// <summary>The grid does this: it has to know which steps are left.</summary>
    internal void SetDynamicBlocked(bool blocked) => _dynamicBlocked = blocked;
}
