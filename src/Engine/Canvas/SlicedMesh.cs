/*
 * Cuts an area and its sprite along the same border lines into three rows and three columns, and
 * adds quads for each field to the mesh. Add works out the lines and picks the fields; with tiling
 * on, AddTiles fills each field with repeated pieces.
 */
using System.Numerics;

namespace Ombrel.Engine;

/// <summary>Nine fields: corners as they are, edges and centre stretched or repeated.</summary>
internal static class SlicedMesh
{
    /// <summary>
    /// Limit for one field, not for the whole image.
    /// </summary>
    private const int MostTiles = 2048;

    public static void Add(GraphicMesh mesh, Rect area, Sprite sprite, Image image, bool tiled)
    {
        uint color = image.Color.Packed;
        float unit = image.UnitsPerPixel;
        // Area borders are scaled and fitted to the area, while the texture borders below stay
        // fractions of the texture, so a border squeezed on screen still shows its whole part of
        // the sprite.
        Vector4 border = image.FitBorder(sprite.Border * unit, area);
        Vector4 uvBorder = sprite.Border / new Vector4(sprite.Texture.Width, sprite.Texture.Height, sprite.Texture.Width, sprite.Texture.Height);
        Span<float> x = [area.X, area.X + border.X, area.XMax - border.Z, area.XMax];
        Span<float> y = [area.Y, area.Y + border.Y, area.YMax - border.W, area.YMax];
        Span<float> u = [sprite.Uv.X, sprite.Uv.X + uvBorder.X, sprite.Uv.XMax - uvBorder.Z, sprite.Uv.XMax];
        Span<float> v = [sprite.Uv.Y, sprite.Uv.Y + uvBorder.Y, sprite.Uv.YMax - uvBorder.W, sprite.Uv.YMax];
        // Size of one repeat: the sprite without its borders, in the units of the area.
        Vector2 tile = (sprite.Pixels.Size - new Vector2(sprite.Border.X + sprite.Border.Z, sprite.Border.Y + sprite.Border.W)) * unit;
        for (int row = 0; row < 3; row++)
        {
            for (int column = 0; column < 3; column++)
            {
                if (row == 1 && column == 1 && !image.FillCenter)
                    continue;
                Rect at = new(x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]);
                Rect uv = new(u[column], v[row], u[column + 1] - u[column], v[row + 1] - v[row]);
                // Fields without width or height add no quad.
                if (at.Width <= 0f || at.Height <= 0f)
                    continue;
                // Only the middle column repeats in x and only the middle row in y; in the other
                // direction the tile is as large as the field, so corners come out as one quad.
                if (tiled)
                    AddTiles(mesh, at, uv, new(column == 1 ? tile.X : at.Width, row == 1 ? tile.Y : at.Height), color);
                else
                    mesh.AddQuad(at, uv, color);
            }
        }
    }

    private static void AddTiles(GraphicMesh mesh, Rect area, Rect uv, Vector2 tile, uint color)
    {
        // A step of 0 would keep the loops below from ending.
        if (tile.X <= 0f || tile.Y <= 0f)
            return;
        float count = area.Width / tile.X * (area.Height / tile.Y);
        // Both sides grow by the root, so the number falls by the full factor: 8192 tiles are made
        // twice as wide and high, which leaves 2048.
        if (count > MostTiles)
            tile *= MathF.Sqrt(count / MostTiles);
        // A remaining strip of 0.01 or less is skipped, so rounding adds no sliver at the end.
        const float rest = 0.01f;
        for (float y = 0f; y < area.Height - rest; y += tile.Y)
        {
            float height = Math.Min(tile.Y, area.Height - y);
            for (float x = 0f; x < area.Width - rest; x += tile.X)
            {
                float width = Math.Min(tile.X, area.Width - x);
                // A tile cut off at the end shows the same part of the texture: 5 of a width of 20
                // takes a quarter of the uv width.
                mesh.AddQuad(new(area.X + x, area.Y + y, width, height),
                    uv with { Width = uv.Width * width / tile.X, Height = uv.Height * height / tile.Y }, color);
            }
        }
    }
}
