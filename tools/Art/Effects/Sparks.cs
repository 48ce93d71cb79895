/*
 * Draws the effect pictures in code and writes them below the content folder. Write hands the
 * table All to Sheet, which gets a name, a size and a drawing method for each picture, and then
 * computes two line textures pixel by pixel through WriteLine. The drawing methods build paths
 * with small shape helpers such as Star and Polygon and paint them with Fill, Glow or plain
 * brushes. They work in fixed pixel coordinates with y pointing down, so a size in the table and
 * the numbers in its method must change together.
 */
using System.Numerics;
using Ombrel.Art.Figures;
using SkiaSharp;
using static Ombrel.Art.Pen;

namespace Ombrel.Art.Effects;

/// <summary>The small pictures from which the templates below content/Effect are put together. White ones take any colour.</summary>
static class Sparks
{
    /// <summary>
    /// Width and height are in pixels and must leave room for the outline, which Fill draws outside
    /// the path. The star, for example, has its tip at y 25 - 20 = 5, and its outline of 3 takes it
    /// up to about 2.
    /// </summary>
    private static readonly (string Name, int Width, int Height, Action<SKCanvas> Draw)[] All =
    [
        ("soft", 64, 64, c => Glow(c, 32, 32, 31, SKColors.White)),
        ("dot", 32, 32, c => Fill(c, Circle(16, 16, 10), SKColors.White, 0)),
        ("ball", 64, 64, Ball),
        ("sparkle", 64, 64, c => Fill(c, Star(32, 32, 30, 5, 4, 0), SKColors.White, 0)),
        ("flash", 128, 128, Flash),
        ("star", 48, 48, c => Fill(c, Star(24, 25, 20, 9.5f, 5, -MathF.PI / 2), Hex(0xffd84a), 3)),
        ("plus", 40, 40, c => Fill(c, Plus(20, 20, 15, 5), Hex(0x7ee35a), 3)),
        ("drop", 24, 32, c => Fill(c, Drop(12, 20, 9), SKColors.White, 0)),
        ("puff", 96, 96, Puff),
        ("shard", 24, 40, c => Fill(c, Polygon(12, 2, 21, 14, 15, 38, 5, 24), Hex(0xbdf0ff), 2.5f)),
        ("chip", 24, 24, c => Fill(c, Polygon(4, 9, 13, 3, 21, 10, 18, 20, 7, 21), Hex(0xa99c8c), 2.5f)),
        ("flame", 64, 96, Flame),
        ("ring", 160, 160, c => Ring(c, 80, 70, 9)),
        ("thinring", 160, 160, c => Ring(c, 80, 74, 3.5f)),
        ("circle", 192, 192, MagicCircle),
        ("slash", 160, 160, Slash),
        ("pillar", 96, 224, Pillar),
        ("splat1", 112, 112, c => Splat(c, 1)),
        ("splat2", 112, 112, c => Splat(c, 2)),
        ("splat3", 112, 112, c => Splat(c, 3)),
        ("spray", 112, 112, Spray),
        ("scorch", 192, 192, Scorch),
        ("crack", 160, 160, Crack),
        ("z", 40, 40, c => Fill(c, Polygon(8, 7, 32, 7, 32, 13, 18, 27, 32, 27, 32, 34, 8, 34, 8, 28, 22, 14, 8, 14), SKColors.White, 3)),
        ("up", 40, 48, c => Fill(c, Polygon(20, 4, 36, 22, 26, 22, 26, 43, 14, 43, 14, 22, 4, 22), Hex(0xffd84a), 3)),
        ("down", 40, 48, c => Fill(c, Polygon(20, 44, 36, 26, 26, 26, 26, 5, 14, 5, 14, 26, 4, 26), Hex(0xff7a52), 3)),
        ("question", 40, 48, c => Letter(c, "?", Hex(0xffe27a))),
        ("shout", 40, 48, c => Letter(c, "!", Hex(0xff6a4a))),
        ("skull", 56, 60, Skull),
        ("coin", 40, 40, Coin),
        ("heart", 44, 40, c => Fill(c, Heart(22, 21, 17), Hex(0xff5a6e), 3)),
        ("note", 40, 44, c => Fill(c, Note(), Hex(0xa9e0ff), 3)),
        ("leaf", 28, 28, c => Fill(c, Leaf(14, 14, 11), Hex(0x8fd05a), 2.5f)),
        ("bubble", 160, 176, Bubble),
        ("ice", 112, 128, Ice),
        ("lock", 48, 52, Lock),
        ("warn", 256, 256, Warn),
        ("arrow", 72, 24, Arrow),
        ("boulder", 64, 64, Boulder),
        ("blade", 512, 512, Blades),
        ("foot", 128, 128, Foot),
        ("troop", 336, 256, Troop),
        ("target", 336, 256, Target),
        ("heading", 40, 50, c => Fill(c, Polygon(20, 45, 4, 6, 20, 15, 36, 6), SKColors.White, 3)),
    ];

