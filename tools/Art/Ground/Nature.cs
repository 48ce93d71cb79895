/*
 * Draws plants and stones from code and stores them in one sheet. Write takes each entry of All,
 * has its maker build a Shape, draws that into a picture of its own, crops and packs the pictures,
 * and writes Nature.png together with the table of rects and pivots. The makers place their parts
 * around a foot at the origin with z upwards, and vary them by R, which draws from the seed and an
 * index. Tree offers an oak or a pine to other code.
 */
using System.Globalization;
using System.Numerics;
using System.Text;
using Ombrel.Art.Figures;

namespace Ombrel.Art.Ground;

/// <summary>What grows and lies on the battlefields: trees, rocks, ferns, reeds, flowers.</summary>
static class Nature
{
    public const float PixelsPerUnit = 64;

    /// <summary>Rows of plants are strips of cells this high, so that also a tree is seen while its foot is below the window.</summary>
    public const float StripHeight = 4;

    /// <summary>
    /// The first two letters of a name decide whether Write counts it as small, and its position in
    /// the list picks how far it stands aside, so an entry put in the middle shifts the plants
    /// after it.
    /// </summary>
    private static readonly (string Name, Func<int, Shape> Draw, int Seed)[] All =
    [
        ("oak1", Oak, 1), ("oak2", Oak, 2), ("oak3", Oak, 3), ("pine1", Pine, 1), ("pine2", Pine, 2), ("pine3", Pine, 3),
        ("rock1", Rock, 1), ("rock2", Rock, 2), ("rock3", Rock, 3), ("crag1", Crag, 1), ("crag2", Crag, 2), ("crag3", Crag, 3),
        ("fern1", Fern, 1), ("fern2", Fern, 2), ("fern3", Fern, 3), ("reed1", Reed, 1), ("reed2", Reed, 2),
        ("tuft1", Tuft, 1), ("tuft2", Tuft, 2), ("flower1", Flower, 1), ("flower2", Flower, 2), ("flower3", Flower, 3),
        ("pebble1", Pebble, 1), ("pebble2", Pebble, 2), ("stump1", Stump, 1), ("mushroom1", Mushroom, 1), ("log1", Log, 1), ("bush1", Bush, 1), ("bush2", Bush, 2),
    ];

    /// <summary>Each thing can stand in so many places of its cell: a, b, c ...</summary>
    public const int Places = 4;

