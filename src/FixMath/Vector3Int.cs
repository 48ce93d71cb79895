public record struct Vector3Int(int x, int y, int z);
