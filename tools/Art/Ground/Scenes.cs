/*
 * Writes a scene for each scene name in the map table, except the one that SandTable lays out
 * itself. Scenes.Write reads a row, works out the size in cells and has a Field turn the letters
 * of the cells into text. In a Field, Ground lays grass and the tiles of Lay, and Plants sets a
 * strip of plants for each row; both add objects through Map to one shared buffer, which Take
 * hands over and empties. Choices that look random come from Noise.Hash of the cell and the seed,
 * so the same table gives the same scene again.
 */
using System.Globalization;
using System.Text;

namespace Ombrel.Art.Ground;

/// <summary>Lays out the scene of each battle map after the cells of the map table, so that what is seen is what can be walked on.</summary>
static class Scenes
{
    /// <summary>
    /// The place of a letter here is the number of the palette entry it stands for; a dot stands
    /// for no tile.
    /// </summary>
    private const string Letters = "0123456789abcdefghijklmnopqrstuvwxyz";

    /// <summary>Forest around the field, in cells.</summary>
    private const int Border = 14;

    public static void Write(string content)
    {
        var written = new HashSet<string>();
        foreach (string line in File.ReadLines(Path.Combine(content, "Config", "Map.txt")))
        {
            if (line.StartsWith('#'))
                continue;
            string[] row = line.Split('|');
            // Later maps of a scene differ in other things.
            if (!written.Add(row[1]) || row[1] == SandTable.Name)
                continue;
            // The size is in units and the third column is the edge of a cell: "20,12" with 0.5
            // gives 40 by 24 cells. A part of a cell left over is cut off.
            string[] size = row[2].Split(',');
            float cell = float.Parse(row[3], CultureInfo.InvariantCulture);
            int width = (int)(float.Parse(size[0], CultureInfo.InvariantCulture) / cell), height = (int)(float.Parse(size[1], CultureInfo.InvariantCulture) / cell);
            string folder = Path.Combine(content, "Scene", row[1]);
            Directory.CreateDirectory(folder);
            File.WriteAllText(Path.Combine(folder, row[1] + ".scene"), new Field(width, height, row[4], int.Parse(row[0], CultureInfo.InvariantCulture)).Scene());
        }
    }

    /// <summary>
    /// The cells run row by row from the lowest one, x fastest, and must hold at least width *
    /// height letters. SandTable uses Ground and Plants on their own, without Scene.
    /// </summary>
    internal sealed class Field(int width, int height, string cells, int seed)
    {
        /// <summary>
        /// Ground and Plants both write here, so one must have reached its Take before the other
        /// starts.
        /// </summary>
        private readonly StringBuilder _text = new();

        // Beyond the field its border goes on.
        private char Cell(int x, int y) => cells[Math.Clamp(y, 0, height - 1) * width + Math.Clamp(x, 0, width - 1)];

        private bool Inside(int x, int y) => x >= 0 && y >= 0 && x < width && y < height;

        /// <summary>
        /// How many cells a place lies beyond the nearest edge, with the larger of the two
        /// directions counting; 0 or less inside. With a width of 10, x = 9 gives 0 and x = 10
        /// gives 1.
        /// </summary>
        private int Outside(int x, int y) => int.Max(int.Max(-x, x - width + 1), int.Max(-y, y - height + 1));

        /// <summary>
        /// The table starts with the lowest row but the scene wants the top one first, so row 1
        /// takes the cells from (height - 1) * width on.
        /// </summary>
        public string Scene() => $$"""
            { "objects": [
                // The cells of the map table, north at the top; tools/Art has laid out all else after them.
                { "name": "TileMap", "layer": "Terrain", "components": [ { "type": "TileMap", "rows": [
                    {{string.Join(",\n        ", Enumerable.Range(1, height).Select(row => $"\"{cells.AsSpan((height - row) * width, width)}\""))}}] } ], "children": [
            {{Ground()}}
                ] },

                // What stands nearer to the lower edge covers units behind it: each row lies as high as units there.
                { "name": "Plants", "layer": "Terrain", "children": [
            {{Plants()}}
                ] }
            ] }

            """.Replace("\r", "", StringComparison.Ordinal);

