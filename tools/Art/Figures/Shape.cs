/*
 * Builds a triangle mesh in growing lists. Ball, Limb, Turned and Net lay rows of points and
 * stitch them with Grid, Plate makes its own triangles, and Tube is a chain of limbs. Points pass
 * through Add, which applies Root as it is at that moment, so Root has to be set before the pieces
 * it is to move. Begin gives a piece a new part number unless Join or Tube holds the number still.
 */
using System.Numerics;

namespace Ombrel.Art.Figures;

/// <summary>A figure as triangles: x to its front, y to its left, z up; the ground is z = 0.</summary>
sealed class Shape
{
    public readonly record struct Face(int A, int B, int C, int Part, Paint Paint);

    /// <summary>
    /// Add appends to both lists together, so one index names a point and its normal. Faces hold
    /// such indices, so reordering either list would break them.
    /// </summary>
    public readonly List<Vector3> Points = [], Normals = [];
    public readonly List<Face> Faces = [];

    private int _part;
    private bool _joined;

    /// <summary>Applied to all that is added, after its own placement: the fall of the whole body.</summary>
    public Matrix4x4 Root = Matrix4x4.Identity;

    /// <summary>What is added inside counts as one part: no lines between.</summary>
    public void Join(Action add)
    {
        _part++;
        _joined = true;
        add();
        _joined = false;
    }

    public void Ball(Vector3 center, float radius, Paint paint) => Ball(center, new Vector3(radius), Matrix4x4.Identity, paint);

    public void Ball(Vector3 center, Vector3 radii, Matrix4x4 turn, Paint paint)
    {
        Begin();
        const int rings = 10, sides = 18;
        int first = Points.Count;
        for (int i = 0; i <= rings; i++)
        {
            for (int j = 0; j <= sides; j++)
            {
                float a = MathF.PI * i / rings, b = MathF.Tau * j / sides;
                Vector3 on = new(MathF.Sin(a) * MathF.Cos(b), MathF.Sin(a) * MathF.Sin(b), MathF.Cos(a));
                // The normal of an ellipsoid is the place divided by the squared radii, which here
                // comes to on / radii, so no radius may be zero.
                Add(center + Vector3.TransformNormal(on * radii, turn), Vector3.TransformNormal(on / radii, turn));
            }
        }
        Grid(first, rings, sides, paint);
    }

    /// <summary>A round limb, thicker at one end.</summary>
    public void Limb(Vector3 a, Vector3 b, float ra, float rb, Paint paint)
    {
        Begin();
        Vector3 axis = b - a;
        float length = axis.Length();
        // Ends that coincide give no direction, so z is taken; with equal radii the limb is then a
        // ball.
        axis = length < 1e-5f ? Vector3.UnitZ : axis / length;
        (Vector3 u, Vector3 v) = Across(axis);
        const int sides = 14, half = 4;
        int first = Points.Count, rings = half * 2 + 1;
        for (int i = 0; i <= rings; i++)
        {
            // Rows 0 to 4 go round a from -90 to 0 degrees, rows 5 to 9 round b from 0 to 90. Rows
            // 4 and 5 are both at 0 degrees, so the strip between them is the limb's side.
            bool end = i > half;
            float angle = -MathF.PI / 2 + MathF.PI / 2 * (end ? i - 1 : i) / half;
            Vector3 center = end ? b : a;
            float r = end ? rb : ra;
            for (int j = 0; j <= sides; j++)
            {
                float t = MathF.Tau * j / sides;
                Vector3 n = axis * MathF.Sin(angle) + (u * MathF.Cos(t) + v * MathF.Sin(t)) * MathF.Cos(angle);
                Add(center + n * r, n);
            }
        }
        Grid(first, rings, sides, paint);
    }

    /// <summary>A bent pipe: a horn, a bow, a tail.</summary>
    public void Tube(ReadOnlySpan<Vector3> points, float thick, float thin, Paint paint)
    {
        // Inside a Join the part number and the flag belong to the Join, so both are left alone.
        bool alone = !_joined;
        if (alone)
            _part++;
        _joined = true;
        // Neighbouring limbs share the radius at their joint: with 4 points, the second limb runs
        // from 1/3 to 2/3 of the way from thick to thin.
        for (int i = 0; i + 1 < points.Length; i++)
            Limb(points[i], points[i + 1], float.Lerp(thick, thin, i / (points.Length - 1f)), float.Lerp(thick, thin, (i + 1) / (points.Length - 1f)), paint);
        if (alone)
            _joined = false;
    }

    /// <summary>A turned body about the z axis of its placement, by radius and height. Two equal points in a row make an edge.</summary>
    public void Turned(Matrix4x4 place, Paint paint, params ReadOnlySpan<Vector2> profile)
    {
        Begin();
        const int sides = 22;
        int first = Points.Count;
        for (int i = 0; i < profile.Length; i++)
        {
            // The direction spans both neighbours. Of two equal points, the first sees just the
            // stretch before it and the second just the one after, so their normals differ and the
            // edge stays sharp.
            Vector2 before = profile[int.Max(i - 1, 0)], after = profile[int.Min(i + 1, profile.Length - 1)], way = after - before;
            if (way == default)
                way = Vector2.UnitX;
            for (int j = 0; j <= sides; j++)
            {
                float t = MathF.Tau * j / sides, c = MathF.Cos(t), s = MathF.Sin(t);
                Vector3 point = new(profile[i].X * c, profile[i].X * s, profile[i].Y);
                // The profile's direction after a quarter turn: where the profile rises, way = (0,
                // 1), the normal points straight out from the axis; where it descends, inward.
                Vector3 normal = new(way.Y * c, way.Y * s, -way.X);
                Add(Vector3.Transform(point, place), Vector3.TransformNormal(normal, place));
            }
        }
        Grid(first, profile.Length - 1, sides, paint);
    }