    public static void Write(string content)
    {
        string folder = Path.Combine(content, "Effect");
        // The lambda picks out two pictures by name and adds a pivot entry for them; the others
        // get an empty string. Renaming "pillar" or "flame" in the table without changing this
        // line would silently lose their pivot.
        Sheet(Path.Combine(folder, "Sparks"), All, name => name is "pillar" or "flame" ? ", \"pivot\": [0.5, 0.06]" : "", 64);
        WriteLine(Path.Combine(folder, "Lightning.png"), 256, 64, Lightning);
        WriteLine(Path.Combine(folder, "Beam.png"), 128, 32, Beam);
    }

    /// <summary>
    /// Asks paint for a colour and an opacity at each pixel. x runs from 0 up to, but not
    /// including, 1; y runs from -1 at the top to 1 at the bottom and is taken at pixel centres, so
    /// with 32 rows the first is 1 / 32 - 1 = -0.96875.
    /// </summary>
    private static void WriteLine(string path, int width, int height, Func<float, float, (Vector3, float)> paint)
    {
        using SKBitmap picture = PictureFile.New(width, height);
        for (int y = 0; y < height; y++)
        {
            for (int x = 0; x < width; x++)
            {
                (Vector3 color, float alpha) = paint(x / (float)width, (y + 0.5f) / height * 2 - 1);
                // Clamped before the cast, because a value outside 0 to 255 does not survive the
                // conversion to a byte.
                color = Vector3.Clamp(color, Vector3.Zero, Vector3.One) * 255;
                picture.SetPixel(x, y, new((byte)color.X, (byte)color.Y, (byte)color.Z, (byte)(Math.Clamp(alpha, 0, 1) * 255)));
            }
        }
        picture.Save(path);
    }

    /// <summary>
    /// Two zigzags of 7 and 11 straight pieces share the picture, the second fainter, thinner and
    /// closer to the middle. The brightest of them decides the pixel.
    /// </summary>
    private static (Vector3, float) Lightning(float x, float y)
    {
        float line = 0;
        // Zigzags that meet at both ends.
        for (int i = 0; i < 2; i++)
        {
            // The whole part of step names the piece and its fraction the place on it: at x 0.5
            // the first zigzag has step 3.5, halfway between kinks 3 and 4. The last factor limits
            // the swing to 0.45 of the half height for the first and 0.35 for the second.
            float step = x * (7 + i * 4), at = float.Lerp(Kink((int)step, 7 + i * 4, i), Kink((int)step + 1, 7 + i * 4, i), step % 1) * (0.45f - 0.1f * i);
            // Brightness falls in a straight line from the middle of the zigzag to nothing at a
            // distance of 0.3 or 0.18. It turns negative farther out, which starting from 0 and
            // taking the maximum removes.
            line = MathF.Max(line, (1 - MathF.Abs(y - at) / (i == 0 ? 0.3f : 0.18f)) * (i == 0 ? 1 : 0.7f));
        }
        line = Math.Clamp(line, 0, 1);
        // The colour goes from blue to white as line climbs from 0.4 to 0.75, which gives a white
        // core. The square root lifts the low values, so the blue seam stays visible, and the last
        // factor softens its border.
        return (Vector3.Lerp(Paint.Rgb(0x58b8ff), Vector3.One, Ground.Noise.Smooth(0.4f, 0.75f, line)), MathF.Sqrt(line) * Ground.Noise.Smooth(0, 0.3f, line));

        // Kinks 0 and count both give 0, so a zigzag starts and ends on the middle line and copies
        // laid end to end join up. The rest are spread from -1 to 1.
        static float Kink(int i, int count, int seed) => i % count == 0 ? 0 : Ground.Noise.Random(i % count, seed, 77) * 2 - 1;
    }

    /// <summary>
    /// White throughout; the opacity alone makes the shape. It fades from the middle row to both
    /// edges and swells along x between 0.5 and 1, with one full sine period across the picture, so
    /// that its ends meet.
    /// </summary>
    private static (Vector3, float) Beam(float x, float y)
    {
        float line = 1 - MathF.Abs(y), wave = 0.75f + 0.25f * MathF.Sin(x * MathF.Tau);
        return (Vector3.One, Ground.Noise.Smooth(0.05f, 0.9f, line) * wave);
    }

    /// <summary>A shape with a light upper edge and, when it is wanted, an inked outline.</summary>
    private static void Fill(SKCanvas canvas, SKPath shape, SKColor color, float outline)
    {
        // The ink goes first and is twice as wide as asked for, since a stroke lies half inside
        // its path. The fill then covers the inner half and leaves exactly outline pixels around
        // the shape.
        if (outline > 0)
        {
            using SKPaint ink = Brush(Ink, outline * 2);
            canvas.DrawPath(shape, ink);
        }
        using SKPaint fill = Brush(color);
        canvas.DrawPath(shape, fill);
        // Without an outline the shape stays flat: the edge strokes below take their widths from
        // it.
        if (outline <= 0)
            return;
        // Save and Restore keep the clip and the shifts from affecting whatever the caller draws
        // next. The clip holds the two edge strokes inside the shape, off the ink.
        canvas.Save();
        canvas.ClipPath(shape, antialias: true);
        using SKPaint light = Brush(SKColors.White.WithAlpha(120), outline);
        using SKPaint dark = Brush(Ink.WithAlpha(60), outline * 1.4f);
        // Moved down, the light stroke shows inside the upper edges, while at the lower ones it
        // slides out and is clipped away.
        canvas.Translate(0, outline * 0.7f);
        canvas.DrawPath(shape, light);
        // Shifts add up, so the dark stroke ends at 0.7 - 1.6 = -0.9 outlines and shows inside the
        // lower edges. With an outline of 3, light sits 2.1 pixels down and dark 2.7 up.
        canvas.Translate(0, -outline * 1.6f);
        canvas.DrawPath(shape, dark);
        canvas.Restore();
    }

