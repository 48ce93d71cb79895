/*
 * Renders a Shape in software: Draw turns and projects the points, Fill rasterises each face into
 * depth buffers at Fine times the picture's resolution, CastShadow marks the ground, and Wash
 * shades the samples and averages them into pixels. Opaque and see-through faces have separate
 * buffers, so that glassy parts can be blended over what lies behind them. Ink lines come from
 * comparing depths and parts of neighbouring samples, which is why all faces must be filled before
 * shading starts. The buffers belong to the brush and are reused by each Draw, so one brush must
 * not draw on two threads at once.
 */
using System.Numerics;

namespace Ombrel.Art.Figures;

/// <summary>
/// Draws a shape as a small ink-and-wash picture, seen obliquely from above: three tones of colour, lines where one part
/// covers another, a darker outline, a soft shadow on the ground.
/// </summary>
sealed class Brush
{
    /// <summary>
    /// Samples per pixel along each axis; 4 gives 16 samples to average, and line widths are scaled
    /// by it too.
    /// </summary>
    private const int Fine = 4;

    // A turn of the head between a map and a portrait: faces and the tops of shields both show.
    private static readonly float Rise = MathF.Cos(0.53f), Depth = MathF.Sin(0.53f);
    /// <summary>
    /// In view axes, not figure axes: x right, y up the picture, z to the viewer. The light
    /// therefore stays at the upper left whatever the yaw.
    /// </summary>
    private static readonly Vector3 Light = Vector3.Normalize(new(-0.42f, 0.72f, 0.58f));
    private static readonly Vector3 InkColor = Paint.Rgb(0x2a2030);

    private readonly int _width, _height;
    /// <summary>
    /// Depth per sample, where larger is nearer; float.MinValue means nothing was drawn there. The
    /// air buffers hold the nearest see-through face only.
    /// </summary>
    private readonly float[] _near, _airNear;
    private readonly Vector3[] _normals;
    private readonly int[] _faces, _airFaces;
    /// <summary>
    /// One value per final pixel, unlike the other buffers, since the shadow is blurred anyway.
    /// </summary>
    private readonly float[] _shadow;

    public Brush(int width, int height)
    {
        (Width, Height) = (width, height);
        (_width, _height) = (width * Fine, height * Fine);
        int size = _width * _height;
        (_near, _airNear, _normals, _faces, _airFaces, _shadow) = (new float[size], new float[size], new Vector3[size], new int[size], new int[size],
            new float[width * height]);
    }

    public int Width { get; }

    public int Height { get; }

    /// <param name="yaw">Where the figure looks, in degrees: 0 right, 90 up the picture, -90 to the viewer.</param>
    /// <param name="foot">The pixel on which the figure's ground point stands.</param>
    public Wash Draw(Shape shape, float yaw, float pixelsPerUnit, Vector2 foot, float line = 1.1f, float shadow = 0.36f)
    {
        // The depth tests and the checks for empty samples rely on these start values, so the last
        // picture must be wiped first.
        Array.Fill(_near, float.MinValue);
        Array.Fill(_airNear, float.MinValue);
        Array.Fill(_faces, -1);
        Array.Fill(_airFaces, -1);
        Array.Clear(_shadow);
        var turn = Matrix4x4.CreateRotationZ(yaw * MathF.PI / 180);
        var seen = new Vector3[shape.Points.Count];
        var normals = new Vector3[shape.Points.Count];
        for (int i = 0; i < seen.Length; i++)
        {
            seen[i] = See(Vector3.Transform(shape.Points[i], turn));
            // X and Y become sample positions, with y flipped because rows run downwards. Z stays
            // in figure units, so the depth limits used for ink and shade do not change with
            // pixelsPerUnit.
            seen[i] = new((foot.X + seen[i].X * pixelsPerUnit) * Fine, (foot.Y - seen[i].Y * pixelsPerUnit) * Fine, seen[i].Z);
            normals[i] = See(Vector3.TransformNormal(shape.Normals[i], turn));
        }
        for (int i = 0; i < shape.Faces.Count; i++)
            Fill(shape.Faces[i], i, seen, normals);
        if (shadow > 0)
            CastShadow(shape, turn, pixelsPerUnit, foot);
        return Wash(shape, line, shadow);
    }

    /// <summary>
    /// Rotates into view axes: height and distance both move a point up the picture, by about 0.86
    /// and 0.51, and Z tells how near it is. Being a pure rotation, it serves for normals as well.
    /// </summary>
    private static Vector3 See(Vector3 v) => new(v.X, v.Z * Rise + v.Y * Depth, v.Z * Depth - v.Y * Rise);

