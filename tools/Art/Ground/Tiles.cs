/*
 * Paints the ground pictures pixel by pixel: Grass makes one large picture whose borders meet, and
 * Tile makes each kind of ground for 15 sets of corners in two drawings, which Write gathers in
 * one sheet with a list of names and places. For each pixel, Tile works out how far it lies within
 * the border of its kind, and Earth, Water, Ford or Floor turns that distance into colour and
 * alpha. Neighbouring tiles fit because what belongs to a single tile or drawing fades out towards
 * the tile's border.
 */
using System.Numerics;
using System.Text;
using Ombrel.Art.Figures;
using static Ombrel.Art.Ground.Noise;

namespace Ombrel.Art.Ground;

/// <summary>
/// Grass that repeats after eight cells, and what lies on it: paths, water, fords, the floor of woods. Those tiles stand
/// between four cells, one at each corner; their number tells which corners they cover: 1 lower left, 2 lower right,
/// 4 upper left, 8 upper right. Tiles with "b" are a second drawing of the same.
/// </summary>
static class Tiles
{
    public const int Side = 64, GrassCells = 8;
    /// <summary>
    /// The place in this list is the kind's number: it picks the case in Tile and the rows in the
    /// sheet. Scenes.Lay asks for the tiles by these names.
    /// </summary>
    public static readonly string[] Kinds = ["path", "water", "ford", "wood", "meadow"];

    public static void Write(string content)
    {
        string folder = Path.Combine(content, "Scene", "Tiles");
        Canvas grass = Grass();
        IndexedPicture.Save(Path.Combine(folder, "Grass.png"), grass.Width, grass.Height, grass.Pixels);

        const int gap = 2, step = Side + gap * 2, columns = 15;
        var sheet = new Canvas(step * columns, step * Kinds.Length * 2);
        var text = new StringBuilder($"{{ \"texture\": \"Ground.png\", \"pixelsPerUnit\": {Side}, \"sprites\": {{\n");
        for (int kind = 0; kind < Kinds.Length; kind++)
        {
            for (int variant = 0; variant < 2; variant++)
            {
                for (int corners = 1; corners < 16; corners++)
                {
                    // Two rows for each kind and a column for each set of corners, in steps of 64
                    // + 4 = 68. Water, corners 3, second drawing: x = 2 * 68 + 2 = 138, y = 3 * 68
                    // + 2 = 206.
                    int x = (corners - 1) * step + gap, y = (kind * 2 + variant) * step + gap;
                    sheet.Copy(Tile(kind, corners, variant), x, y, gap);
                    text.Append($"\"{Kinds[kind]}{corners}{(variant > 0 ? "b" : "")}\": {{ \"rect\": [{x}, {y}, {Side}, {Side}] }},\n");
                }
            }
        }
        // Takes off the ",\n" behind the last entry.
        text.Length -= 2;
        IndexedPicture.Save(Path.Combine(folder, "Ground.png"), sheet.Width, sheet.Height, sheet.Pixels);
        File.WriteAllText(Path.Combine(folder, "Ground.sheet"), text.Append(" } }\n").ToString());
    }

    private static Canvas Grass()
    {
        const int size = Side * GrassCells;
        var canvas = new Canvas(size, size);
        Vector3 basis = Paint.Rgb(0x86b153), dark = Paint.Rgb(0x7fab4f), light = Paint.Rgb(0x8eb758);
        for (int y = 0; y < size; y++)
        {
            for (int x = 0; x < size; x++)
            {
                // Both run from 0 to 1 over the whole picture, the range over which Rough repeats,
                // so opposite borders meet.
                float u = x / (float)size, v = y / (float)size;
                // Washes of colour with soft borders.
                float hill = Rough(u, v, 4, 11), dip = Rough(u, v, 6, 37);
                var color = Vector3.Lerp(basis, light, Smooth(0.1f, 0.24f, hill) * 0.75f);
                // Dark goes over light, so it wins where both washes meet.
                canvas.Set(x, y, Vector3.Lerp(color, dark, Smooth(0.12f, 0.26f, dip) * 0.8f));
            }
        }
        // Blades of grass, some darker, some lighter than the ground.
        for (int i = 0; i < 400; i++)
        {
            // The second number given to Random sets apart the values of one tuft: 1 and 2 for its
            // place, 3 for its colour, 4 for its blades, 5 and up for their lengths.
            float x = Noise.Random(i, 1, 5) * size, y = Noise.Random(i, 2, 5) * size;
            bool bright = Noise.Random(i, 3, 5) > 0.45f;
            // 2 to 4 blades: a value below 0.4 gives 2, below 0.8 gives 3, the rest 4.
            int blades = 2 + (int)(Noise.Random(i, 4, 5) * 2.5f);
            for (int blade = 0; blade < blades; blade++)
            {
                // The lean is counted from the middle blade, so three blades get -0.42, 0 and 0.42
                // and spread like a fan.
                float lean = (blade - (blades - 1) / 2f) * 0.42f, length = 4.5f + 4 * Noise.Random(i, 5 + blade, 5);
                for (float t = 0; t < length; t += 0.5f)
                    Dot(x + blade * 2.2f + lean * t, y - t, 0.95f * (1 - t / length * 0.6f), bright ? Paint.Rgb(0x9cc462) : Paint.Rgb(0x74a049), 0.75f);
            }
        }
        return canvas;

        void Dot(float px, float py, float radius, Vector3 color, float share)
        {
            for (int y = (int)MathF.Floor(py - radius); y <= py + radius + 1; y++)
            {
                for (int x = (int)MathF.Floor(px - radius); x <= px + radius + 1; x++)
                {
                    // Soft edge: full up to half a pixel within the radius, nothing from half a
                    // pixel beyond it. A radius of 0.95 covers a pixel at distance 1 by 0.45.
                    float cover = Math.Clamp(radius + 0.5f - Vector2.Distance(new(x + 0.5f, y + 0.5f), new(px, py)), 0, 1);
                    // Blades that cross a border go on at the opposite one: x = -1 becomes 511.
                    // Adding the size is needed because the remainder of a negative number is
                    // negative.
                    canvas.Mix((x % size + size) % size, (y % size + size) % size, color, cover * share);
                }
            }
        }
    }