    public static void Write(string content)
    {
        const int side = 320;
        var foot = new Vector2(side / 2, 270);
        // Ferns, tufts, flowers, pebbles and mushrooms count as small and are drawn with 0.5
        // instead of 1; the second letter keeps pines out.
        bool IsSmall(string name) => name[0] is 'f' or 't' or 'p' && name[1] != 'i' || name[0] == 'm';
        var pictures = new Wash[All.Length];
        // Each turn fills only its own slot, so the pictures keep the order of All whichever is
        // done first; areas and places are matched to them by index.
        Parallel.For(0, All.Length,
            i => pictures[i] = new Brush(side, side).Draw(All[i].Draw(All[i].Seed), 0, PixelsPerUnit, foot, IsSmall(All[i].Name) ? 0.5f : 1, 0.34f));
        (int X, int Y, int Width, int Height)[] areas = Array.ConvertAll(pictures, picture => picture.Used());
        (int width, int height, (int X, int Y)[]? places) = Packing.Pack(Array.ConvertAll(areas, area => (area.Width, area.Height)));
        var sheet = new Canvas(width, height);
        var text = new StringBuilder($"{{ \"texture\": \"Nature.png\", \"pixelsPerUnit\": {PixelsPerUnit}, \"sprites\": {{\n");
        for (int i = 0; i < All.Length; i++)
        {
            ((int X, int Y) place, (int X, int Y, int Width, int Height) area) = (places[i], areas[i]);
            for (int y = 0; y < area.Height; y++)
            {
                for (int x = 0; x < area.Width; x++)
                    sheet.Pixels[(place.Y + y) * width + place.X + x] = pictures[i].Stored(area.X + x, area.Y + y);
            }
            // Tiles are placed by the middle of their cell: the foot stands on the strip's lower edge, a little aside.
            for (int at = 0; at < Places; at++)
            {
                // Half is taken off so that the shift goes both ways: a draw of 0.5 gives none,
                // one of 1 gives 22.4 pixels.
                Vector2 aside = new Vector2(Noise.Random(i, at, 7) - 0.5f, Noise.Random(i, at, 8) - 0.5f) * 0.7f * PixelsPerUnit;
                // The pivot is the cell's middle, 128 pixels above the foot, as a share of the
                // cropped area and counted from its lower edge. With an area at 100, 50 of 120 by
                // 230 and no shift, px is 60 / 120 = 0.5 and py is 1 - 92 / 230 = 0.6. For low
                // plants py is above 1, since the cell's middle lies over their picture.
                float px = (foot.X - area.X + aside.X) / area.Width, py = 1 - (foot.Y - StripHeight / 2 * PixelsPerUnit - area.Y + aside.Y) / area.Height;
                text.Append(CultureInfo.InvariantCulture, $"\"{All[i].Name}{(char)('a' + at)}\": {{ \"rect\": [{place.X}, {place.Y}, {area.Width}, {area.Height}], \"pivot\": [{px:0.####}, {py:0.####}] }},\n");
            }
        }
        // The comma after the last sprite has to go before the braces are closed.
        text.Length -= 2;
        string folder = Path.Combine(content, "Scene", "Tiles");
        IndexedPicture.Save(Path.Combine(folder, "Nature.png"), width, height, sheet.Pixels);
        File.WriteAllText(Path.Combine(folder, "Nature.sheet"), text.Append(" } }\n").ToString());
    }

    /// <summary>
    /// Seed 6 gives oak 2 and seed 7 gives pine 4, so variants beyond those in All can come up.
    /// </summary>
    public static Shape Tree(int seed) => seed % 3 == 0 ? Oak(seed % 5 + 1) : Pine(seed % 4 + 1);

    /// <summary>
    /// The same seed and index are meant to give the same draw, so values that should differ need
    /// separate ranges of the index, as in Oak with its 3, 9, 20 and 30.
    /// </summary>
    private static float R(int seed, int i, float from, float to) => float.Lerp(from, to, Noise.Random(seed, i, 17));

    private static Shape Oak(int seed)
    {
        var s = new Shape();
        Paint bark = Paint.Of(0x7a5638), leaf = Paint.Of(seed == 2 ? 0x6f9e3du : 0x5c9140u), light = Paint.Of(seed == 2 ? 0x86b248u : 0x71a44au);
        // The whole crown rests on h: at 0.6 the lower ring lies around 0.82, the upper around
        // 1.12 and the top ball at 1.32.
        float h = R(seed, 0, 0.55f, 0.7f);
        s.Join(() =>
        {
            s.Limb(new(0, 0, 0), new(0.02f, 0, h), 0.12f, 0.085f, bark);
            for (int i = 0; i < 3; i++)
                s.Limb(new(0, 0, 0.05f), new(MathF.Cos(i * 2.1f) * 0.16f, MathF.Sin(i * 2.1f) * 0.16f, 0), 0.07f, 0.04f, bark);
        });
        s.Join(() =>
        {
            for (int i = 0; i < 6; i++)
            {
                float a = i * MathF.Tau / 6 + seed;
                s.Ball(new(MathF.Cos(a) * 0.34f, MathF.Sin(a) * 0.3f, h + 0.22f + R(seed, i + 3, -0.06f, 0.06f)), R(seed, i + 9, 0.25f, 0.31f), leaf);
            }
        });
        s.Join(() =>
        {
            for (int i = 0; i < 4; i++)
            {
                float a = i * MathF.Tau / 4 + seed * 1.7f;
                s.Ball(new(MathF.Cos(a) * 0.2f, MathF.Sin(a) * 0.17f, h + 0.52f + R(seed, i + 20, -0.05f, 0.05f)), R(seed, i + 30, 0.22f, 0.27f), light);
            }
            s.Ball(new(0, 0, h + 0.72f), 0.2f, light);
        });
        return s;
    }