    /// <summary>
    /// Walks the samples in the face's bounding box, clipped to the picture, and keeps those inside
    /// that are nearer than what is stored.
    /// </summary>
    private void Fill(Shape.Face face, int index, Vector3[] seen, Vector3[] normals)
    {
        Vector3 a = seen[face.A], b = seen[face.B], c = seen[face.C];
        float area = (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);
        // A face seen edge-on covers nothing, and the weights below divide by this area.
        if (MathF.Abs(area) < 1e-6f)
            return;
        bool air = face.Paint.Alpha < 1;
        float[] depths = air ? _airNear : _near;
        int[] faces = air ? _airFaces : _faces;
        int x1 = int.Max(0, (int)MathF.Floor(MathF.Min(a.X, MathF.Min(b.X, c.X)))),
        x2 = int.Min(_width - 1, (int)MathF.Ceiling(MathF.Max(a.X, MathF.Max(b.X, c.X))));
        int y1 = int.Max(0, (int)MathF.Floor(MathF.Min(a.Y, MathF.Min(b.Y, c.Y)))),
        y2 = int.Min(_height - 1, (int)MathF.Ceiling(MathF.Max(a.Y, MathF.Max(b.Y, c.Y))));
        for (int y = y1; y <= y2; y++)
        {
            for (int x = x1; x <= x2; x++)
            {
                float px = x + 0.5f, py = y + 0.5f;
                // Weights of corners A and B; the third is what remains to 1. Dividing by the
                // signed area makes them positive inside for either winding, so both sides of a
                // face are drawn.
                float u = ((b.X - px) * (c.Y - py) - (b.Y - py) * (c.X - px)) / area;
                float v = ((c.X - px) * (a.Y - py) - (c.Y - py) * (a.X - px)) / area;
                float w = 1 - u - v;
                if (u < 0 || v < 0 || w < 0)
                    continue;
                float near = a.Z * u + b.Z * v + c.Z * w;
                int at = y * _width + x;
                // At equal depth the face that was filled first stays.
                if (near <= depths[at])
                    continue;
                depths[at] = near;
                faces[at] = index;
                // See-through faces are blended with their flat colour and need no normal; writing
                // one would spoil that of the opaque face behind.
                if (air)
                    continue;
                Vector3 normal = normals[face.A] * u + normals[face.B] * v + normals[face.C] * w;
                // Cloth has two sides: the one that is seen is lit.
                _normals[at] = Vector3.Normalize(normal.Z < 0 ? normal with { Z = -normal.Z } : normal);
            }
        }
    }

    private Wash Wash(Shape shape, float line, float shadow)
    {
        // Widths in samples: a line of 1.1 gives 4 for the outline and 2 for inner lines, which
        // are thus thinner.
        int reach = (int)MathF.Round(line * Fine), inner = int.Max(1, (int)MathF.Round(line * Fine * 0.55f));
        var wash = new Wash(Width, Height);
        bool[] outline = Outline(reach);
        for (int py = 0; py < Height; py++)
        {
            for (int px = 0; px < Width; px++)
            {
                Vector3 color = default;
                float camp = 0, cover = 0;
                for (int sy = 0; sy < Fine; sy++)
                {
                    for (int sx = 0; sx < Fine; sx++)
                    {
                        int x = px * Fine + sx, y = py * Fine + sy, at = y * _width + x;
                        float a = 0, m = 0;
                        Vector3 c = default;
                        if (_faces[at] >= 0)
                        {
                            (c, m) = Shade(shape, x, y, at, inner);
                            a = 1;
                        }
                        else if (outline[at])
                        {
                            c = InkColor;
                            a = 1;
                        }
                        // Something see-through counts only in front of the opaque sample. Over an
                        // empty sample it brings its own colour at its own alpha; over the figure
                        // or outline it is mixed in and the sample stays opaque.
                        if (_airFaces[at] >= 0 && _airNear[at] > _near[at])
                        {
                            Paint paint = shape.Faces[_airFaces[at]].Paint;
                            c = Vector3.Lerp(c, paint.Color, a == 0 ? 1 : paint.Alpha);
                            m *= 1 - paint.Alpha;
                            a = float.Lerp(a, 1, paint.Alpha);
                        }
                        // Weighted by cover, so that empty samples do not darken the edge; the
                        // division by total below turns the sum back into a plain colour.
                        color += c * a;
                        camp += m * a;
                        cover += a;
                    }
                }
                const float all = Fine * Fine;
                float dark = _shadow[py * Width + px] * shadow;
                float alpha = cover / all;
                // Figure over shadow: with half the samples covered and dark 0.36, the total is
                // 0.5 + 0.36 * 0.5 = 0.68.
                float total = alpha + dark * (1 - alpha);
                if (total <= 0)
                    continue;
                // The shadow lies under the figure.
                wash.Set(px, py, (color / all + Paint.Rgb(0x1c1a2c) * dark * (1 - alpha)) / total, camp / all / total, total);
            }
        }
        return wash;
    }