        /// <summary>Objects with grass, and what lies on it.</summary>
        public string Ground()
        {
            // The next multiple of GrassCells above Border: (14 + 8) / 8 * 8 = 16. That covers the
            // tiles of Lay too, which reach half a cell beyond the border.
            int around = (Border + Tiles.GrassCells) / Tiles.GrassCells * Tiles.GrassCells;
            // Rounded up, so that grass never ends short: a width of 20 needs 52 cells and gets 7
            // pictures, which is 56.
            string grass = new string('0', (width + around * 2 + Tiles.GrassCells - 1) / Tiles.GrassCells);
            // Low enough for the marks on the ground, which lie below all units.
            Map("Grass", -5, -around, -around, Tiles.GrassCells, Tiles.GrassCells, ["Grass.png"],
                Enumerable.Repeat(grass, (height + around * 2 + Tiles.GrassCells - 1) / Tiles.GrassCells), Tiles.Side);
            // Each layer lies 0.1 above the one before. A ford, '3', counts as path, water and
            // ford at once, so that road and river both run on beneath it without a gap.
            Lay("Meadow", -4.9f, "meadow", cell => cell == '5');
            Lay("Woods", -4.8f, "wood", cell => cell is '4' or '0');
            Lay("Paths", -4.7f, "path", cell => cell is '7' or '3');
            Lay("Water", -4.6f, "water", cell => cell is '2' or '3' or '6');
            Lay("Fords", -4.5f, "ford", cell => cell == '3');
            return Take();
        }

        /// <summary>An object for each row of cells on which something grows.</summary>
        public string Plants()
        {
            for (int y = height + Border - 1; y >= -Border; y--)
            {
                string?[] row = [.. Enumerable.Range(-Border, width + Border * 2).Select(x => Plant(x, y))];
                // Sorted by name, so the palette does not depend on which plant comes first in the
                // row.
                string[] used = [.. row.OfType<string>().Distinct().Order(StringComparer.Ordinal)];
                if (used.Length == 0)
                    continue;
                int first = Array.FindIndex(row, plant => plant != null);
                // Empty cells are cut from both ends, and the object starts at the first plant
                // instead. Letters and palette both stop at 36 entries; the remainder makes a kind
                // beyond these borrow the letter of an earlier one.
                string letters = string.Concat(row[first..].Select(plant => plant == null ? '.' : Letters[Array.IndexOf(used,
                    plant) % Letters.Length])).TrimEnd('.');
                // The foot stands in the middle of its cell.
                float z = y + 0.4f;
                Map("", (256 - z) * 0.01f, first - Border, z, 1, Nature.StripHeight,
                    [.. used.Take(Letters.Length).Select(plant => "Nature.sheet#" + plant)], [letters], 0);
            }
            return Take();
        }

        private string Take()
        {
            // Cuts the ",\n" that Map leaves behind the last object. At least one object must have
            // been added, as a negative length throws.
            string text = _text.ToString(0, _text.Length - 2);
            _text.Clear();
            return text;
        }

        /// <summary>Tiles between the cells, each made for the four around it.</summary>
        private void Lay(string name, float depth, string kind, Func<char, bool> covers)
        {
            var rows = new List<string>();
            bool any = false;
            // Tiles sit on the corners of cells, so there is one more row and column than cells,
            // and the whole is moved by half a cell.
            for (int y = height + Border; y >= -Border; y--)
            {
                var row = new StringBuilder();
                for (int x = -Border; x <= width + Border; x++)
                {
                    int corners = (Covers(x - 1, y - 1) ? 1 : 0) | (Covers(x, y - 1) ? 2 : 0) | (Covers(x - 1, y) ? 4 : 0) | (Covers(x, y) ? 8 : 0);
                    any |= corners != 0;
                    // Entries 0 to 14 are the first drawing and 15 to 29 the second, in the order
                    // of the palette below. Corners 9 with an odd hash gives 8 + 15 = 23, the
                    // letter 'n', which is entry "9b".
                    row.Append(corners == 0 ? '.' : Letters[corners - 1 + (Noise.Hash(x, y, seed) % 2 == 0 ? 0 : 15)]);
                }
                rows.Add(row.ToString());
            }
            if (any)
                Map(name, depth, -Border - 0.5f, -Border - 0.5f, 1, 1, [.. from variant in (string[])["", "b"] from corners in Enumerable.Range(1, 15) select $"Ground.sheet#{kind}{corners}{variant}"], rows, 0);

            // Roads and rivers lead out of the field; all else around it is forest.
            bool Covers(int x, int y) => Inside(x, y) || kind is "water" or "path" or "ford" ? covers(Cell(x, y)) : kind == "wood" && Outside(x, y) > 2;
        }

