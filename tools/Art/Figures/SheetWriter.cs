/*
 * Turns a posed figure into a texture, a .sheet file that names its sprites and a .prefab file
 * that shows them. Write first lists the animation frames and the distinct pictures behind them,
 * so that frames that look alike share one picture. It then draws the pictures in parallel, crops
 * and packs them, and sets the pivots from the height that HeightOf finds in the config tables. A
 * picture's index in the wanted list also finds its drawing, its crop and its place, so that list
 * must keep its order once frames refer to it.
 */
using System.Globalization;
using System.Numerics;
using System.Text;

namespace Ombrel.Art.Figures;

/// <summary>Draws all pictures of a figure on one sheet and writes the template that shows it. docs/sheets.md has the rules.</summary>
static class SheetWriter
{
    private const float PixelsPerUnit = 64;

    /// <summary>How much larger the figures stand on the ground than their own measures say.</summary>
    private const float Size = 1.22f;

    /// <summary>
    /// Yaw is in degrees. Write relies on the order: 1 and 3 are the slanting views, and 2 is the
    /// side view that replaces them in coarse animations.
    /// </summary>
    private static readonly (string Name, float Yaw)[] Directions = [("forward", 90), ("forwardRight", 45), ("right", 0), ("rightBack", -45), ("back", -90)];

    // Moments of an animation, each with the number of frames that it stays.
    private sealed record Moments(string Name, string Pose, (float T, int Frames)[] Times, bool IsCoarse = false);

    /// <summary>
    /// The frame counts set the rhythm without costing pictures: attack runs for 13 frames, five of
    /// them resting on the moment 0.35. The stun goes through its four moments twice, yet the
    /// second round finds its pictures already listed.
    /// </summary>
    private static readonly Moments[] Animations =
    [
        new("idle", "idle", [(0, 5), (0.25f, 5), (0.5f, 5), (0.75f, 5)]),
        new("run", "run", [(0, 1), (0.125f, 1), (0.25f, 1), (0.375f, 1), (0.5f, 1), (0.625f, 1), (0.75f, 1), (0.875f, 1)]),
        new("attack", "attack", [(0.12f, 1), (0.22f, 1), (0.35f, 5), (0.57f, 1), (0.63f, 2), (0.7f, 1), (0.84f, 1), (0.94f, 1)]),
        new("hit", "hit", [(0, 4)]),
        new("die", "die", [(0.15f, 1), (0.3f, 1), (0.55f, 1), (0.75f, 1), (0.9f, 1), (1, 3)], IsCoarse: true),
        new("10100", "stun", [(0, 4), (0.25f, 4), (0.5f, 4), (0.75f, 4), (0, 4), (0.25f, 4), (0.5f, 4), (0.75f, 4)], IsCoarse: true),
    ];

    private static readonly Moments[] OfHeroes =
    [
        new("skill", "skill", [(0.12f, 1), (0.24f, 1), (0.34f, 2), (0.46f, 2), (0.55f, 1), (0.6f, 1), (0.64f, 2), (0.74f, 1), (0.86f, 1), (0.95f, 1)]),
        new("10133", "jump", [(0.08f, 2), (0.3f, 3), (0.55f, 3), (0.8f, 2), (0.97f, 1)], IsCoarse: true),
    ];