    private static Shape Pine(int seed)
    {
        var s = new Shape();
        Paint bark = Paint.Of(0x6e4b33), needles = Paint.Of(seed == 3 ? 0x5a8a52u : 0x467a4eu);
        float k = R(seed, 0, 0.92f, 1.12f);
        s.Limb(new(0, 0, 0), new(0, 0, 0.4f), 0.085f, 0.07f, bark);
        for (int i = 0; i < 4; i++)
        {
            // Each tier starts below the tip of the one before, so that no gap shows: with k at 1
            // the first goes from 0.28 to 0.78 and the second from 0.61 to 1.11. The trunk ends at
            // 0.4, inside the first tier.
            float low = (0.28f + i * 0.33f) * k, wide = (0.5f - i * 0.1f) * k, high = low + 0.5f * k;
            s.Turned(Matrix4x4.CreateRotationY(R(seed, i + 1, -0.05f, 0.05f)), needles, new(0, low + 0.05f), new(wide * 0.93f, low - 0.02f),
                new(wide, low + 0.03f), new(wide * 0.6f, low + 0.2f * k), new(wide * 0.2f, high - 0.05f), new(0, high));
        }
        return s;
    }

    private static Shape Rock(int seed)
    {
        var s = new Shape();
        Stone(s, new(0, 0, 0), R(seed, 1, 0.36f, 0.46f), seed);
        if (seed != 2)
            Stone(s, new(0.33f, -0.2f, 0), 0.18f, seed + 10);
        return s;
    }

    private static Shape Crag(int seed)
    {
        var s = new Shape();
        Stone(s, new(0, 0.1f, 0), R(seed, 1, 0.62f, 0.75f), seed + 20, 1.35f);
        Stone(s, new(0.42f, -0.15f, 0), 0.4f, seed + 30);
        Stone(s, new(-0.45f, -0.2f, 0), 0.34f, seed + 40);
        return s;
    }

    /// <summary>A boulder with flat faces; moss lies on some.</summary>
    private static void Stone(Shape s, Vector3 at, float size, int seed, float tall = 1)
    {
        Paint gray = Paint.Of(seed % 2 == 0 ? 0xa3a39cu : 0x9a9c9fu), moss = Paint.Of(0x86a551);
        const int sides = 7, rings = 4;
        // One column more than there are sides: the last repeats the first, by j % sides, so that
        // the surface closes.
        var points = new Vector3[rings, sides + 1];
        for (int i = 0; i < rings; i++)
        {
            for (int j = 0; j <= sides; j++)
            {
                // Points stray by up to a quarter of a side, so neighbours don't swap places, and
                // each ring is turned half a side against the one below.
                float a = (j % sides + R(seed, j % sides + i * 10, -0.25f, 0.25f) + i * 0.5f) * MathF.Tau / sides;
                float r = size * (i == 0 ? 1 : i == 1 ? 0.98f : i == 2 ? 0.66f : 0.02f) * R(seed, j % sides + i * 20, 0.88f, 1.1f);
                // The lowest ring lies slightly under the ground and gets no random height, so
                // that the foot stays even. At size 0.4 and tall 1 the rings stand at about -0.02,
                // 0.17, 0.36 and 0.4.
                points[i, j] = at + new Vector3(MathF.Cos(a) * r, MathF.Sin(a) * r,
                    size * tall * (i == 0 ? -0.05f : i == 1 ? 0.42f : i == 2 ? 0.9f : 1.0f) * (i == 0 ? 1 : R(seed, j % sides + i * 30, 0.9f, 1.08f)));
            }
        }
        s.Join(() =>
        {
            for (int i = 0; i + 1 < rings; i++)
            {
                for (int j = 0; j < sides; j++)
                {
                    Vector3 a = points[i, j], b = points[i, j + 1], c = points[i + 1, j], d = points[i + 1, j + 1];
                    // Only the topmost row of faces can be mossy, and both triangles of a face
                    // take the same paint.
                    Paint paint = i == rings - 2 && R(seed, j, 0, 1) < 0.4f ? moss : gray;
                    // Four uneven points need not lie in one plane, so each face is split along b
                    // and c into two triangles; a point given twice turns a net of two by two into
                    // a triangle.
                    s.Net(new[,] { { a, b }, { c, b } }, i > 0 ? paint : gray);
                    s.Net(new[,] { { c, b }, { c, d } }, i > 0 ? paint : gray);
                }
            }
        });
    }

