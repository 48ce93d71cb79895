/*
 * Turns a table of cities and a table of roads into the files of one map: its pictures, a table of
 * which tile of land belongs to which city, and the text of the scene. Write is the way in; it
 * reads both tables into arrays and hands them to Territory and Scene. Scene has Cells make one
 * letter for each cell, lets a Scenes.Field lay ground and plants after those letters, and then
 * adds the cities and roads. The Y of a Vector2 becomes the third coordinate in the scene; the
 * second one is the depth.
 */
using System.Globalization;
using System.Numerics;
using System.Text;
using SkiaSharp;

namespace Ombrel.Art.Ground;

/// <summary>The map of the leagues: cities, roads and land from their tables, once as a landscape and once as a drawn map.</summary>
static class SandTable
{
    public const string Name = "SandTable";

    /// <summary>
    /// One unit is one cell, so Cells makes 90 * 150 = 13500 letters. Both numbers must stay
    /// multiples of Land, or the whole division in Territory and Scene leaves a strip without
    /// tiles.
    /// </summary>
    private const int Width = 90, Height = 150;

    /// <summary>Edge of a tile of land.</summary>
    private const int Land = 3;

    private const string Folder = "Assets/Res/Scene/SandTable";

    private readonly record struct City(int Id, int Kind, Vector2 Place);

    public static void Write(string content)
    {
        string config = Path.Combine(content, "Config"), folder = Path.Combine(content, "Scene", Name);
        // The columns are id, kind and place as "x,y". Ids must be unique, because Territory keys
        // a dictionary by them and a second one would throw.
        City[] cities = [.. Rows(Path.Combine(config, "SandboxBuildDef.txt")).Select(row =>
        {
            float[] place = [.. row[2].Split(',').Select(number => float.Parse(number, CultureInfo.InvariantCulture))];
            return new City(Number(row[0]), Number(row[1]), new(place[0], place[1]));
        })];
        (City From, City To)[] roads = [.. Rows(Path.Combine(config, "SandboxConnectionDef.txt")).SelectMany(row =>
        {
            int[] ids = [.. row[0].Split(',').Select(Number)];
            // The first id is where the roads start, the rest are where they lead. Keeping greater
            // ids only makes a road that is listed from both ends come out once: "3,1,5" gives 3
            // to 5, while 1 to 3 has to come from the row of 1. An id without a city makes First
            // throw.
            return ids[1..].Where(id => id > ids[0]).Select(id => (cities.First(city => city.Id == ids[0]), cities.First(city => city.Id == id)));
        })];
        Directory.CreateDirectory(folder);
        Pictures(Path.Combine(folder, "Map"));
        Disc(Path.Combine(folder, "Actor.png"));
        File.WriteAllText(Path.Combine(config, "SandTableTerritoryMap.txt"), Territory(cities));
        File.WriteAllText(Path.Combine(folder, Name + ".scene"), Scene(cities, roads));
    }

    private static IEnumerable<string[]> Rows(string path) =>
        File.ReadLines(path).Where(line => line.Length > 0 && !line.StartsWith('#')).Select(line => line.Split('|'));