    /// <summary>
    /// Opacity drops to 45 percent at two fifths of the radius and to nothing at the rim, so 255
    /// becomes 114 and then 0. The steep start makes a bright middle with a wide, faint halo. The
    /// alpha of the given colour scales the whole.
    /// </summary>
    private static void Glow(SKCanvas canvas, float x, float y, float radius, SKColor color)
    {
        using var shader = SKShader.CreateRadialGradient(new(x, y), radius, [color, color.WithAlpha((byte)(color.Alpha * 0.45f)), color.WithAlpha(0)],
            [0, 0.4f, 1], SKShaderTileMode.Clamp);
        using var brush = new SKPaint { Shader = shader, IsAntialias = true };
        canvas.DrawCircle(x, y, radius, brush);
    }

    private static SKPath Circle(float x, float y, float radius)
    {
        var path = new SKPathBuilder();
        path.AddCircle(x, y, radius);
        return path.Detach();
    }

    /// <summary>
    /// Takes x and y in turn and closes the figure itself. It needs at least one pair and an even
    /// count; a missing y would read past the end of the span and throw.
    /// </summary>
    private static SKPath Polygon(params ReadOnlySpan<float> corners)
    {
        var path = new SKPathBuilder();
        path.MoveTo(corners[0], corners[1]);
        for (int i = 2; i < corners.Length; i += 2)
            path.LineTo(corners[i], corners[i + 1]);
        path.Close();
        return path.Detach();
    }

    /// <summary>
    /// Puts corners at equal angles, the even ones at the outer radius and the odd ones at the
    /// inner. Five points make 10 corners, 36 degrees apart. A turn of 0 aims the first tip to the
    /// right, and -PI / 2 aims it up because y points down.
    /// </summary>
    private static SKPath Star(float x, float y, float outer, float inner, int points, float turn)
    {
        // Two corners per point with two numbers each.
        float[] corners = new float[points * 4];
        for (int i = 0; i < points * 2; i++)
        {
            float angle = turn + i * MathF.PI / points, r = i % 2 == 0 ? outer : inner;
            (corners[i * 2], corners[i * 2 + 1]) = (x + MathF.Cos(angle) * r, y + MathF.Sin(angle) * r);
        }
        return Polygon(corners);
    }

    /// <summary>
    /// Twelve corners clockwise from the top left of the upper arm; r is the reach of an arm and w
    /// half its thickness, so w must stay below r.
    /// </summary>
    private static SKPath Plus(float x, float y, float r, float w) =>
        Polygon(x - w, y - r, x + w, y - r, x + w, y - w, x + r, y - w, x + r, y + w, x + w, y + w, x + w, y + r, x - w, y + r, x - w, y + w, x - r,
            y + w, x - r, y - w, x - w, y - w);

    /// <summary>
    /// x and y are the middle of the round belly, not of the whole drop. The tip lies 2r above it
    /// and the lowest point 0.9r below, since the curve reaches three quarters of the way to its
    /// control points at 1.2r.
    /// </summary>
    private static SKPath Drop(float x, float y, float r)
    {
        var path = new SKPathBuilder();
        path.MoveTo(x, y - r * 2);
        path.CubicTo(x + r * 0.5f, y - r, x + r, y - r * 0.6f, x + r, y);
        path.CubicTo(x + r, y + r * 1.2f, x - r, y + r * 1.2f, x - r, y);
        path.CubicTo(x - r, y - r * 0.6f, x - r * 0.5f, y - r, x, y - r * 2);
        path.Close();
        return path.Detach();
    }

    /// <summary>
    /// Starts at the lower tip, goes up round the left lobe to the notch 0.4r above the middle, and
    /// returns by the mirrored right lobe.
    /// </summary>
    private static SKPath Heart(float x, float y, float r)
    {
        var path = new SKPathBuilder();
        path.MoveTo(x, y + r * 0.95f);
        path.CubicTo(x - r * 1.5f, y - r * 0.1f, x - r * 0.85f, y - r * 1.3f, x, y - r * 0.4f);
        path.CubicTo(x + r * 0.85f, y - r * 1.3f, x + r * 1.5f, y - r * 0.1f, x, y + r * 0.95f);
        path.Close();
        return path.Detach();
    }

