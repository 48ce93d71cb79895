/*
 * Adds the visible share of an image to the mesh that Image.BuildMesh hands over with its texture
 * already set. Add draws nothing, the whole quad, a cut quad or, for the radial methods, a fan of
 * triangles through AddSector. Cuts are worked out in the unit square and mapped alike onto the
 * rectangle and the texture area, so the picture is cropped and not squeezed. Shape gives the
 * fan's turning point and angles, and Exit finds where its edges meet the outline.
 */
using System.Numerics;

namespace Ombrel.Engine;

/// <summary>The part of a picture that a fill amount shows.</summary>
internal static class FilledMesh
{
    public static void Add(GraphicMesh mesh, Rect area, Rect uv, Image image)
    {
        float amount = image.FillAmount;
        if (amount <= 0f)
            return;
        uint color = image.Color.Packed;
        if (amount >= 1f)
        {
            mesh.AddQuad(area, uv, color);
        }
        else if (image.FillMethod is FillMethod.Horizontal or FillMethod.Vertical)
        {
            var part = new Rect(0, 0, 1, 1);
            // Origin 1 grows from the far edge: an amount of 0.25 starts at 0.75 and ends at 1.
            float start = image.FillOrigin == 1 ? 1f - amount : 0f;
            part = image.FillMethod == FillMethod.Horizontal
                ? part with { X = start, Width = amount }
                : part with { Y = start, Height = amount };
            mesh.AddQuad(Inside(area, part), Inside(uv, part), color);
        }
        else
        {
            AddSector(mesh, area, uv, image, color);
        }
    }

    /// <summary>Triangles from the turning point to the outline, in the unit square.</summary>
    private static void AddSector(GraphicMesh mesh, Rect area, Rect uv, Image image, uint color)
    {
        (Vector2 pivot, Vector2 stretch, float start, float sweep) = Shape(image.FillMethod, image.FillOrigin & 3, image.FillClockwise);
        // Angles count up from 0 at the start edge whichever way the image turns, so one sort and
        // one limit serve both directions.
        float turn = image.FillClockwise ? -1f : 1f, end = sweep * image.FillAmount;
        Span<(float Angle, Vector2 Point)> outline = stackalloc (float, Vector2)[6];
        int count = 0;
        outline[count++] = (0f, Exit(pivot, stretch, start));
        for (int i = 0; i < 4; i++)
        {
            var corner = new Vector2(i & 1, i >> 1);
            // A pivot in a corner, as Radial90 has, gives that corner no direction of its own.
            if (corner == pivot)
                continue;
            Vector2 seen = (corner - pivot) * stretch;
            float angle = turn * (MathF.Atan2(seen.Y, seen.X) * 180f / MathF.PI - start) % 360f;
            if (angle < 0f)
                angle += 360f;
            // A corner that nearly meets either edge would only add an empty sliver. Radial90 from
            // origin 0, clockwise at 0.5, has start 90 and end 45: the corner (1, 1) is skipped,
            // and the end point stands there instead.
            if (angle < 0.01f || angle > end - 0.01f)
                continue;
            int place = count++;
            // The start entry, with angle 0, stops this insertion before it leaves the span.
            for (; outline[place - 1].Angle > angle; place--)
                outline[place] = outline[place - 1];
            outline[place] = (angle, corner);
        }
        outline[count++] = (end, Exit(pivot, stretch, start + turn * end));

        Vertex At(Vector2 point) => new(area.Min + area.Size * point, uv.Min + uv.Size * point, color);
        for (int i = 0; i + 1 < count; i++)
            mesh.AddTriangle(At(pivot), At(outline[i].Point), At(outline[i + 1].Point));
    }

    /// <summary>The stretch makes corners lie on the diagonals, so that equal amounts show equal shares.</summary>
    private static (Vector2 Pivot, Vector2 Stretch, float Start, float Sweep) Shape(FillMethod method, int origin, bool clockwise)
    {
        switch (method)
        {
            case FillMethod.Radial90:
                Vector2 corner = origin switch { 0 => new(0, 0), 1 => new(0, 1), 2 => new(1, 1), _ => new(1, 0) };
                float diagonal = origin switch { 0 => 45f, 1 => -45f, 2 => -135f, _ => 135f };
                return (corner, Vector2.One, diagonal + (clockwise ? 45f : -45f), 90f);
            case FillMethod.Radial180:
                Vector2 edge = origin switch { 0 => new(0.5f, 0), 1 => new(0, 0.5f), 2 => new(0.5f, 1), _ => new(1, 0.5f) };
                float inward = origin switch { 0 => 90f, 1 => 0f, 2 => -90f, _ => 180f };
                return (edge, origin is 0 or 2 ? new(2, 1) : new(1, 2), inward + (clockwise ? 90f : -90f), 180f);
            default:
                return (new(0.5f), Vector2.One, origin switch { 0 => -90f, 1 => 0f, 2 => 90f, _ => 180f }, 360f);
        }
    }

    /// <summary>Where a ray from inside the unit square leaves it.</summary>
    private static Vector2 Exit(Vector2 from, Vector2 stretch, float angle)
    {
        (float sin, float cos) = MathF.SinCos(angle * MathF.PI / 180f);
        // Dividing leads from the stretched space, where angles are measured, back to the unit
        // square.
        Vector2 direction = new Vector2(cos, sin) / stretch;
        float way = float.MaxValue;
        for (int axis = 0; axis < 2; axis++)
        {
            // Rounding makes the cosine of 90 degrees slightly off 0; from a pivot on the edge,
            // that could give a way of 0 and collapse the fan.
            if (MathF.Abs(direction[axis]) < 1e-5f)
                continue;
            way = Math.Min(way, ((direction[axis] > 0f ? 1f : 0f) - from[axis]) / direction[axis]);
        }
        return Vector2.Clamp(from + direction * way, Vector2.Zero, Vector2.One);
    }

    private static Rect Inside(Rect whole, Rect part) =>
        new(whole.Min + whole.Size * part.Min, whole.Size * part.Size);
}