    private static Canvas Tile(int kind, int corners, int variant)
    {
        var canvas = new Canvas(Side, Side);
        for (int y = 0; y < Side; y++)
        {
            for (int x = 0; x < Side; x++)
            {
                // Rows of a picture run down, while v runs up, so that v = 0 is the side of the
                // lower corners 1 and 2.
                float u = (x + 0.5f) / Side, v = 1 - (y + 0.5f) / Side;
                float here = Field(u, v);
                const float e = 0.02f;
                // The slope is measured over 0.02 to either side. Dividing the value by its
                // steepness turns it into a distance in tile widths: with corners 3 it falls from
                // 0.5 to -0.5 over one tile, so the steepness is about 1.
                Vector2 slope = new Vector2(Field(u + e, v) - Field(u - e, v), Field(u, v + e) - Field(u, v - e)) / (2 * e);
                // The lower limit keeps the distance from growing without bound where the field is
                // flat, as in a full tile, where 0.9 / 0.75 gives 1.2.
                float steep = MathF.Max(slope.Length(), 0.75f);
                float distance = here / steep;
                (Vector3 color, float alpha) = kind switch
                {
                    0 => Earth(u, v, distance, variant),
                    1 => Water(u, v, distance, -slope / MathF.Max(slope.Length(), 0.01f)),
                    2 => Ford(u, v, distance, variant),
                    3 => Floor(u, v, distance, Paint.Rgb(0x5f8a3e), Paint.Rgb(0x557c39)),
                    _ => Floor(u, v, distance, Paint.Rgb(0x98bf55), Paint.Rgb(0x8ab34d)),
                };
                canvas.Set(x, y, color, alpha);
            }
        }
        return canvas;

        // Above 0 inside; the wobble of a second drawing ends at the tile's border, where all must fit.
        float Field(float u, float v)
        {
            float c(int bit) => (corners & bit) != 0 ? 0.5f : -0.5f;
            // Blended between the four corners. Along a side only the two corners there count, and
            // the neighbouring tile shares both.
            float flat = float.Lerp(float.Lerp(c(1), c(2), u), float.Lerp(c(4), c(8), u), v);
            if (corners == 15)
                return 0.9f;
            // 0 on the tile's border and beyond, 1 from a quarter of the tile inwards.
            float border = Math.Clamp(MathF.Min(MathF.Min(u, 1 - u), MathF.Min(v, 1 - v)) * 4, 0, 1);
            // The first wobble depends on the kind alone and repeats over a tile, so it is the
            // same on both sides of a border. The second differs by corners and drawing and must
            // be held back by the border factor.
            return flat + 0.05f * Rough(u, v, 2, 71 + kind, 1) + 0.09f * border * Rough(u, v, 2, 90 + variant * 13 + corners + kind * 31, 2);
        }
    }