    /// <summary>
    /// Two curves between a tip at the lower left and one at the upper right. They bulge by
    /// different amounts, so the leaf is not symmetrical.
    /// </summary>
    private static SKPath Leaf(float x, float y, float r)
    {
        var path = new SKPathBuilder();
        path.MoveTo(x - r, y + r);
        path.CubicTo(x - r, y - r * 0.4f, x, y - r, x + r, y - r);
        path.CubicTo(x + r, y + r * 0.2f, x + r * 0.2f, y + r, x - r, y + r);
        path.Close();
        return path.Detach();
    }

    /// <summary>
    /// Head, stem and flag overlap within one path. Fill lays its ink under the colour, so the ink
    /// of the inner borders is covered and one outline runs round the whole note.
    /// </summary>
    private static SKPath Note()
    {
        var path = new SKPathBuilder();
        path.AddOval(new SKRect(7, 27, 21, 38));
        path.AddRect(new SKRect(17, 6, 21, 33));
        path.MoveTo(17, 6);
        path.CubicTo(26, 8, 34, 12, 31, 23);
        path.CubicTo(29, 17, 24, 15, 18, 15);
        path.Close();
        return path.Detach();
    }

    private static void Ball(SKCanvas canvas)
    {
        Glow(canvas, 32, 32, 31, SKColors.White.WithAlpha(170));
        using SKPaint body = Brush(SKColors.White.WithAlpha(225));
        canvas.DrawCircle(32, 32, 14, body);
        using SKPaint core = Brush(SKColors.White);
        // Sits up and to the left of the body's middle, so that it reads as a highlight.
        canvas.DrawCircle(29, 28, 7, core);
    }

    private static void Flash(SKCanvas canvas)
    {
        Glow(canvas, 64, 64, 60, Hex(0xfff0b0, 200));
        using SKPaint outer = Brush(Hex(0xffd45a));
        using SKPaint inner = Brush(SKColors.White);
        // Both stars have eight points and the same turn, so the white rays lie along the middle
        // of the yellow ones. Changing one turn means changing both.
        canvas.DrawPath(Star(64, 64, 60, 18, 8, 0.2f), outer);
        canvas.DrawPath(Star(64, 64, 42, 14, 8, 0.2f), inner);
    }

    /// <summary>A round cloud in three tones.</summary>
    private static void Puff(SKCanvas canvas)
    {
        (float X, float Y, float R)[] lumps = [(48, 50, 28), (28, 56, 19), (68, 56, 19), (36, 34, 20), (60, 32, 21)];
        // From dark to light, each tone shrinks the lumps and lifts them, so that shade remains
        // below. The lump at (48, 50) with radius 28 reaches down to y 78, then 74, then 65. A
        // tone paints its five lumps before the next begins, which keeps dark borders from showing
        // between them.
        foreach ((float shrink, float down, SKColor color) in ((float, float, SKColor)[])[(0, 0, Hex(0x9d9690)), (3, -1, Hex(0xd8d2c8)), (7, -6, Hex(0xf7f3ea))])
        {
            using SKPaint brush = Brush(color);
            foreach ((float x, float y, float r) in lumps)
                canvas.DrawCircle(x - (shrink > 5 ? 3 : 0), y + down, r - shrink, brush);
        }
    }

    private static void Flame(SKCanvas canvas)
    {
        foreach ((float size, SKColor color) in ((float, SKColor)[])[(1, Hex(0xe2481c)), (0.78f, Hex(0xff9a2e)), (0.5f, Hex(0xffe27a))])
        {
            using SKPaint brush = Brush(color);
            canvas.Save();
            // Moves the origin to the foot of the flame, so that scaling keeps the foot in place
            // and shortens the tongue from above: the outer tip is at y 92 - 88 = 4, the inner one
            // at 92 - 44 = 48. Save and Restore in the loop keep the scales from multiplying.
            canvas.Translate(32, 92);
            canvas.Scale(size, size);
            var path = new SKPathBuilder();
            path.MoveTo(0, 0);
            path.CubicTo(-34, 0, -32, -34, -16, -50);
            path.CubicTo(-16, -38, -8, -36, -6, -40);
            path.CubicTo(-14, -62, 2, -72, 4, -88);
            path.CubicTo(14, -68, 12, -56, 14, -48);
            path.CubicTo(20, -50, 20, -56, 20, -60);
            path.CubicTo(36, -34, 30, 0, 0, 0);
            path.Close();
            canvas.DrawPath(path.Detach(), brush);
            canvas.Restore();
        }
    }

    /// <summary>
    /// The soft band lies inward of the line and both end at the same outer edge: its middle is 0.6
    /// widths further in, but it reaches 1.1 widths outward against the line's 0.5. For radius 70
    /// and width 9 both end at 74.5.
    /// </summary>
    private static void Ring(SKCanvas canvas, float middle, float radius, float width)
    {
        using SKPaint soft = Brush(SKColors.White.WithAlpha(70), width * 2.2f);
        using SKPaint line = Brush(SKColors.White, width);
        canvas.DrawCircle(middle, middle, radius - width * 0.6f, soft);
        canvas.DrawCircle(middle, middle, radius, line);
    }