    /// <summary>A flat piece in the x-z plane of its placement, star-shaped about the middle of its corners.</summary>
    public void Plate(Matrix4x4 place, float thickness, Paint paint, params ReadOnlySpan<Vector2> corners)
    {
        Begin();
        Vector2 middle = Vector2.Zero;
        foreach (Vector2 corner in corners)
            middle += corner / corners.Length;
        var across = Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitY, place));
        for (int side = -1; side <= 1; side += 2)
        {
            int first = Points.Count;
            Add(At(middle, side), across * side);
            // A slight bulge, so that light runs over the piece.
            foreach (Vector2 corner in corners)
            {
                // Made unit length before it is weighted, so the normal tilts by about 19 degrees
                // on large and small plates alike.
                var away = Vector3.TransformNormal(new(corner.X - middle.X, 0, corner.Y - middle.Y), place);
                Add(At(corner, side), across * side + Vector3.Normalize(away) * 0.35f);
            }
            for (int i = 0; i < corners.Length; i++)
                Triangle(first, first + 1 + i, first + 1 + (i + 1) % corners.Length, paint);
        }
        for (int i = 0; i < corners.Length; i++)
        {
            Vector2 a = corners[i], b = corners[(i + 1) % corners.Length], way = b - a;
            var normal = Vector3.TransformNormal(new(way.Y, 0, -way.X), place);
            // A normal that points to the middle is flipped, so the corners may be listed either
            // way round.
            if (Vector2.Dot(new(way.Y, -way.X), a - middle) < 0)
                normal = -normal;
            // The rim gets four points of its own per edge, since sharing the faces' corners would
            // also share their normals and blur the edge.
            int first = Points.Count;
            Add(At(a, -1), normal);
            Add(At(b, -1), normal);
            Add(At(b, 1), normal);
            Add(At(a, 1), normal);
            Triangle(first, first + 1, first + 2, paint);
            Triangle(first, first + 2, first + 3, paint);
        }

        Vector3 At(Vector2 p, int side) => Vector3.Transform(new(p.X, side * thickness / 2, p.Y), place);
    }

    /// <summary>Cloth: a net of points, row by row.</summary>
    public void Net(Vector3[,] points, Paint paint)
    {
        Begin();
        int rows = points.GetLength(0), columns = points.GetLength(1), first = Points.Count;
        for (int i = 0; i < rows; i++)
        {
            for (int j = 0; j < columns; j++)
            {
                // At the border the point itself stands in for the missing neighbour. The order of
                // the net picks the side: rows running down and columns running to +y give a
                // normal to +x.
                Vector3 down = points[int.Min(i + 1, rows - 1), j] - points[int.Max(i - 1, 0), j];
                Vector3 over = points[i, int.Min(j + 1, columns - 1)] - points[i, int.Max(j - 1, 0)];
                Add(points[i, j], Vector3.Cross(down, over));
            }
        }
        Grid(first, rows - 1, columns - 1, paint);
    }

    public static (Vector3 U, Vector3 V) Across(Vector3 axis)
    {
        // The cross product with a nearly parallel axis would almost vanish, so steep axes are
        // crossed with x instead of z. The axis must have unit length for V to have it too.
        var u = Vector3.Normalize(Vector3.Cross(axis, MathF.Abs(axis.Z) < 0.9f ? Vector3.UnitZ : Vector3.UnitX));
        return (u, Vector3.Cross(axis, u));
    }

    /// <summary>A placement whose z runs along <paramref name="up"/> and whose x points as far as possible to <paramref name="front"/>.</summary>
    public static Matrix4x4 Place(Vector3 at, Vector3 up, Vector3 front, float scale = 1)
    {
        up = Vector3.Normalize(up);
        Vector3 x = front - up * Vector3.Dot(front, up);
        // When front runs along up, nothing is left of it, and a direction from Across is used.
        x = x.LengthSquared() < 1e-6f ? Across(up).U : Vector3.Normalize(x);
        var y = Vector3.Cross(up, x);
        x *= scale;
        y *= scale;
        up *= scale;
        // The rows are the three axes and then the shift, the layout Vector3.Transform expects.
        return new(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, up.X, up.Y, up.Z, 0, at.X, at.Y, at.Z, 1);
    }

    private void Begin()
    {
        if (!_joined)
            _part++;
    }

    private void Add(Vector3 point, Vector3 normal)
    {
        Points.Add(Vector3.Transform(point, Root));
        normal = Vector3.TransformNormal(normal, Root);
        // A normal of no length, as from a net with a single row, cannot be normalised and becomes
        // z.
        Normals.Add(normal.LengthSquared() > 1e-12f ? Vector3.Normalize(normal) : Vector3.UnitZ);
    }

    private void Grid(int first, int rows, int columns, Paint paint)
    {
        int width = columns + 1;
        for (int i = 0; i < rows; i++)
        {
            for (int j = 0; j < columns; j++)
            {
                // Points lie row by row, so a + width is the same column one row on. In a ball,
                // with width 19, the first cell gives the triangles 0, 1, 20 and 0, 20, 19,
                // counted from first.
                int a = first + i * width + j;
                Triangle(a, a + 1, a + width + 1, paint);
                Triangle(a, a + width + 1, a + width, paint);
            }
        }
    }

    private void Triangle(int a, int b, int c, Paint paint) => Faces.Add(new(a, b, c, _part, paint));
}
