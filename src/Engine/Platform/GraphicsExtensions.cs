using System.Numerics;

namespace Ombrel.Engine;

public static class GraphicsExtensions
{
    public static void DrawRect(this IGraphics graphics, Texture texture, Rect at, Color color) =>
        graphics.DrawRect(texture, at, new(0, 0, 1, 1), color.Packed);

    public static void DrawRect(this IGraphics graphics, Texture texture, Rect at, Rect uv, uint color, Vector3 effect = default) =>
        graphics.DrawQuads(texture,
        [
            new(at.Min, uv.Min, color, effect),
            new(new(at.X, at.YMax), new(uv.X, uv.YMax), color, effect),
            new(at.Max, uv.Max, color, effect),
            new(new(at.XMax, at.Y), new(uv.XMax, uv.Y), color, effect),
        ]);

    public static void DrawLine(this IGraphics graphics, Vector2 from, Vector2 to, float width, Color color)
    {
        Vector2 along = to - from;
        if (along == Vector2.Zero)
            return;
        Vector2 side = Vector2.Normalize(new(-along.Y, along.X)) * (width / 2);
        uint packed = color.Packed;
        graphics.DrawQuads(graphics.White,
        [
            new(from - side, Vector2.Zero, packed), new(from + side, Vector2.UnitY, packed),
            new(to + side, Vector2.One, packed), new(to - side, Vector2.UnitX, packed),
        ]);
    }
}
