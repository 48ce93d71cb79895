/*
 * Lays out a hexagonal map from two fixed tables, one of builds and one of the roads between them.
 * Write draws the sheet of tile pictures, chooses which tiles of the grid exist, and then writes
 * two text tables and the scene. Middle turns column and row into a place for the choice, the
 * table and the scene alike, so the three agree. The numbers given to tiles also decide what Scene
 * puts on them.
 */
using System.Globalization;
using System.Numerics;
using System.Text;
using SkiaSharp;

namespace Ombrel.Art.Ground;

/// <summary>The league's map: six-sided tiles with homes, builds and woods, its tables and its scene.</summary>
static class League
{
    private const string Name = "8103";
    /// <summary>
    /// Plain tiles are numbered up to Columns * Rows, here 546; this has to stay below 1000, as
    /// Scene takes larger numbers for builds.
    /// </summary>
    private const int Columns = 26, Rows = 21, PixelsPerUnit = 64;

    /// <summary>Of a tile.</summary>
    private const float Width = 3, Height = 3.2f;

    /// <summary>A tile hangs below the middle, where its road lies.</summary>
    private const float Hang = 0.85f;

    // Number, column, row; those of the homes tell their guild's colour.
    private static readonly (int Id, int X, int Y)[] Builds =
    [
        (1001, 3, 3), (1002, 22, 3), (1003, 24, 10), (1004, 21, 18), (1005, 4, 18), (1006, 1, 10),
        (2001, 8, 5), (2002, 17, 5), (2003, 19, 10), (2004, 16, 15), (2005, 9, 15), (2006, 6, 10), (2007, 12, 10), (2008, 12, 2), (2009, 12, 18),
    ];

    /// <summary>
    /// Each road stands here once, in either direction, since both ends are looked at when the
    /// table is written. A number that is missing from Builds raises no error: Middle would then
    /// give the place of column 0, row 0.
    /// </summary>
    private static readonly (int From, int To)[] Roads =
    [
        (1001, 2001), (1001, 2006), (1002, 2002), (1002, 2003), (1003, 2003), (1004, 2004), (1004, 2003), (1005, 2005), (1005, 2006), (1006, 2006),
        (2001, 2008), (2008, 2002), (2002, 2003), (2003, 2004), (2004, 2009), (2009, 2005), (2005, 2006), (2006, 2001),
        (2007, 2001), (2007, 2002), (2007, 2003), (2007, 2004), (2007, 2005), (2007, 2006),
    ];

    /// <summary>
    /// The Config folder has to exist already; only the scene's own folder is created.
    /// </summary>
    public static void Write(string content)
    {
        string folder = Path.Combine(content, "Scene", Name), config = Path.Combine(content, "Config");
        Directory.CreateDirectory(folder);
        // The pivot lies Hang below the middle of the upper hexagon: 102.5 + 0.85 * 64 = 156.9
        // pixels from the top, so (222 - 156.9) / 222 = 0.2932 from the bottom. It has to be
        // worked out anew when Hang or the picture's height changes.
        Pen.Sheet(Path.Combine(folder, "Hex"), [("grass", 192, 222, canvas => Tile(canvas, 0x8fc25a, false)), ("field", 192, 222, canvas => Tile(canvas, 0xa9cc62, false)),
            ("wood", 192, 222, canvas => Tile(canvas, 0x6da64c, true)), ("road", 192, 205, Road)], static name => name == "road" ? "" : ", \"pivot\": [0.5, 0.2932]", PixelsPerUnit);
        var tiles = new List<(int Id, int X, int Y)>();
        for (int y = 0; y < Rows; y++)
        {
            for (int x = 0; x < Columns; x++)
            {
                int build = Array.FindIndex(Builds, build => build.X == x && build.Y == y);
                // Neighbours are 3 or about 2.83 units away, so 5 takes in all six, and also the
                // tiles straight above and below by two rows, at 4.8. Further off, tiles near a
                // road stay, and the rest is dropped in blocks of two by two wherever the hash
                // divides by 6.
                bool near = Builds.Any(build => Vector2.Distance(Middle(build.X, build.Y), Middle(x, y)) < 5);
                if (build >= 0)
                    tiles.Add(Builds[build]);
                else if (near || Roads.Any(road => Distance(Middle(x, y), road) < 2.4f) || Noise.Hash(x / 2, y / 2, 5) % 6 != 0)
                    tiles.Add((y * Columns + x + 1, x, y));
            }
        }
        File.WriteAllText(Path.Combine(config, "GuildMap.txt"), "#tile, which is also the number of what is built there|column,row|place x,y\n"
            + string.Concat(tiles.Select(tile => string.Create(CultureInfo.InvariantCulture, $"{tile.Id}|{tile.X},{tile.Y}|{Middle(tile.X, tile.Y).X:0.##},{Middle(tile.X, tile.Y).Y:0.##}\n"))));
        // A build's own number comes first, then the other end of each of its roads: 1001 gives
        // "1001,2001,2006".
        File.WriteAllText(Path.Combine(config, "GuildLeagueMapDef.txt"), "#build, and those to which it is joined\n" + string.Concat(Builds.Select(build =>
            string.Join(',', Roads.Where(road => road.From == build.Id || road.To == build.Id).Select(road => road.From == build.Id ? road.To : road.From).Prepend(build.Id)) + "\n")));
        File.WriteAllText(Path.Combine(folder, Name + ".scene"), Scene(tiles));
    }

    private static float Distance(Vector2 point, (int From, int To) road)
    {
        // The nearest point of the road is found by projection and held between its ends, so
        // beyond an end the distance is to that end. The two ends must differ, as their squared
        // distance is divided by.
        Vector2 from = Middle(road.From), way = Middle(road.To) - from;
        return Vector2.Distance(point, from + way * Math.Clamp(Vector2.Dot(point - from, way) / way.LengthSquared(), 0, 1));
    }