    public static void Write(Figure figure, string content)
    {
        bool leaps = figure.IsHero && figure.Folder == "Hero";
        Moments[] animations = leaps ? [.. Animations, .. OfHeroes] : Animations;
        var wanted = new List<(string Pose, float T, int Direction)>();
        var frames = new List<(string Name, int Picture)>();
        foreach (Moments animation in animations)
        {
            for (int direction = 0; direction < Directions.Length; direction++)
            {
                // Falls need no slanting views.
                int seen = animation.IsCoarse && direction is 1 or 3 ? 2 : direction;
                // Counts on across the moments of one direction, so attack.right.2 to
                // attack.right.6 are the five frames of the moment 0.35.
                int number = 0;
                foreach ((float t, int count) in animation.Times)
                {
                    // Exact comparison of T is enough, because equal moments come from equal
                    // literals in the tables.
                    int picture = wanted.IndexOf((animation.Pose, t, seen));
                    if (picture < 0)
                    {
                        picture = wanted.Count;
                        wanted.Add((animation.Pose, t, seen));
                    }
                    for (int i = 0; i < count; i++)
                        frames.Add(($"{animation.Name}.{Directions[direction].Name}.{number++}", picture));
                }
            }
        }
        if (leaps)
        {
            // These names reuse the pictures of the jump, so they add frames to the sheet but no
            // pixels.
            foreach (string name in (string[])["10134", "10137", "10138"])
                Repeat(frames, "10133", name);
        }
        else
        {
            Repeat(frames, "attack", "skill");
        }

        int side = (int)(PixelsPerUnit * 5);
        // The point of the picture where the figure's ground point lies: (160, 217) in a square of
        // 320.
        var foot = new Vector2(side / 2, (int)(side * 0.68f));
        var pictures = new Wash[wanted.Count];
        // A worker gets its own Brush and keeps it from picture to picture, while results land in
        // separate slots of the array and need no lock.
        Parallel.For(0, pictures.Length, () => new Brush(side, side), (i, _, brush) =>
        {
            pictures[i] = brush.Draw(figure.At(wanted[i].Pose, wanted[i].T), Directions[wanted[i].Direction].Yaw, PixelsPerUnit * Size, foot);
            return brush;
        }, _ => { });

        (int X, int Y, int Width, int Height)[] areas = Array.ConvertAll(pictures, picture => picture.Used());
        (int width, int height, (int X, int Y)[]? places) = Packing.Pack(Array.ConvertAll(areas, area => (area.Width, area.Height)));
        uint[] pixels = new uint[width * height];
        for (int i = 0; i < pictures.Length; i++)
        {
            for (int y = 0; y < areas[i].Height; y++)
            {
                for (int x = 0; x < areas[i].Width; x++)
                    pixels[(places[i].Y + y) * width + places[i].X + x] = pictures[i].Stored(areas[i].X + x, areas[i].Y + y);
            }
        }
        string folder = Path.Combine(content, "Character", figure.Folder);
        // Runs before the first file is saved, so a figure missing from the tables throws without
        // leaving half of its output behind.
        float rise = HeightOf(figure, content) / 2;
        IndexedPicture.Save(Path.Combine(folder, figure.Name + ".png"), width, height, pixels);

        var text = new StringBuilder($"{{ \"texture\": \"{figure.Name}.png\", \"pixelsPerUnit\": {PixelsPerUnit}, \"sprites\": {{\n");
        foreach ((string name, int picture) in frames)
        {
            ((int X, int Y) place, (int X, int Y, int Width, int Height) area) = (places[picture], areas[picture]);
            // The pivot lies half the unit's height above the ground between the feet.
            float x = (foot.X - area.X) / area.Width, y = 1 - (foot.Y - rise * PixelsPerUnit - area.Y) / area.Height;
            // Picture rows count downwards but the pivot counts upwards, hence the 1 minus. With a
            // foot at 217, a rise of 0.9, a crop from row 100 and a height of 130, y is 1 - (217 -
            // 57.6 - 100) / 130 = 0.5431. The invariant culture keeps the decimal point that the
            // format needs.
            text.Append(CultureInfo.InvariantCulture, $"\"{name}\": {{ \"rect\": [{place.X}, {place.Y}, {area.Width}, {area.Height}], \"pivot\": [{x:0.####}, {y:0.####}] }},\n");
        }
        // Cuts the comma and line break after the last sprite.
        text.Length -= 2;
        text.Append(" } }\n");
        File.WriteAllText(Path.Combine(folder, figure.Name + ".sheet"), text.ToString());
        File.WriteAllText(Path.Combine(folder, figure.Name + ".prefab"), $$"""
            { "name": "{{figure.Name}}", "components": [
                { "type": "SpriteSheetRenderer",
                  "sheet": "Assets/Res/Character/{{figure.Folder}}/{{figure.Name}}.sheet",
                  "sharedMaterial": "Assets/Res/Material/UnitSheet.mat" } ] }

            """);
    }

    /// <summary>As its table has it; what a hero wears changes nothing.</summary>
    private static float HeightOf(Figure figure, string content)
    {
        // The first table with a matching row wins, so the order counts if two tables share a
        // model.
        foreach (string table in (string[])["HeroItemDef", "SoliderItemDef", "Monster", "Pet", "MagicPetDef"])
        {
            string[] rows = File.ReadAllLines(Path.Combine(content, "Config", table + ".txt"));
            string[] columns = rows[0].Split('|');
            int model = Array.IndexOf(columns, "model"), size = Array.IndexOf(columns, "width,height");
            foreach (string row in rows.Skip(1))
            {
                string[] cells = row.Split('|');
                // The length test skips blank and short rows. The last part of the model path is
                // compared with the figure's name up to its first underscore, and a size of
                // "600,1800" gives 1.8.
                if (cells.Length > size && Path.GetFileName(cells[model]) == figure.Name.Split('_')[0])
                    return float.Parse(cells[size].Split(',')[1], CultureInfo.InvariantCulture) / 1000;
            }
        }
        throw new InvalidDataException($"no table has a unit that looks like {figure.Name}");
    }

    private static void Repeat(List<(string Name, int Picture)> frames, string from, string to)
    {
        // Loops over a copy, since adding to a list while enumerating it throws. The dot in the
        // prefix keeps out animations whose names merely begin alike.
        foreach ((string name, int picture) in frames.ToArray())
        {
            if (name.StartsWith(from + ".", StringComparison.Ordinal))
                frames.Add((to + name[from.Length..], picture));
        }
    }
}