    private static Shape Fern(int seed)
    {
        var s = new Shape();
        Paint green = Paint.Of(seed == 2 ? 0x86ad3fu : 0x6f9f43u), light = Paint.Of(0x9cc357);
        for (int i = 0; i < 9; i++)
        {
            // Steps of 2.4 radians, about 137.5 degrees, spread the leaves around without lining
            // them up.
            float a = i * 2.4f + seed, out_ = R(seed, i, 0.1f, 0.3f), high = R(seed, i + 20, 0.26f, 0.44f);
            Vector3 foot = new(MathF.Cos(a) * out_ * 0.6f, MathF.Sin(a) * out_ * 0.6f, 0), way = new(MathF.Cos(a), MathF.Sin(a), 0);
            s.Tube([foot, foot + way * 0.05f + new Vector3(0, 0, high * 0.6f), foot + way * 0.17f + new Vector3(0, 0, high)], 0.045f, 0.008f,
                i % 3 == 0 ? light : green);
        }
        return s;
    }

    private static Shape Reed(int seed)
    {
        var s = new Shape();
        for (int i = 0; i < 7; i++)
        {
            float a = i * 2.4f + seed, r = R(seed, i, 0.05f, 0.28f), high = R(seed, i + 10, 0.55f, 0.85f);
            Vector3 foot = new(MathF.Cos(a) * r, MathF.Sin(a) * r * 0.8f, 0), top = foot + new Vector3(R(seed, i + 30, -0.1f, 0.1f), 0, high);
            s.Limb(foot, top, 0.02f, 0.012f, Paint.Of(0x7f9c4a));
            // Every other stalk bears a head over its upper 22 hundredths, thicker than the stalk
            // so that it encloses it.
            if (i % 2 == 0)
                s.Limb(Vector3.Lerp(foot, top, 0.78f), top, 0.035f, 0.035f, Paint.Of(0x7c5230));
        }
        return s;
    }

    private static Shape Tuft(int seed)
    {
        var s = new Shape();
        // Feet span 0.14 and tips 0.34, so the five blades fan out; the seed changes only their
        // heights.
        for (int i = 0; i < 5; i++)
            s.Limb(new((i - 2) * 0.035f, 0, 0), new((i - 2) * 0.085f, 0, R(seed, i, 0.12f, 0.2f)), 0.02f, 0.004f, Paint.Of(i % 2 == 0 ? 0x6f9f43u : 0x9cc357u));
        return s;
    }

    private static Shape Flower(int seed)
    {
        Shape s = Tuft(seed + 5);
        var petals = Paint.Of(seed switch { 1 => 0xffffffu, 2 => 0xffd84au, _ => 0xff8a6au });
        for (int i = 0; i < 3; i++)
        {
            var at = new Vector3((i - 1) * 0.13f, R(seed, i, -0.08f, 0.08f), R(seed, i + 5, 0.13f, 0.2f));
            s.Ball(at, new Vector3(0.048f, 0.048f, 0.03f), Matrix4x4.Identity, petals);
            s.Ball(at + new Vector3(0, -0.02f, 0.025f), 0.018f, Paint.Mark(seed == 1 ? 0xffd84au : 0xfff4c8u));
        }
        return s;
    }