    private static void MagicCircle(SKCanvas canvas)
    {
        using SKPaint soft = Brush(SKColors.White.WithAlpha(45));
        using SKPaint line = Brush(SKColors.White, 4);
        using SKPaint thin = Brush(SKColors.White.WithAlpha(210), 2.5f);
        canvas.DrawCircle(96, 96, 90, soft);
        canvas.DrawCircle(96, 96, 90, line);
        canvas.DrawCircle(96, 96, 74, thin);
        // With three points and an inner radius of half the outer, the inner corners fall on the
        // straight sides, which leaves a plain triangle. The second star is turned half a circle,
        // and together they form a six-pointed star. The 37 must stay half of 74.
        canvas.DrawPath(Star(96, 96, 74, 37, 3, -MathF.PI / 2), thin);
        canvas.DrawPath(Star(96, 96, 74, 37, 3, MathF.PI / 2), thin);
        for (int i = 0; i < 12; i++)
        {
            canvas.Save();
            canvas.RotateDegrees(i * 30, 96, 96);
            // The remainder gives -1, 0 and 1 in turn, so successive marks lean to one side, stand
            // straight and lean to the other.
            canvas.DrawLine(96, 10, 96 + (i % 3 - 1) * 5, 18, thin);
            // Steps 0, 4 and 8 get a real circle, 120 degrees apart. At the other steps the radius
            // is next to nothing, and the stroke's own width leaves a small dot.
            canvas.DrawCircle(96, 96 - 37, i % 4 == 0 ? 5 : 0.01f, thin);
            canvas.Restore();
        }
    }

    /// <summary>
    /// Three crescents lie inside one another, from a broad orange one to a white core. A larger
    /// inset draws both tips in and narrows the body: at 0 they are at (14, 128) and (140, 18), at
    /// 10 at (24, 118) and (130, 28).
    /// </summary>
    private static void Slash(SKCanvas canvas)
    {
        foreach ((float inset, SKColor color) in ((float, SKColor)[])[(0, Hex(0xffc94a, 150)), (5, Hex(0xffe9a0, 230)), (10, SKColors.White)])
        {
            using SKPaint brush = Brush(color);
            var path = new SKPathBuilder();
            path.MoveTo(14 + inset, 128 - inset);
            path.CubicTo(70, 150 - inset * 1.3f, 152 - inset, 104, 140 - inset, 18 + inset);
            path.CubicTo(124, 84 + inset * 0.2f, 76, 118 + inset * 0.2f, 14 + inset, 128 - inset);
            path.Close();
            canvas.DrawPath(path.Detach(), brush);
        }
    }

    private static void Pillar(SKCanvas canvas)
    {
        using var shader = SKShader.CreateLinearGradient(new(0, 0), new(96, 0),
            [SKColors.White.WithAlpha(0), SKColors.White.WithAlpha(150), SKColors.White.WithAlpha(235), SKColors.White.WithAlpha(150), SKColors.White.WithAlpha(0)],
            [0, 0.3f, 0.5f, 0.7f, 1], SKShaderTileMode.Clamp);
        // Runs from nothing at the top to full strength at 0.7 of the height, about y 157, and
        // stays there.
        using var fade = SKShader.CreateLinearGradient(new(0, 0), new(0, 224),
            [SKColors.White.WithAlpha(0), SKColors.White, SKColors.White.WithAlpha(255)], [0, 0.7f, 1], SKShaderTileMode.Clamp);
        // DstIn keeps the colour of the first gradient and multiplies it by the opacity of the
        // second, so the pillar fades towards its sides and its top at once.
        using var both = SKShader.CreateCompose(shader, fade, SKBlendMode.DstIn);
        using var brush = new SKPaint { Shader = both, IsAntialias = true };
        var path = new SKPathBuilder();
        path.MoveTo(0, 0);
        path.LineTo(96, 0);
        path.LineTo(96, 208);
        // Rounds off the foot. The curve reaches down to y 221.5, just inside the picture's 224.
        path.CubicTo(80, 226, 16, 226, 0, 208);
        path.Close();
        canvas.DrawPath(path.Detach(), brush);
    }

    /// <summary>A spot of paint.</summary>
    private static void Splat(SKCanvas canvas, int seed)
    {
        using SKPaint edge = Brush(new(205, 205, 205));
        using SKPaint brush = Brush(SKColors.White);
        // Grey blobs first, then white ones up to 2.5 smaller. Painting them in two passes lets
        // the white areas run together with a grey rim around the whole splash rather than around
        // each blob.
        for (int pass = 0; pass < 2; pass++)
        {
            for (int i = 0; i < 15; i++)
            {
                // The first six blobs sit close to the middle and form the body; the other nine
                // are droplets farther out. Steps of 2.4 radians spread them without visible rows.
                // Both passes must get the same numbers from Random, or the white would slip off
                // its rim.
                float angle = i * 2.4f + seed, far = i < 6 ? 14 : 20 + 27 * Ground.Noise.Random(i, seed, 3),
                r = i < 6 ? 17 : 2.5f + 6 * Ground.Noise.Random(i, seed, 4);
                // The factor 0.8 flattens the splash, and the maximum keeps a tiny droplet's
                // radius from going below zero.
                canvas.DrawCircle(56 + MathF.Cos(angle) * far, 56 + MathF.Sin(angle) * far * 0.8f, pass == 0 ? r : MathF.Max(r - 2.5f, 0), pass == 0 ? edge : brush);
            }
        }
    }

