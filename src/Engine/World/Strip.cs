using System.Numerics;

namespace Ombrel.Engine;

/// <summary>Draws bands of a width through points of the world, always facing the camera.</summary>
internal static class Strip
{
    public readonly record struct Stop(Vector2 Place, float Width, uint Color, float Along);

    /// <summary>Pixels in the current view, with the width in pixels too.</summary>
    public static void Draw(WorldPainter painter, Texture texture, Material? material, ReadOnlySpan<Stop> stops, Vector3 effect)
    {
        Vector2 lastSide = default;
        for (int i = 0; i + 1 < stops.Length; i++)
        {
            Stop from = stops[i], to = stops[i + 1];
            Vector2 side = Side(from.Place, to.Place);
            if (side == default)
                continue;
            Vector2 start = lastSide == default ? side : Joint(lastSide, side);
            Vector2 next = i + 2 < stops.Length ? Side(to.Place, stops[i + 2].Place) : default;
            Vector2 end = next == default ? side : Joint(side, next);
            Span<Vertex> quad = painter.AddQuad(texture, material);
            quad[0] = new(from.Place - start * from.Width, new(from.Along, 0), from.Color, effect);
            quad[1] = new(from.Place + start * from.Width, new(from.Along, 1), from.Color, effect);
            quad[2] = new(to.Place + end * to.Width, new(to.Along, 1), to.Color, effect);
            quad[3] = new(to.Place - end * to.Width, new(to.Along, 0), to.Color, effect);
            lastSide = side;
        }
    }

    /// <summary>Half a pixel to the left of the way.</summary>
    private static Vector2 Side(Vector2 from, Vector2 to)
    {
        Vector2 way = to - from;
        return way.LengthSquared() < 1e-6f ? default : Vector2.Normalize(new(-way.Y, way.X)) * 0.5f;
    }

    /// <summary>Where two bands meet; very sharp corners are cut off.</summary>
    private static Vector2 Joint(Vector2 a, Vector2 b)
    {
        Vector2 middle = a + b;
        float length = middle.LengthSquared();
        return length < 0.2f ? b : middle * (0.5f / length);
    }
}