    /// <summary>
    /// Returns a colour and, apart from it, the strength of camp colour, which is 0 for paint that
    /// is not of the camp. Glowing paint skips light and ink.
    /// </summary>
    private (Vector3 Color, float Camp) Shade(Shape shape, int x, int y, int at, int inner)
    {
        Shape.Face face = shape.Faces[_faces[at]];
        Paint paint = face.Paint;
        if (paint.Glow > 0)
            return (paint.Color, 0);
        Vector3 normal = _normals[at];
        float light = Vector3.Dot(normal, Light);
        // Below the lower limit of the shade step, so a covered sample gets the full shade tone.
        if (Covered(x, y, at))
            light = MathF.Min(light, -0.05f);
        // Narrow ramps make three flat tones: from 0.18 to 0.62 both values are 0 and the paint
        // keeps its own colour.
        float high = Smooth(0.62f, 0.72f, light), low = 1 - Smooth(0.06f, 0.18f, light);
        // Shade is cooler, light warmer than the colour itself.
        Vector3 tone = Vector3.Lerp(Vector3.One, new(1.16f, 1.13f, 1.04f), high) * Vector3.Lerp(Vector3.One, new(0.62f, 0.6f, 0.74f), low);
        Vector3 color = paint.Color * tone;
        if (paint.Shine > 0)
        {
            // The direction halfway between light and viewer; the glint shows where the normal
            // lies within roughly 20 degrees of it.
            var half = Vector3.Normalize(Light + Vector3.UnitZ);
            float glint = Smooth(0.93f, 0.96f, Vector3.Dot(normal, half));
            color = Vector3.Lerp(color, Vector3.One, glint * 0.75f * paint.Shine);
            // Metal mirrors the ground.
            color *= 1 - 0.22f * paint.Shine * Smooth(0.1f, 0.5f, -normal.Y);
        }
        if (paint.Ink && Edge(shape, x, y, at, inner))
            color = paint.Camp ? paint.Color * 0.3f : color * 0.34f + InkColor * 0.12f;
        color = Vector3.Clamp(color, Vector3.Zero, Vector3.One);
        // A touch of white keeps camp cloth from looking like plastic.
        return paint.Camp ? (new Vector3(0.05f + 0.1f * high) * paint.Color.X, (color.X + color.Y + color.Z) / 3 * 0.94f) : (color, 0);
    }

    /// <summary>Whether something near lies between the point and the light: a brim over a face, an arm before a chest.</summary>
    private bool Covered(int x, int y, int at)
    {
        float here = _near[at];
        // Steps towards the light through the depth buffer, a few samples at a time.
        for (int i = 1; i <= 3; i++)
        {
            int sx = x + (int)(Light.X * i * Fine * 0.9f), sy = y - (int)(Light.Y * i * Fine * 0.9f);
            // Further steps only lead further out, so the search can end. The cast to uint catches
            // negative positions too.
            if ((uint)sx >= (uint)_width || (uint)sy >= (uint)_height)
                return false;
            float there = _near[sy * _width + sx];
            // The lower limit grows with the distance, 0.055, 0.075, 0.095, so that a gently
            // sloping surface does not shade itself. The upper one leaves out things far in front.
            if (there > here + 0.035f + 0.02f * i && there < here + 0.5f)
                return true;
        }
        return false;
    }

    /// <summary>
    /// Looks for a nearer neighbour, so the line falls on the part behind and the one in front
    /// keeps its full shape. Empty neighbours are left to Outline.
    /// </summary>
    private bool Edge(Shape shape, int x, int y, int at, int reach)
    {
        int part = shape.Faces[_faces[at]].Part;
        float here = _near[at];
        for (int i = 0; i < 8; i++)
        {
            // Diagonal steps are shortened to 0.7, which makes the ring roughly round. With reach
            // 1 they round to 0 and hit the sample itself, which is no edge.
            int sx = x + Ring[i].X * reach * (i < 4 ? 10 : 7) / 10, sy = y + Ring[i].Y * reach * (i < 4 ? 10 : 7) / 10;
            if ((uint)sx >= (uint)_width || (uint)sy >= (uint)_height)
                continue;
            int there = sy * _width + sx;
            if (_faces[there] < 0)
                continue;
            Shape.Face other = shape.Faces[_faces[there]];
            if (!other.Paint.Ink)
                continue;
            float step = _near[there] - here;
            // Between two parts a small step is enough; within one part only a deep fold gets a
            // line.
            if (other.Part != part ? step > 0.012f : step > 0.12f)
                return true;
        }
        return false;
    }

    private static readonly (int X, int Y)[] Ring = [(1, 0), (-1, 0), (0, 1), (0, -1), (1, 1), (-1, 1), (1, -1), (-1, -1)];