    /// <summary>Drops that fly off to all sides.</summary>
    private static void Spray(SKCanvas canvas)
    {
        using SKPaint brush = Brush(SKColors.White);
        // Thirteen steps of 27.7 degrees make 360.1, one full turn.
        for (int i = 0; i < 13; i++)
        {
            canvas.Save();
            canvas.RotateDegrees(i * 27.7f, 56, 56);
            // The drop is set above the middle with its tip up, so after the rotation the tip
            // points outward.
            canvas.DrawPath(Drop(56, 56 - 22 - 26 * Ground.Noise.Random(i, 3, 8), 2.5f + 4 * Ground.Noise.Random(i, 4, 8)), brush);
            canvas.Restore();
        }
    }

    private static void Scorch(SKCanvas canvas)
    {
        Glow(canvas, 96, 96, 94, Hex(0x2a1c18, 235));
        using SKPaint ember = Brush(Hex(0xff7a2a, 170), 3);
        for (int i = 0; i < 14; i++)
        {
            float angle = i * 2.4f, r = 18 + 46 * Ground.Noise.Random(i, 1, 9);
            float x = 96 + MathF.Cos(angle) * r, y = 96 + MathF.Sin(angle) * r;
            // The direction is three times the angle of the place, so the embers lie crosswise
            // instead of pointing away from the middle.
            canvas.DrawLine(x, y, x + 9 * MathF.Cos(angle * 3), y + 9 * MathF.Sin(angle * 3), ember);
        }
    }

    private static void Crack(SKCanvas canvas)
    {
        Glow(canvas, 80, 80, 60, Hex(0x3a2c20, 150));
        using SKPaint line = Brush(Hex(0x3a2c20), 1);
        for (int i = 0; i < 9; i++)
        {
            float angle = i * MathF.Tau / 9, x = 80, y = 80;
            for (int part = 0; part < 4; part++)
            {
                // The bend is added to the angle of the part before, so an arm wanders instead of
                // zigzagging about its first direction. One bend is at most 0.55 radians either
                // way.
                angle += (Ground.Noise.Random(i, part, 21) - 0.5f) * 1.1f;
                float nx = x + MathF.Cos(angle) * 17, ny = y + MathF.Sin(angle) * 17;
                // Arms taper through 6, 4.5, 3 and 1.5. Four parts of 17 reach at most 68 from the
                // middle, within the 80 available.
                line.StrokeWidth = 6 - part * 1.5f;
                canvas.DrawLine(x, y, nx, ny, line);
                (x, y) = (nx, ny);
            }
        }
    }

    /// <summary>
    /// Draws "!" from a wedge and a dot, and a question mark for whatever other text it is given. A
    /// further letter needs a branch of its own.
    /// </summary>
    private static void Letter(SKCanvas canvas, string text, SKColor color)
    {
        if (text == "!")
        {
            Fill(canvas, Polygon(14, 5, 26, 5, 24, 29, 16, 29), color, 3);
            Fill(canvas, Circle(20, 38, 4.5f), color, 3);
            return;
        }
        var path = new SKPathBuilder();
        path.MoveTo(11, 15);
        path.CubicTo(11, 3, 30, 3, 30, 15);
        path.CubicTo(30, 23, 20, 21, 20, 30);
        using SKPaint ink = Brush(Ink, 12);
        using SKPaint line = Brush(color, 6);
        using SKPath curve = path.Detach();
        canvas.DrawPath(curve, ink);
        Fill(canvas, Circle(20, 40, 3.5f), color, 3);
        canvas.DrawPath(curve, line);
    }

    private static void Skull(SKCanvas canvas)
    {
        var path = new SKPathBuilder();
        path.AddOval(new SKRect(7, 5, 49, 43));
        path.AddRoundRect(new SKRoundRect(new SKRect(17, 33, 39, 54), 5));
        using SKPath skull = path.Detach();
        Fill(canvas, skull, Hex(0xf6f0e2), 3);
        using SKPaint whole = Brush(Hex(0xf6f0e2));
        // Paints over the edge lines that Fill drew where the top of the jaw, at y 33, lies inside
        // the head. The oval is smaller than the head, so the shading at the skull's border
        // survives.
        canvas.DrawOval(new SKRect(10, 9, 46, 40), whole);
        using SKPaint dark = Brush(Ink);
        canvas.DrawOval(new SKRect(14, 20, 25, 33), dark);
        canvas.DrawOval(new SKRect(31, 20, 42, 33), dark);
        canvas.DrawPath(Polygon(28, 33, 31, 39, 25, 39), dark);
        using SKPaint line = Brush(Ink, 2.4f);
        // Three gaps between the teeth, at x 22, 28 and 34.
        for (int x = 22; x <= 34; x += 6)
            canvas.DrawLine(x, 45, x, 53, line);
    }

