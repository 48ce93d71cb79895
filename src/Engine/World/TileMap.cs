using System.Numerics;

namespace Ombrel.Engine;

/// <summary>
/// Sprites in cells on the object's x-y plane. Cell (0, 0) has its lower left corner at the object, its neighbours follow
/// to the right and up. In a hexagonal grid rows stand three quarters of a cell apart, and odd rows half a cell to the right.
/// </summary>
public sealed class TileMap : Renderer
{
    private readonly record struct Tile(Sprite Sprite, Color Color);

    private readonly Dictionary<(int X, int Y), Tile> _tiles = [];
    private int _left = int.MaxValue, _right = int.MinValue, _bottom = int.MaxValue, _top = int.MinValue;

    [Stored] public Vector2 CellSize { get; set; } = Vector2.One;

    [Stored] public bool Hexagonal { get; set; }

    /// <summary>What the characters of <see cref="Rows"/> stand for: '0' to '9', then 'a' to 'z'.</summary>
    [Stored]
    public Sprite[] Palette
    {
        get;
        set
        {
            field = value;
            Fill();
        }
    } = [];

    /// <summary>The map as text, the uppermost row first; the last one is row 0. A '.' is no tile.</summary>
    [Stored]
    public string[] Rows
    {
        get;
        set
        {
            field = value;
            Fill();
        }
    } = [];

    public void Clear()
    {
        _tiles.Clear();
        (_left, _right, _bottom, _top) = (int.MaxValue, int.MinValue, int.MaxValue, int.MinValue);
    }

    /// <summary>A changed tile keeps its colour.</summary>
    public void SetTile(int x, int y, Sprite? sprite)
    {
        if (sprite == null)
        {
            _tiles.Remove((x, y));
            return;
        }
        _tiles[(x, y)] = new(sprite, GetColor(x, y));
        (_left, _right, _bottom, _top) = (Math.Min(_left, x), Math.Max(_right, x), Math.Min(_bottom, y), Math.Max(_top, y));
    }

    /// <summary>Nothing where there is no tile.</summary>
    public void SetColor(int x, int y, Color color)
    {
        if (_tiles.TryGetValue((x, y), out Tile tile))
            _tiles[(x, y)] = tile with { Color = color };
    }

    public Color GetColor(int x, int y) => _tiles.TryGetValue((x, y), out Tile tile) ? tile.Color : Color.White;

    public (int X, int Y) WorldToCell(Vector3 world)
    {
        Vector3 local = Transform.InverseTransformPoint(world);
        return LocalToCell(new(local.X, local.Y));
    }

    /// <summary>The middle of a cell.</summary>
    public Vector3 CellToWorld(int x, int y) => Transform.TransformPoint(new(CellCenter(x, y), 0));

    public override Bounds Bounds
    {
        get
        {
            if (_tiles.Count == 0)
                return new(Transform.Position, Transform.Position);
            Vector2 min = CellCenter(_left, _bottom) - CellSize, max = CellCenter(_right, _top) + CellSize;
            return new Bounds(new(min, 0), new(max, 0)).Transformed(Transform.LocalToWorld);
        }
    }

    public override void Draw(WorldPainter painter)
    {
        Matrix3x2 plane = painter.PlaneToScreen(Transform.LocalToWorld);
        if (!Matrix3x2.Invert(plane, out Matrix3x2 toPlane))
            return;
        Vector2 width = new(painter.Camera.PixelWidth, 0), height = new(0, painter.Camera.PixelHeight);
        Vector2 a = Vector2.Transform(default, toPlane), b = Vector2.Transform(width, toPlane);
        Vector2 c = Vector2.Transform(height, toPlane), d = Vector2.Transform(width + height, toPlane);
        (int x1, int y1) = LocalToCell(Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d)));
        (int x2, int y2) = LocalToCell(Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d)));
        // Upper rows first: what stands out of a cell covers the one behind it.
        for (int y = Math.Min(y2 + 1, _top); y >= Math.Max(y1 - 1, _bottom); y--)
        {
            for (int x = Math.Max(x1 - 1, _left); x <= Math.Min(x2 + 1, _right); x++)
            {
                if (_tiles.TryGetValue((x, y), out Tile tile))
                    DrawTile(painter, tile, CellCenter(x, y));
            }
        }
    }

    private void DrawTile(WorldPainter painter, Tile tile, Vector2 center)
    {
        Rect area = tile.Sprite.Area;
        Color color = tile.Color with { A = tile.Color.A * Alpha };
        painter.AddRect(tile.Sprite.Texture, SharedMaterial, Transform.LocalToWorld,
            area with { X = area.X + center.X, Y = area.Y + center.Y }, tile.Sprite.Uv, color.Packed, Effect);
    }

    private Vector2 CellCenter(int x, int y) => Hexagonal
        ? new((x + 0.5f + (y & 1) * 0.5f) * CellSize.X, (y * 0.75f + 0.5f) * CellSize.Y)
        : new((x + 0.5f) * CellSize.X, (y + 0.5f) * CellSize.Y);

    private (int X, int Y) LocalToCell(Vector2 local)
    {
        if (!Hexagonal)
            return ((int)MathF.Floor(local.X / CellSize.X), (int)MathF.Floor(local.Y / CellSize.Y));
        // A point belongs to the nearest centre, measured in cells that are as high as regular ones.
        (int X, int Y) nearest = default;
        float shortest = float.MaxValue;
        int row = (int)MathF.Floor(local.Y / (CellSize.Y * 0.75f));
        for (int y = row - 1; y <= row + 1; y++)
        {
            int x = (int)MathF.Floor(local.X / CellSize.X - (y & 1) * 0.5f);
            Vector2 way = (local - CellCenter(x, y)) / CellSize;
            float distance = way.X * way.X * 0.75f + way.Y * way.Y;
            if (distance >= shortest)
                continue;
            (nearest, shortest) = ((x, y), distance);
        }
        return nearest;
    }

    private void Fill()
    {
        Clear();
        for (int row = 0; row < Rows.Length; row++)
        {
            for (int x = 0; x < Rows[row].Length; x++)
            {
                if (InPalette(Rows[row][x]) is { } sprite)
                    SetTile(x, Rows.Length - 1 - row, sprite);
            }
        }
    }

    private Sprite? InPalette(char mark)
    {
        int index = char.IsAsciiDigit(mark) ? mark - '0' : char.IsAsciiLetterLower(mark) ? mark - 'a' + 10 : -1;
        return index >= 0 && index < Palette.Length ? Palette[index] : null;
    }
}