    private static (Vector3, float) Earth(float u, float v, float d, int variant)
    {
        float frayed = d + 0.018f * Rough(u, v, 12, 3, 2);
        Vector3 earth = Paint.Rgb(0xd3b37e), worn = Paint.Rgb(0xd9bb87), edge = Paint.Rgb(0xa98a58);
        // Own is 0 at the tile's border, which leaves plain earth there in both drawings.
        var color = Vector3.Lerp(earth, worn, Smooth(0.05f, 0.14f, Own(u, v) * Rough(u, v, 2, 19 + variant * 5)) * 0.9f);
        // Small stones.
        float stone = Own(u, v) * At(u * 9, v * 9, 9, 23 + variant);
        // Above 0.62 is the light top of a stone, and the narrow band from 0.56 up to it is its
        // darker rim.
        if (stone > 0.56f)
            color = Vector3.Lerp(color, stone > 0.62f ? Paint.Rgb(0xe2cb9f) : Paint.Rgb(0xbf9f6d), 0.6f);
        color = Vector3.Lerp(edge, color, Smooth(0.02f, 0.085f, frayed));
        return (color, Smooth(-0.006f, 0.014f, frayed));
    }

    private static (Vector3, float) Water(float u, float v, float d, Vector2 toLand)
    {
        // The bank that faces the viewer shows its earth.
        float wall = 0.03f + 0.15f * MathF.Max(0, toLand.Y);
        Vector3 deep = Paint.Rgb(0x3f8dbb), shallow = Paint.Rgb(0x5cabd0), foam = Paint.Rgb(0xd8f1f5), earth = Paint.Rgb(0x9a7748), dark = Paint.Rgb(0x6a5134);
        float below = d - wall;
        if (below < 0)
        {
            // 0 at the upper edge of the bank and 1 at the water, so that the earth darkens
            // downwards.
            float down = Math.Clamp(d / wall, 0, 1);
            var color = Vector3.Lerp(earth, dark, Smooth(0.45f, 0.75f, down + 0.25f * Rough(u, v, 6, 41, 1)));
            return (Vector3.Lerp(Paint.Rgb(0x5f8a3e), color, Smooth(0.01f, 0.03f, d)), Smooth(-0.008f, 0.008f, d));
        }
        var water = Vector3.Lerp(shallow, deep, Smooth(0.1f, 0.3f, below + 0.05f * Rough(u, v, 2, 53)));
        // Ripples: short light lines, one above the other.
        float ripple = At(u * 3, v * 8, 24, 61) + 0.2f * At(u * 8, v * 8, 8, 67);
        // Only a narrow band of the noise is light: it rises from 0.42 to 0.5 and is gone again at
        // 0.64. Hills a third of a tile wide and an eighth high make the bands lie flat; near the
        // bank they fade out.
        water = Vector3.Lerp(water, Paint.Rgb(0x8ccbe2), Smooth(0.42f, 0.5f, ripple) * (1 - Smooth(0.56f, 0.64f, ripple)) * Smooth(0.12f, 0.2f, below) * 0.75f);
        return (Vector3.Lerp(foam, water, Smooth(0.025f, 0.05f, below + 0.012f * Rough(u, v, 5, 59, 1))), 1);
    }

    private static (Vector3, float) Ford(float u, float v, float d, int variant)
    {
        Vector3 sand = Paint.Rgb(0xb9cfa9), clear = Paint.Rgb(0x8fc8cc);
        var color = Vector3.Lerp(clear, sand, Smooth(0.0f, 0.25f, Own(u, v) * Rough(u, v, 2, 83 + variant * 7)));
        float stone = Own(u, v) * At(u * 5, v * 5, 5, 89 + variant);
        color = Vector3.Lerp(color, Paint.Rgb(0x8c9488), Smooth(0.4f, 0.45f, stone) * 0.9f);
        color = Vector3.Lerp(color, Paint.Rgb(0xb7beb0), Smooth(0.5f, 0.55f, stone));
        float ripple = At(u * 3, v * 8, 24, 61);
        color = Vector3.Lerp(color, Paint.Rgb(0xe4f5f2), Smooth(0.4f, 0.47f, ripple) * (1 - Smooth(0.53f, 0.6f, ripple)) * 0.8f);
        // Never more than 0.88, so the water that Scenes lays beneath shows through, with a wide
        // soft edge.
        return (color, Smooth(-0.06f, 0.16f, d) * 0.88f);
    }

    /// <summary>What differs between two drawings ends at the tile's border.</summary>
    private static float Own(float u, float v) => Smooth(0, 0.12f, MathF.Min(MathF.Min(u, 1 - u), MathF.Min(v, 1 - v)));

    private static (Vector3, float) Floor(float u, float v, float d, Vector3 one, Vector3 other)
    {
        // The drawing is not passed in, so two drawings of a wood or meadow differ just in the
        // distance d.
        float frayed = d + 0.07f * Rough(u, v, 8, 97, 2);
        return (Vector3.Lerp(one, other, Smooth(0.0f, 0.12f, Rough(u, v, 3, 101))), Smooth(-0.02f, 0.05f, frayed) * 0.85f);
    }
}