    private static void Coin(SKCanvas canvas)
    {
        Fill(canvas, Circle(20, 20, 15), Hex(0xf6bd2e), 3);
        using SKPaint line = Brush(Hex(0xc98a1a), 2.5f);
        canvas.DrawCircle(20, 20, 10, line);
        using SKPaint brush = Brush(Hex(0xfff0b4));
        canvas.DrawPath(Star(20, 20, 7, 3, 4, 0), brush);
    }

    /// <summary>
    /// The middle is nearly clear and the rim dense, so what is inside the bubble stays visible.
    /// The oval reaches 82 above and below the middle, past the gradient's 78; Clamp gives that
    /// last strip the rim's opacity.
    /// </summary>
    private static void Bubble(SKCanvas canvas)
    {
        using var shader = SKShader.CreateRadialGradient(new(80, 88), 78,
            [SKColors.White.WithAlpha(10), SKColors.White.WithAlpha(35), SKColors.White.WithAlpha(150)], [0, 0.65f, 1], SKShaderTileMode.Clamp);
        using var body = new SKPaint { Shader = shader, IsAntialias = true };
        canvas.DrawOval(new SKRect(6, 6, 154, 170), body);
        using SKPaint line = Brush(SKColors.White.WithAlpha(210), 4);
        canvas.DrawOval(new SKRect(6, 6, 154, 170), line);
        using SKPaint glint = Brush(SKColors.White.WithAlpha(220), 9);
        // Angles run clockwise from the right, so 200 to 242 degrees places the glint at the upper
        // left.
        canvas.DrawArc(new SKRect(24, 24, 136, 152), 200, 42, false, glint);
    }

    private static void Ice(SKCanvas canvas)
    {
        using SKPath body = Polygon(22, 122, 8, 74, 24, 30, 58, 6, 90, 26, 104, 72, 92, 122);
        using SKPaint ink = Brush(Hex(0x2f6f9a, 230), 6);
        // Fill is not used because the body is see-through: the inner half of this stroke shows
        // through the colour laid over it and thickens the rim.
        canvas.DrawPath(body, ink);
        using SKPaint fill = Brush(Hex(0x9fe4ff, 150));
        canvas.DrawPath(body, fill);
        using SKPaint light = Brush(SKColors.White.WithAlpha(150));
        canvas.DrawPath(Polygon(24, 30, 58, 6, 48, 62, 16, 74), light);
        canvas.DrawPath(Polygon(66, 70, 90, 26, 94, 60, 74, 104), light);
    }

    private static void Lock(SKCanvas canvas)
    {
        using SKPaint ink = Brush(Ink, 11);
        using SKPaint bow = Brush(Hex(0xc3ccd6), 5);
        // The upper half of an oval, whose ends are at y 21. The body is drawn afterwards and its
        // outline begins at y 20, so it hides them.
        canvas.DrawArc(new SKRect(13, 6, 35, 36), 180, 180, false, ink);
        canvas.DrawArc(new SKRect(13, 6, 35, 36), 180, 180, false, bow);
        Fill(canvas, Polygon(7, 23, 41, 23, 41, 47, 7, 47), Hex(0xe8b23a), 3);
        using SKPaint dark = Brush(Ink);
        canvas.DrawCircle(24, 33, 4, dark);
        canvas.DrawRect(22, 33, 4, 9, dark);
    }

    /// <summary>The reach of a coming blow: one unit in radius.</summary>
    private static void Warn(SKCanvas canvas)
    {
        using var shader = SKShader.CreateRadialGradient(new(128, 128), 124, [Hex(0xff4a2a, 60), Hex(0xff4a2a, 90), Hex(0xff4a2a, 165)], [0, 0.7f, 1],
            SKShaderTileMode.Clamp);
        using var fill = new SKPaint { Shader = shader, IsAntialias = true };
        canvas.DrawCircle(128, 128, 124, fill);
        using SKPaint line = Brush(Hex(0xffd0b0), 5);
        // At radius 122 and 5 wide, the line ends at 124.5, almost flush with the filled disc, so
        // the mark does not promise a wider reach.
        canvas.DrawCircle(128, 128, 122, line);
    }

    private static void Arrow(SKCanvas canvas)
    {
        using SKPaint ink = Brush(Ink, 7);
        using SKPaint shaft = Brush(Hex(0xd8b77a), 3.2f);
        // The shaft's ink lies under the head and feathers, and its colour is added last, over
        // both. That way no dark line crosses the arrow where the parts meet.
        canvas.DrawLine(10, 12, 56, 12, ink);
        Fill(canvas, Polygon(54, 5, 69, 12, 54, 19, 57, 12), Hex(0xdce6f0), 2);
        Fill(canvas, Polygon(4, 5, 16, 5, 21, 12, 16, 19, 4, 19, 9, 12), Hex(0xf6efe0), 2);
        canvas.DrawLine(10, 12, 56, 12, shaft);
    }

