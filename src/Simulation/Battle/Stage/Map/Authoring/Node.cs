namespace CSCommon.PathFinding;

/// <summary>A cell of a map's walkability graph. Two cells are equal when they are the same place.</summary>
public readonly struct Node(int x, int y, bool isWalkable, uint travelCost) : IEquatable<Node>
{
    /// <summary>The column.</summary>
    public int X { get; } = x;

    /// <summary>The row.</summary>
    public int Y { get; } = y;

    public bool IsWalkable { get; } = isWalkable;

    public uint TravelCost { get; } = travelCost;

    public uint Distance(Node node) => (uint)(int.Abs(X - node.X) + int.Abs(Y - node.Y));

    public bool Equals(Node other) => X == other.X && Y == other.Y;

    public override bool Equals(object? obj) => obj is Node other && Equals(other);

    public override int GetHashCode() => X + Y * 3;

    public override string ToString() => $"[{X},{Y}] IsWalkable: {IsWalkable} Travel Cost: {TravelCost}";
}