        /// <summary>
        /// Gives the name of a picture in Nature.sheet, or null for a bare cell.
        /// </summary>
        private string? Plant(int x, int y)
        {
            uint chance = Noise.Hash(x, y, seed + 1) % 1000;
            char cell = Cell(x, y);
            if (!Inside(x, y))
            {
                // Where water or a path runs out of the field, nothing may stand on it.
                if (cell is '2' or '3' or '6' or '7')
                    return null;
                int far = Outside(x, y);
                // Denser with the distance, pines behind oaks.
                if (far == 1)
                    return chance < 250 ? Of("bush", 2) : chance < 500 ? Of("fern", 3) : null;
                // The test is != 0 because the remainder is -1 for negative odd sums. Rings 2 and
                // 3 have only oaks; pines start between ring 4 and ring 6, depending on chance, so
                // the change has no straight line.
                return (x + y) % 2 != 0 && chance < 550 ? null : far > 3 + chance % 3 ? Of("pine", 3) : Of("oak", 3);
            }
            bool Same(int dx, int dy) => Inside(x + dx, y + dy) && Cell(x + dx, y + dy) == cell;
            // A neighbour beyond the field does not count as the same, so cells at the field's
            // edge are never deep.
            bool deep = Same(1, 0) && Same(-1, 0) && Same(0, 1) && Same(0, -1), even = (x + y) % 2 == 0;
            // The limits of chance add up, out of 1000: on open land below 45 is a tuft, 45 to 74
            // a flower, 75 to 91 a pebble.
            return cell switch
            {
                '0' => even ? Of("crag", 3) : deep ? null : chance < 550 ? Of("rock", 3) : chance < 800 ? Of("fern", 3) : null,
                '4' => even ? Of(chance < 550 ? "oak" : "pine", 3) : chance < 350 ? Of("pine", 3) : chance < 550 ? Of("bush", 2) : chance < 750 ? Of("fern", 3) : null,
                
                '5' => chance < 700 ? Of("fern", 3) : chance < 880 ? Of("flower", 3) : null,
                '6' => Of("reed", 2),
                '7' => deep && chance < 18 ? Of("pebble", 2) : null,
                '1' => chance switch { < 45 => Of("tuft", 2), < 75 => Of("flower", 3), < 92 => Of("pebble", 2), < 94 => Of("mushroom", 1),
                    < 95 => Of("stump", 1), _ => null },
                _ => null,
            };

            // Seeds apart from that of chance keep drawing and place independent of the kind. A
            // hash of 7 with count 3 gives drawing 1 + 7 % 3 = 2, and a place of 1 makes it
            // "oak2b".
            string Of(string kind, int count) => $"{kind}{1 + Noise.Hash(x, y, seed + 2) % count}{(char)('a' + Noise.Hash(x, y, seed + 3) % Nature.Places)}";
        }

        private void Map(string name, float depth, float x, float z, float cellX, float cellY, string[] palette, IEnumerable<string> rows, int pixelsPerUnit)
        {
            // A whole picture counts 100 pixels a unit.
            float scale = pixelsPerUnit > 0 ? 100f / pixelsPerUnit : 1;
            _text.Append(CultureInfo.InvariantCulture, $"        {{ \"name\": \"{(name.Length > 0 ? name : "Row")}\", \"layer\": \"Terrain\", \"position\": [{x:0.##}, {depth:0.###}, {z:0.##}], \"rotation\": [90, 0, 0], ");
            if (scale != 1)
                _text.Append(CultureInfo.InvariantCulture, $"\"scale\": [{scale:0.####}, {scale:0.####}, 1], ");
            // The object's scale enlarges its cells too, so it is divided out here. For grass 100
            // / 64 = 1.5625, and 8 / 1.5625 = 5.12 is the width of its 512 pixels at 100 a unit.
            _text.Append(CultureInfo.InvariantCulture, $"\"components\": [ {{ \"type\": \"TileMap\", \"cellSize\": [{cellX / scale:0.####}, {cellY / scale:0.####}],\n          \"palette\": [");
            _text.AppendJoin(", ", palette.Select(entry => $"\"Assets/Res/Scene/Tiles/{entry}\"")).Append("],\n          \"rows\": [");
            string[] all = [.. rows];
            _text.Append(all.Length > 1 ? "\n            " : "").AppendJoin(",\n            ", all.Select(row => $"\"{row}\"")).Append("] } ] },\n");
        }
    }
}