    private static void Boulder(SKCanvas canvas)
    {
        Fill(canvas, Polygon(8, 34, 16, 14, 36, 7, 55, 20, 57, 42, 40, 57, 19, 53), Hex(0x9c9a98), 3);
        using SKPaint light = Brush(Hex(0xbdbab4));
        // The lit and shaded faces are painted without a clip, so their corners have to lie inside
        // the boulder's own.
        canvas.DrawPath(Polygon(18, 17, 36, 10, 44, 24, 26, 30), light);
        using SKPaint dark = Brush(Hex(0x77747a));
        canvas.DrawPath(Polygon(42, 40, 56, 34, 54, 42, 40, 55, 30, 53), dark);
    }

    /// <summary>Blades about a middle, 220 pixels from it.</summary>
    private static void Blades(SKCanvas canvas)
    {
        for (int i = 0; i < 4; i++)
        {
            canvas.Save();
            canvas.RotateDegrees(i * 90, 256, 256);
            for (int part = 0; part < 4; part++)
            {
                using SKPaint trail = Brush(SKColors.White.WithAlpha((byte)(35 + part * 30)), 4 + part * 3);
                // Four arcs of 14 degrees at steps of 13 overlap slightly and end at 261, just
                // short of the blade at 270. They grow from opacity 35 to 125 and from width 4 to
                // 13 towards the blade.
                canvas.DrawArc(new SKRect(36, 36, 476, 476), 208 + part * 13, 14, false, trail);
            }
            canvas.Translate(256, 36);
            // Turns the upright blade almost along the circle, in the direction of its travel; 90
            // would be the exact tangent.
            canvas.RotateDegrees(82);
            canvas.Scale(1.25f);
            Fill(canvas, Polygon(0, -34, 9, -20, 7, 14, -7, 14, -9, -20), Hex(0xdfe8f2), 2.5f);
            Fill(canvas, Polygon(-13, 14, 13, 14, 13, 20, -13, 20), Hex(0xf0b93a), 2.5f);
            Fill(canvas, Polygon(-4, 20, 4, 20, 4, 32, -4, 32), Hex(0x8a5a34), 2.5f);
            canvas.Restore();
        }
    }

    /// <summary>The ring under a figure, seen as obliquely as it.</summary>
    private static void Foot(SKCanvas canvas)
    {
        canvas.Translate(64, 64);
        canvas.Scale(1, 0.56f);
        using SKPaint fill = Brush(SKColors.White.WithAlpha(55));
        using SKPaint line = Brush(SKColors.White, 6);
        using SKPaint thin = Brush(SKColors.White.WithAlpha(150), 3);
        canvas.DrawCircle(0, 0, 56, fill);
        canvas.DrawCircle(0, 0, 56, line);
        canvas.DrawCircle(0, 0, 46, thin);
    }

    /// <summary>The ground that the own troop takes up: 2.56 units in radius, seen at a slant.</summary>
    private static void Troop(SKCanvas canvas)
    {
        LieDown(canvas);
        using SKPaint fill = Brush(SKColors.White.WithAlpha(26));
        using SKPaint line = Brush(SKColors.White.WithAlpha(170), 4);
        // The 160 pixels stand for 2.56 units, so one unit is 62.5 pixels. With its line the ring
        // reaches 162 of the 168 pixels to either side.
        canvas.DrawCircle(0, 0, 160, fill);
        canvas.DrawCircle(0, 0, 160, line);
    }

    /// <summary>As large as the own troop's mark, with barbs that point at whoever stands in it.</summary>
    private static void Target(SKCanvas canvas)
    {
        LieDown(canvas);
        using SKPaint fill = Brush(SKColors.White.WithAlpha(40));
        canvas.DrawCircle(0, 0, 152, fill);
        using SKPaint ink = Brush(Ink.WithAlpha(120), 15);
        using SKPaint line = Brush(SKColors.White, 9);
        for (int i = 0; i < 4; i++)
        {
            // An arc covers 14 to 76 degrees of its quarter, which leaves a gap of 28 around each
            // barb.
            canvas.DrawArc(new SKRect(-152, -152, 152, 152), 14, 62, false, ink);
            canvas.DrawArc(new SKRect(-152, -152, 152, 152), 14, 62, false, line);
            Fill(canvas, Polygon(162, -20, 162, 20, 118, 0), SKColors.White, 3);
            // The turns accumulate and bring the next quarter into the place of this one, so the
            // body can use the same coordinates four times.
            canvas.RotateDegrees(90);
        }
    }

    /// <summary>
    /// Puts the origin in the middle of a 336 by 256 picture and flattens the height. The change
    /// stays on the canvas on purpose: the caller then draws plain circles around (0, 0).
    /// </summary>
    private static void LieDown(SKCanvas canvas)
    {
        canvas.Translate(168, 128);
        canvas.Scale(1, 0.75f);
    }
}