    private static Shape Pebble(int seed)
    {
        var s = new Shape();
        for (int i = 0; i < 3; i++)
        {
            s.Ball(new(R(seed, i, -0.14f, 0.14f), R(seed, i + 4, -0.1f, 0.1f), 0.015f), new Vector3(R(seed, i + 8, 0.045f, 0.085f), 0.05f, 0.045f),
                Matrix4x4.Identity, Paint.Of(0xaeada4));
        }
        return s;
    }

    private static Shape Stump(int seed)
    {
        var s = new Shape();
        Paint bark = Paint.Of(0x7a5638);
        s.Join(() =>
        {
            s.Turned(Matrix4x4.Identity, bark, new(0.2f, -0.02f), new(0.16f, 0.1f), new(0.155f, 0.22f));
            for (int i = 0; i < 4; i++)
                s.Limb(new(0, 0, 0.04f), new(MathF.Cos(i * 1.6f) * 0.24f, MathF.Sin(i * 1.6f) * 0.24f, 0), 0.07f, 0.03f, bark);
        });
        // Starts at the rim where the bark ends, so that no gap opens between the two.
        s.Turned(Matrix4x4.Identity, Paint.Of(0xe0bd86), new(0.155f, 0.22f), new(0, 0.222f));
        return s;
    }

    private static Shape Mushroom(int seed)
    {
        var s = new Shape();
        for (int i = 0; i < 2; i++)
        {
            // The second mushroom is 0.65 the size of the first. Stems reach up to 0.11 * k while
            // caps begin at 0.075 * k, so the two overlap.
            float x = i * 0.15f, k = 1 - i * 0.35f;
            s.Limb(new(x, 0, 0), new(x, 0, 0.11f * k), 0.032f * k, 0.028f * k, Paint.Of(0xf2e8d2));
            s.Ball(new(x, 0, 0.13f * k), new Vector3(0.085f, 0.085f, 0.055f) * k, Matrix4x4.Identity, Paint.Of(0xc9452f));
            s.Ball(new(x + 0.02f, -0.05f * k, 0.165f * k), 0.016f, Paint.Mark(0xfff6e4));
        }
        return s;
    }

    private static Shape Log(int seed)
    {
        var s = new Shape();
        s.Limb(new(-0.38f, 0.06f, 0.1f), new(0.34f, -0.08f, 0.1f), 0.11f, 0.1f, Paint.Of(0x86603f));
        s.Ball(new(0.42f, -0.095f, 0.1f), new Vector3(0.025f, 0.085f, 0.085f), Matrix4x4.Identity, Paint.Of(0xe0bd86));
        s.Ball(new(-0.1f, 0, 0.19f), new Vector3(0.17f, 0.07f, 0.03f), Matrix4x4.Identity, Paint.Of(0x86a551));
        return s;
    }

    private static Shape Bush(int seed)
    {
        var s = new Shape();
        Paint leaf = Paint.Of(0x62953f), light = Paint.Of(0x7aab48);
        s.Join(() =>
        {
            for (int i = 0; i < 5; i++)
                s.Ball(new((i - 2) * 0.14f, R(seed, i, -0.08f, 0.08f), R(seed, i + 9, 0.12f, 0.17f)), R(seed, i + 5, 0.15f, 0.19f), leaf);
        });
        s.Join(() =>
        {
            for (int i = 0; i < 3; i++)
                s.Ball(new((i - 1) * 0.17f, -0.02f, 0.28f), 0.125f, light);
        });
        // Only bush 1 bears berries; their draws start at 40, clear of those used for the leaves.
        if (seed == 1)
        {
            for (int i = 0; i < 6; i++)
                s.Ball(new(R(seed, i + 40, -0.28f, 0.28f), -0.17f, R(seed, i + 50, 0.1f, 0.33f)), 0.026f, Paint.Mark(0xd6402f));
        }
        return s;
    }
}