    private static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);

    /// <summary>Land belongs to the nearest city.</summary>
    private static string Territory(City[] cities)
    {
        // A list for each city in advance, so that a city nearest to no tile still gets its row,
        // with nothing after the last bar.
        Dictionary<int, List<int>> tiles = cities.ToDictionary(city => city.Id, _ => new List<int>());
        for (int y = 0; y < Height / Land; y++)
        {
            for (int x = 0; x < Width / Land; x++)
            {
                // The middle of the tile in units: tile 0,0 is measured from 1.5,1.5 and the last
                // one, 29,49, from 88.5,148.5. On a tie MinBy keeps the city that comes first in
                // the table.
                Vector2 place = new((x + 0.5f) * Land, (y + 0.5f) * Land);
                tiles[cities.MinBy(city => Vector2.DistanceSquared(city.Place, place)).Id].AddRange([x, y]);
            }
        }
        return "#city|colour|its tiles x,y\n" + string.Concat(tiles.Select(city => $"{city.Key}||{string.Join(',', city.Value)}\n"));
    }

    private static string Scene(City[] cities, (City From, City To)[] roads)
    {
        // The fixed seed 7 makes the same tables give the same plants on each run.
        var field = new Scenes.Field(Width, Height, Cells(cities, roads), 7);
        var text = new StringBuilder();
        text.Append($$"""
            { "objects": [
                // tools/Art has laid out all of this after the tables of the cities and their roads.
                { "name": "Paper", "layer": "Terrain", "position": [45, -8, 75], "rotation": [90, 0, 0], "scale": [1600, 900, 1], "components": [
                    { "type": "SpriteRenderer", "sprite": "{{Folder}}/Map.sheet#land", "color": "#e8d9b4" } ] },
                { "name": "TileMap", "layer": "Terrain", "children": [
                    { "name": "Layer1", "layer": "Terrain", "children": [
            {{field.Ground()}} ] },
                    { "name": "Territory", "layer": "Terrain", "position": [0, -7, 0], "rotation": [90, 0, 0], "scale": [{{Land / 0.32f:0.###}}, {{Land / 0.32f:0.###}}, 1], "components": [
                        { "type": "TileMap", "cellSize": [0.32, 0.32], "palette": ["{{Folder}}/Map.sheet#land"], "rows": [

            """);
        // 50 rows of 30 zeros, each naming the one entry of the palette. The object is scaled by 3
        // / 0.32 = 9.375, so its cells of 0.32 come out 3 units wide, the edge of a tile in
        // Territory.
        text.AppendJoin(",\n", Enumerable.Repeat($"\"{new string('0', Width / Land)}\"", Height / Land));
        text.Append("] } ] } ] },\n    { \"name\": \"Detail\", \"layer\": \"Terrain\", \"children\": [\n").Append(field.Plants());
        foreach (City city in cities)
        {
            string picture = city.Kind switch { 1 => "Keep", 2 => "Village", _ => "Barracks" };
            float scale = city.Kind == 1 ? 2.2f : 1.9f;
            // The depth follows the rule of the rows in Field.Plants, so that cities and plants
            // cover each other by their distance from the lower edge; at Y 56 it is 2. The comma
            // goes in front because Plants ends without one.
            text.Append(",\n").Append(Sprite("City", city.Place, (256 - city.Place.Y) * 0.01f, scale, "Assets/Res/Building/Things.sheet#" + picture,
                ", \"sharedMaterial\": \"Assets/Res/Material/UnitSheet.mat\", \"color\": \"#b8a888\""));
        }
        // Each road is two lines: a dark one 1.5 wide and, 0.1 higher, a white one 0.8 wide, which
        // leaves a dark rim of 0.35 on either side.
        text.Append("\n    ] },\n    { \"name\": \"Connection\", \"layer\": \"Terrain\", \"children\": [\n");
        // A road's middle name is what its cities are found by.
        text.AppendJoin(",\n", roads.Select(road => Line("edge", road, -6.5f, 1.5f, "#6d5a3c") + ",\n"
            + Line($"road-{int.Min(road.From.Id, road.To.Id)}{int.Max(road.From.Id, road.To.Id)}-way", road, -6.4f, 0.8f, "#ffffff")));
        text.Append("\n    ] },\n    { \"name\": \"Building\", \"layer\": \"Terrain\", \"children\": [\n");
        // Scale 4 on the 176 pixels of the glow gives 704, as does 5.5 on the 128 of the castle
        // below. If one of these four numbers changes, another has to follow.
        text.AppendJoin(",\n", cities.Select(city => Sprite(city.Id.ToString(CultureInfo.InvariantCulture), city.Place, 4, 4,
            Folder + "/Map.sheet#glow", ", \"color\": \"#ffffff00\", \"sortingOrder\": 1")));
        text.Append("\n    ] },\n    { \"name\": \"BuildingSmall\", \"layer\": \"Terrain\", \"children\": [\n");
        text.AppendJoin(",\n", cities.Select(city => Sprite(city.Id.ToString(CultureInfo.InvariantCulture), city.Place, -6, city.Kind == 2 ? 4 : 5.5f,
            Folder + "/Map.sheet#" + (city.Kind == 1 ? "castle" : "town"), ", \"color\": \"#9da7af\"")));
        return text.Append("\n    ] }\n] }\n").ToString();
    }

    /// <summary>
    /// The invariant culture keeps the point in numbers; a decimal comma would split one coordinate
    /// into two. The text in "more" is pasted right behind the sprite and must bring its own
    /// leading comma.
    /// </summary>
    private static string Sprite(string name, Vector2 place, float depth, float scale, string sprite, string more) => string.Create(CultureInfo.InvariantCulture,
        $"        {{ \"name\": \"{name}\", \"layer\": \"Terrain\", \"position\": [{place.X:0.##}, {depth:0.###}, {place.Y:0.##}], \"rotation\": [90, 0, 0], \"scale\": {scale:0.##}, \"components\": [ {{ \"type\": \"SpriteRenderer\", \"sprite\": \"{sprite}\"{more} }} ] }}");

    private static string Line(string name, (City From, City To) road, float depth, float width, string color) => string.Create(CultureInfo.InvariantCulture,
        $"        {{ \"name\": \"{name}\", \"layer\": \"Terrain\", \"position\": [0, {depth}, 0], \"components\": [ {{ \"type\": \"LineRenderer\", \"width\": {width}, \"startColor\": \"{color}\", \"endColor\": \"{color}\", \"_points\": [[{road.From.Place.X}, {depth}, {road.From.Place.Y}], [{road.To.Place.X}, {depth}, {road.To.Place.Y}]] }} ] }}");

    /// <summary>Paths between the cities, and woods and meadows where there is nothing else.</summary>
    private static string Cells(City[] cities, (City From, City To)[] roads)
    {
        char[] cells = new char[Width * Height];
        for (int y = 0; y < Height; y++)
        {
            for (int x = 0; x < Width; x++)
            {
                Vector2 place = new(x + 0.5f, y + 0.5f);
                // Min throws on an empty list, so the tables must give at least one city and one
                // road.
                float city = cities.Min(other => Vector2.Distance(other.Place, place)), road = roads.Min(way => Distance(place, way.From.Place, way.To.Place));
                // Whole division gives the cells of a 6 by 6 block the same hash, so woods and
                // meadows come in patches and not as single cells.
                uint patch = Noise.Hash(x / 6, y / 6, 11) % 10;
                // The first match wins: path within 3 of a city or 0.9 of a road, then open land
                // up to 7 and 3, and only beyond both does the patch count, with 0 to 2 for wood,
                // 3 and 4 for meadow and 5 to 9 for open land.
                cells[y * Width + x] = city < 3 ? '7' : road < 0.9f ? '7' : road < 3 || city < 7 ? '1' : patch < 3 ? '4' : patch < 5 ? '5' : '1';
            }
        }
        return new(cells);
    }

    private static float Distance(Vector2 point, Vector2 from, Vector2 to)
    {
        Vector2 way = to - from;
        // A little curved, as roads are.
        Vector2 bend = new Vector2(-way.Y, way.X) * 0.05f;
        // The share tells how far along the straight way the point lies, held to its ends. The
        // bend then moves that spot sideways: not at all at the ends and the middle, and by a
        // twentieth of the length at the quarters, first to one side, then to the other. For a
        // road of 40 that is 2 units. The two ends must differ, since the length divides here.
        float share = Math.Clamp(Vector2.Dot(point - from, way) / way.LengthSquared(), 0, 1);
        return Vector2.Distance(point, from + way * share + bend * MathF.Sin(share * MathF.PI * 2));
    }

    /// <summary>
    /// Scene asks for these pictures by name after "Map.sheet#", so a name changed here has to
    /// change there too.
    /// </summary>
    private static void Pictures(string path) => Pen.Sheet(path,
    [
        ("land", 32, 32, canvas => canvas.Clear(SKColors.White)),
        ("castle", 128, 128, canvas => Draw(canvas, "M14 122 L14 52 L6 52 L6 22 L18 22 L18 34 L28 34 L28 22 L40 22 L40 52 L46 52 L46 30 L42 30 L42 6 L54 6 L54 16 L74 16 L74 6 L86 6 L86 30 L82 30 L82 52 L88 52 L88 22 L100 22 L100 34 L110 34 L110 22 L122 22 L122 52 L114 52 L114 122 L78 122 L78 94 C78 76 50 76 50 94 L50 122 Z")),
        ("town", 128, 128, canvas => Draw(canvas, "M8 118 L8 70 L30 44 L52 68 L52 40 L78 10 L104 40 L104 62 L120 76 L120 118 L88 118 L88 92 L68 92 L68 118 Z")),
        // A city is tapped within this picture, so it is as large as the largest of them, from near and from afar.
        ("glow", 176, 176, canvas =>
        {
            // Full white in the middle, alpha 150 at half the radius and nothing at 62, where the
            // circle ends, so no edge shows.
            using var shader = SKShader.CreateRadialGradient(new(88, 88), 62, [SKColors.White, SKColors.White.WithAlpha(150), SKColors.White.WithAlpha(0)],
                [0, 0.5f, 1], SKShaderTileMode.Clamp);
            using var fill = new SKPaint { Shader = shader, IsAntialias = true };
            canvas.DrawCircle(88, 88, 62, fill);
        }),
    ]);

    /// <summary>A picture of its own: its material draws a head into it.</summary>
    private static void Disc(string path)
    {
        using SKSurface surface = SKSurface.Create(new SKImageInfo(128, 128, SKColorType.Rgba8888, SKAlphaType.Premul)) ?? throw new InvalidOperationException("no surface");
        using SKPaint ink = Pen.Brush(Pen.Ink);
        surface.Canvas.DrawCircle(64, 64, 63, ink);
        using SKPaint fill = Pen.Brush(SKColors.White);
        // White over the ink leaves a ring of 63 - 58 = 5 pixels.
        surface.Canvas.DrawCircle(64, 64, 58, fill);
        Pen.Save(surface, path, 128, 128);
    }

    private static void Draw(SKCanvas canvas, string outline)
    {
        using SKPath path = Pen.Shape(outline);
        using SKPaint ink = Pen.Brush(Pen.Ink, 9);
        canvas.DrawPath(path, ink);
        using SKPaint fill = Pen.Brush(SKColors.White);
        // The white has to come last: it covers the ink within the outline, so that ink remains
        // only around it.
        canvas.DrawPath(path, fill);
    }
}