    /// <summary>
    /// Stamps a disc on each border sample of the figure. Marks inside the figure do no harm,
    /// because Wash asks for a face first.
    /// </summary>
    private bool[] Outline(int reach)
    {
        bool[] result = new bool[_faces.Length];
        // Close to (reach + 0.5) squared, which gives a rounder disc than reach squared; for 4 the
        // limit is 20, so (4, 2) is in and (4, 3) is out.
        int round = reach * reach + reach;
        for (int y = 0; y < _height; y++)
        {
            for (int x = 0; x < _width; x++)
            {
                int at = y * _width + x;
                if (_faces[at] < 0)
                    continue;
                // The tests for the picture's edge come first and keep the neighbour indices in
                // range.
                bool border = x == 0 || y == 0 || x == _width - 1 || y == _height - 1
                    || _faces[at - 1] < 0 || _faces[at + 1] < 0 || _faces[at - _width] < 0 || _faces[at + _width] < 0;
                if (!border)
                    continue;
                for (int dy = -reach; dy <= reach; dy++)
                {
                    for (int dx = -reach; dx <= reach; dx++)
                    {
                        if (dx * dx + dy * dy <= round && (uint)(x + dx) < (uint)_width && (uint)(y + dy) < (uint)_height)
                            result[at + dy * _width + dx] = true;
                    }
                }
            }
        }
        return result;
    }

    /// <summary>
    /// Drops each face straight down to the ground, ignoring height and the direction of Light.
    /// </summary>
    private void CastShadow(Shape shape, Matrix4x4 turn, float pixelsPerUnit, Vector2 foot)
    {
        foreach (Shape.Face face in shape.Faces)
        {
            if (face.Paint.Glow > 0)
                continue;
            Vector2 a = On(face.A), b = On(face.B), c = On(face.C);
            float area = (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);
            if (MathF.Abs(area) < 1e-4f)
                continue;
            for (int y = int.Max(0, (int)MathF.Min(a.Y, MathF.Min(b.Y, c.Y))); y <= int.Min(Height - 1, (int)MathF.Max(a.Y, MathF.Max(b.Y, c.Y)) + 1); y++)
            {
                for (int x = int.Max(0, (int)MathF.Min(a.X, MathF.Min(b.X, c.X))); x <= int.Min(Width - 1, (int)MathF.Max(a.X, MathF.Max(b.X, c.X)) + 1); x++)
                {
                    float u = ((b.X - x) * (c.Y - y) - (b.Y - y) * (c.X - x)) / area, v = ((c.X - x) * (a.Y - y) - (c.Y - y) * (a.X - x)) / area;
                    // Set, not added, so overlapping faces do not darken the shadow.
                    if (u >= 0 && v >= 0 && u + v <= 1)
                        _shadow[y * Width + x] = 1;
                }
            }
        }
        // Two passes of an even blur fall off more smoothly than one; together they spread the
        // edge by 4 pixels.
        Blur(_shadow, Width, Height, 2);
        Blur(_shadow, Width, Height, 2);

        Vector2 On(int point)
        {
            var p = Vector3.Transform(shape.Points[point], turn);
            return new(foot.X + p.X * pixelsPerUnit, foot.Y - p.Y * Depth * pixelsPerUnit);
        }
    }

    /// <summary>
    /// Averages in place over 2 * reach + 1 cells, first along rows, then along columns. With reach
    /// 2 a lone 1 becomes 0.2 in five cells, then 0.04 in a square of 25.
    /// </summary>
    public static void Blur(float[] picture, int width, int height, int reach)
    {
        float[] line = new float[int.Max(width, height)];
        for (int pass = 0; pass < 2; pass++)
        {
            int lines = pass == 0 ? height : width, length = pass == 0 ? width : height, step = pass == 0 ? 1 : width, next = pass == 0 ? width : 1;
            for (int i = 0; i < lines; i++)
            {
                // The line is copied first, as the sums need values that are not yet blurred.
                for (int j = 0; j < length; j++)
                    line[j] = picture[i * next + j * step];
                for (int j = 0; j < length; j++)
                {
                    float sum = 0;
                    // Cells outside count as 0 while the divisor stays the same, so the picture
                    // fades towards its borders.
                    for (int k = -reach; k <= reach; k++)
                        sum += (uint)(j + k) < (uint)length ? line[j + k] : 0;
                    picture[i * next + j * step] = sum / (reach * 2 + 1);
                }
            }
        }
    }

    /// <summary>
    /// Eases from 0 to 1 between the two limits, which must differ: Smooth(0.06, 0.18, 0.09) has t
    /// = 0.25 and gives about 0.156.
    /// </summary>
    private static float Smooth(float from, float to, float value)
    {
        float t = Math.Clamp((value - from) / (to - from), 0, 1);
        return t * t * (3 - 2 * t);
    }
}
