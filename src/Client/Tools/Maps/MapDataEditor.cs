using System.Numerics;

namespace Assets.PathFinding;

/// <summary>The columns of the map table that are laid out together with the path cells.</summary>
public class MapDataEditor
{
    public int MapId = 1000;
    public Vector2 Size = new(40, 40);

    /// <summary>The side of a cell.</summary>
    public float GridSize = 1;

    /// <summary>The margin to the border.</summary>
    public Vector2 Edge = new(1.56f, 1.56f);

    public bool CameraSizeOverMapSize;
    public bool FixPlayerSpawnPoint;
    public int PlayerSpawnIndex;
    public Vector3[] SpawnPoints = [];
    public float[] SpawnRotations = [];

    public MapDataEditor()
    {
    }

    public MapDataEditor(int mapId, Vector2 size, float gridSize)
    {
        MapId = mapId;
        Size = size;
        GridSize = gridSize;
    }

    public int GetRowCount() => (int)float.Ceiling(Size.Y / GridSize);

    public int GetColCount() => (int)float.Ceiling(Size.X / GridSize);

    public int GetTotalGridCount() => GetRowCount() * GetColCount();

    public bool IsValid() => Size.X > 0 && Size.Y > 0 && GridSize > 0;
}