    private static Vector2 Middle(int id)
    {
        (int Id, int X, int Y) build = Array.Find(Builds, build => build.Id == id);
        return Middle(build.X, build.Y);
    }

    /// <summary>
    /// Odd rows stand half a tile to the right and rows are 0.75 of a height apart, so that the
    /// hexagons interlock: column 3, row 3 lies at 12, 8.8.
    /// </summary>
    private static Vector2 Middle(int x, int y) => new((x + 0.5f + (y & 1) * 0.5f) * Width, (y * 0.75f + 0.5f) * Height);

    private static string Scene(List<(int Id, int X, int Y)> tiles)
    {
        var text = new StringBuilder();
        text.Append(CultureInfo.InvariantCulture, $$"""
            { "objects": [
                // tools/Art has laid out all of this together with the tables of the tiles.
                { "name": "{{Name}}Camera", "position": [39, 25, -49], "components": [
                    { "type": "Camera", "orthographicSize": 14, "cullingMask": 2241, "background": "#3f7fa8" },
                    { "type": "TilemapManager" },
                    { "type": "CameraDrag", "bottomLeftLimit": [-6, -8], "topRightLimit": [86, 58] } ] },
                { "name": "Grid", "components": [ { "type": "TileMap", "hexagonal": true, "cellSize": [{{Width}}, {{Height}}] } ] },
                { "name": "Bg", "layer": "Terrain", "children": [
                    { "name": "edge1", "active": false, "layer": "Terrain", "components": [ { "type": "SpriteRenderer", "sprite": "Assets/Res/Scene/{{Name}}/Hex.sheet#road" } ] },

            """);
        text.AppendJoin(",\n", tiles.Select(tile =>
        {
            Vector2 place = Middle(tile.X, tile.Y);
            string kind = tile.Id > 1000 ? "field" : (Noise.Hash(tile.X / 3, tile.Y / 3, 9) % 4) switch { 0 => "wood", 1 => "field", _ => "grass" };
            // Numbers in the 1000s get a castle; of the 2000s, those divisible by 3, such as 2001,
            // get a mine and the others a village. Their offset by Hang makes up for the tile
            // itself being placed that much lower.
            string build = tile.Id < 1000 ? "" : tile.Id < 2000
                ? $$""", "children": [ { "name": "zhuangshi3", "position": [0, {{Hang}}, -0.02], "children": [ { "name": "build_white", "layer": "Terrain", "scale": 1.9, "components": [ { "type": "SpriteRenderer", "sprite": "Assets/Res/Scene/SandTable/Map.sheet#castle" } ] } ] } ]"""
                : $$""", "children": [ { "name": "Build", "layer": "Terrain", "position": [0, {{Hang - 0.3f}}, -0.02], "scale": 0.8, "components": [ { "type": "SpriteRenderer", "sprite": "Assets/Res/Building/Things.sheet#{{(tile.Id % 3 == 0 ? "Mine" : "Village")}}" } ] } ]""";
            return string.Create(CultureInfo.InvariantCulture, $$"""
                        { "name": "{{tile.X}},{{tile.Y}}", "layer": "Terrain", "position": [{{place.X:0.##}}, {{place.Y - Hang:0.##}}, {{tile.Y * 0.1f + 1:0.##}}], "children": [ { "name": "tile", "layer": "Terrain", "components": [ { "type": "SpriteRenderer", "sprite": "Assets/Res/Scene/{{Name}}/Hex.sheet#{{kind}}" } ]{{build}} } ] }
                """);
        }));
        return text.Append("\n    ] }\n] }\n").ToString();
    }

    private static SKPath Hex(float inset, float down) => Pen.Shape(FormattableString.Invariant(
        $"M96 {inset + down} L{192 - inset} {51 + inset / 2 + down} L{192 - inset} {154 - inset / 2 + down} L96 {205 - inset + down} L{inset} {154 - inset / 2 + down} L{inset} {51 + inset / 2 + down} Z"));

    private static void Tile(SKCanvas canvas, uint color, bool wood)
    {
        using SKPath side = Hex(1, 16);
        using SKPaint earth = Pen.Brush(Pen.Hex(0x7a5b3c));
        // Earth goes first, 16 pixels lower, so that only its lower edge is seen once the top
        // covers it.
        canvas.DrawPath(side, earth);
        using SKPath top = Hex(1, 0);
        using SKPaint grass = Pen.Brush(Pen.Hex(color));
        canvas.DrawPath(top, grass);
        using SKPaint rim = Pen.Brush(Pen.Mix(Pen.Hex(color), Pen.Ink, 0.22f), 3);
        canvas.DrawPath(top, rim);
        if (!wood)
            return;
        foreach ((float x, float y) in ((float, float)[])[(66, 58), (128, 70), (92, 98), (54, 122), (140, 128), (98, 152)])
        {
            using SKPath tree = Pen.Shape(FormattableString.Invariant($"M{x} {y - 34} L{x + 19} {y + 10} L{x - 19} {y + 10} Z"));
            Pen.Fill(canvas, tree, Pen.Hex(0x3f8a55), 2.5f);
        }
    }

    private static void Road(SKCanvas canvas)
    {
        using SKPath path = Hex(17, 0);
        using SKPaint line = Pen.Brush(SKColors.White, 13);
        canvas.DrawPath(path, line);
        using SKPaint ground = Pen.Brush(SKColors.White.WithAlpha(70));
        canvas.DrawPath(path, ground);
    }
}
