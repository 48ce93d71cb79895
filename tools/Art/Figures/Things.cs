/*
 * Draws buildings, boxes and finds into one shared texture and writes the sheet that names their
 * sprites. Write lets the methods listed in All fill a Shape, has a Brush turn the shapes into
 * pictures, then crops, packs and copies these into one pixel array. A thing with a folder also
 * gets a small prefab that points to its sprite by name. The drawing methods work in units, with z
 * upwards and the ground at 0, and share helpers such as Roof, Stones, Battlements and Flag. They
 * run in parallel, so they must not change shared state.
 */
using System.Globalization;
using System.Numerics;
using System.Text;
using static Ombrel.Art.Figures.Gear;

namespace Ombrel.Art.Figures;

/// <summary>What stands and lies on battlefields besides units: towers, houses, boxes, finds.</summary>
static class Things
{
    private const float PixelsPerUnit = 64;

    /// <summary>
    /// Paints shared by several drawings; a change here recolours them together.
    /// </summary>
    private static readonly Paint Wall = Paint.Of(0xd9ccb4), DarkWall = Paint.Of(0xa3988c), Plank = Paint.Of(0xb98048),
    DarkPlank = Paint.Of(0x86572f), Straw = Paint.Of(0xe0bd6a), Hole = Paint.Mark(0x3a2e34);

    // Folder of its template (a part of others has none), name, drawing.
    private static readonly (string Folder, string Name, Action<Shape> Draw)[] All =
    [
        ("Building", "ArrowTower", ArrowTower), ("Building", "CannonTower", CannonTower), ("Building", "MagicTower", MagicTower),
        ("Building", "Barracks", Barracks), ("Building", "Keep", Keep),
        ("Building", "Spring", Spring), ("Building", "Stall", Stall), ("Building", "Plot", Plot), ("Building", "Ruin", Ruin),
        ("Building", "Banner", Banner), ("Building", "Mine", Mine), ("Building", "Altar", Altar), ("Building", "Gate", Gate),
        ("Building", "SlotMachine", SlotMachine), ("Building", "Village", Village),
        ("", "Post", Post), ("CommanderSeal", "Stakes", Stakes),
        ("Box", "Crate", s => Golems.Block(s, Crates(s), 0.24f, 0.24f, 0.42f, Plank)), ("Box", "Barrel", Barrel),
        ("Box", "Chest", s => Chest(s, DarkPlank, Iron)), ("Box", "GoldChest", s => Chest(s, Paint.Of(0xa8442e), Gold)),
        ("Drop", "Coin", s => Coin(s, new(0, 0, 0.2f))), ("Drop", "Coins", Coins), ("Drop", "BlueGem", s => Gem(s, 0x58b8f2)),
        ("Drop", "RedGem", s => Gem(s, 0xf0584a)), ("Drop", "GreenGem", s => Gem(s, 0x62cf5a)),
        ("Drop", "RedPotion", s => Potion(s, 0xf0584a)), ("Drop", "BluePotion", s => Potion(s, 0x4aa8f0)), ("Drop", "Scroll", Scroll),
        ("Drop", "Meat", Meat), ("Drop", "Horseshoe", Horseshoe),
        ("Drop", "Star", Star), ("Drop", "Heart", Heart), ("Drop", "Boots", Boots), ("Drop", "Shield", Shield), ("Drop", "Horn", Horn),
        ("Drop", "Antidote", s => Potion(s, 0x5fc46a)), ("Drop", "Wine", Wine), ("Drop", "Flag", s => Flag(s, Vector3.Zero, 0.62f)),
        ("Drop", "Drum", Drum), ("Drop", "Whistle", Whistle), ("Drop", "Bomb", Bomb), ("Drop", "Hourglass", Hourglass),
        ("Drop", "Shard", s => Gem(s, 0xb46af0)), ("Drop", "Crown", Crown), ("Drop", "Sceptre", Sceptre), ("Drop", "Armour", Armour),
        ("Drop", "BattleCoin", BattleCoin), ("Drop", "Bean", Bean),
    ];

    /// <summary>
    /// The steps depend on their order: the packing needs the cropped sizes of all pictures, and
    /// the copying and the sheet need the places that it returns. The index of an entry in All also
    /// finds its picture, crop and place.
    /// </summary>
    public static void Write(string content)
    {
        const int side = 360;
        // The ground point of a thing, at (180, 290) in a square of 360. It lies low because
        // things grow upwards from it; one that outgrows the square needs a larger side.
        var foot = new Vector2(side / 2, 290);
        var pictures = new Wash[All.Length];
        // An iteration makes its own Shape and Brush and writes only its own slot, so the order in
        // which pictures finish does not matter.
        Parallel.For(0, All.Length, i =>
        {
            var shape = new Shape();
            All[i].Draw(shape);
            // A corner towards the viewer.
            pictures[i] = new Brush(side, side).Draw(shape, -64, PixelsPerUnit, foot, 1, 0.34f);
        });
        (int X, int Y, int Width, int Height)[] areas = Array.ConvertAll(pictures, picture => picture.Used());
        (int width, int height, (int X, int Y)[]? places) = Packing.Pack(Array.ConvertAll(areas, area => (area.Width, area.Height)));
        // Rows follow one another, so a pixel is found at y * width + x. Places between the packed
        // pictures stay 0.
        uint[] pixels = new uint[width * height];
        var text = new StringBuilder($"{{ \"texture\": \"Things.png\", \"pixelsPerUnit\": {PixelsPerUnit}, \"sprites\": {{\n");
        for (int i = 0; i < All.Length; i++)
        {
            ((int X, int Y) place, (int X, int Y, int Width, int Height) area) = (places[i], areas[i]);
            for (int y = 0; y < area.Height; y++)
            {
                for (int x = 0; x < area.Width; x++)
                    pixels[(place.Y + y) * width + place.X + x] = pictures[i].Stored(area.X + x, area.Y + y);
            }
            // The pivot is the ground point itself, given as a share of the crop and counted from
            // its lower edge. With a crop from (150, 200) of 60 by 100, px is (180 - 150) / 60 =
            // 0.5 and py is 1 - (290 - 200) / 100 = 0.1.
            float px = (foot.X - area.X) / area.Width, py = 1 - (foot.Y - area.Y) / area.Height;
            // The name is the key of the sprite and also the file name of its template, so names
            // in All must differ from one another even across folders.
            text.Append(CultureInfo.InvariantCulture, $"\"{All[i].Name}\": {{ \"rect\": [{place.X}, {place.Y}, {area.Width}, {area.Height}], \"pivot\": [{px:0.####}, {py:0.####}] }},\n");
            // Post has no folder, so it gets a sprite in the sheet but no template of its own.
            if (All[i].Folder.Length > 0)
                Template(Path.Combine(content, All[i].Folder, All[i].Name + ".prefab"), All[i].Name);
        }
        // Cuts the comma and line break after the last sprite, which would otherwise stand before
        // the closing brace.
        text.Length -= 2;
        // The Building folder exists by now, because Template has created it for the entries that
        // belong there.
        IndexedPicture.Save(Path.Combine(content, "Building", "Things.png"), width, height, pixels);
        File.WriteAllText(Path.Combine(content, "Building", "Things.sheet"), text.Append(" } }\n").ToString());
    }

    /// <summary>
    /// Replaces an existing template without asking, so changes made by hand are lost on the next
    /// run. The part after # must equal a key in Things.sheet; Write ensures this by passing the
    /// same name to both.
    /// </summary>
    private static void Template(string path, string name)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, $$"""
            { "name": "{{name}}", "rotation": [90, 0, 0], "components": [
                { "type": "SpriteRenderer", "sprite": "Assets/Res/Building/Things.sheet#{{name}}",
                  "sharedMaterial": "Assets/Res/Material/UnitSheet.mat", "color": "#0477e2" } ] }

            """);
    }

    /// <summary>
    /// In a product with a rotation it stands last: the part is first turned about its own origin
    /// and then moved, so the coordinates here remain those of the whole thing.
    /// </summary>
    private static Matrix4x4 At(float x, float y, float z) => Matrix4x4.CreateTranslation(x, y, z);

    /// <summary>
    /// The height concerns the pole alone. The cloth keeps its size, reaching 0.375 along negative
    /// y and about a quarter of a unit down from the top, so a very short pole would let it touch
    /// the ground.
    /// </summary>
    private static void Flag(Shape s, Vector3 foot, float height)
    {
        Vector3 top = foot + new Vector3(0, 0, height);
        s.Limb(foot, top, 0.022f, 0.016f, Wood);
        var net = new Vector3[3, 6];
        for (int i = 0; i < 3; i++)
        {
            // The sines ripple the cloth by 0.02 at most, sideways and in height. They depend on
            // the column only, so the three rows wave together, and the result is the same on each
            // run.
            for (int j = 0; j < 6; j++)
                net[i, j] = top + new Vector3(0.02f * MathF.Sin(j * 1.3f), -0.075f * j, -0.02f - 0.12f * i - 0.02f * MathF.Sin(j * 1.1f));
        }
        s.Net(net, Paint.Cloth);
    }

    private static void Roof(Shape s, Vector3 at, float x, float y, float height, Paint paint)
    {
        // The corners a to d are the eaves and e and f the ends of the ridge. The ridge has 82
        // percent of the eaves' length, so the gable ends slope inwards a little: a y of 0.76
        // gives a ridge end at 0.623.
        Vector3 a = at + new Vector3(x, y, 0), b = at + new Vector3(x, -y, 0), c = at + new Vector3(-x, -y, 0), d = at + new Vector3(-x, y, 0),
        e = at + new Vector3(0, y * 0.82f, height), f = at + new Vector3(0, -y * 0.82f, height);
        s.Join(() =>
        {
            s.Net(new[,] { { a, b }, { e, f } }, paint);
            s.Net(new[,] { { d, c }, { e, f } }, paint);
            // A net needs two full rows, so the triangle of a gable end names its peak twice.
            s.Net(new[,] { { b, c }, { f, f } }, paint);
            s.Net(new[,] { { a, d }, { e, e } }, paint);
        });
    }

    /// <summary>
    /// The profile gives a foot wider than the wall and ends on the axis, which closes the top. The
    /// factor wider applies to the upper radius, and below 1 it narrows the tower: 0.78 turns 0.36
    /// into 0.281.
    /// </summary>
    private static void Stones(Shape s, float radius, float height, Paint paint, float wider = 1)
    {
        s.Turned(Matrix4x4.Identity, paint, new(radius * 1.15f, 0), new(radius * 1.12f, 0.12f), new(radius, 0.16f), new(radius * wider, height),
            new(radius * wider, height), new(0, height));
        for (int i = 0; i < 9; i++)
        {
            // Steps of 2.4 radians, about 137 degrees, spread the stones around the wall without
            // lining them up. The remainder keeps them between 0.25 and 0.1 below the top, so
            // height must be above 0.35. At a height of 1.3, stone 2 gets 0.25 + 1.42 % 0.95 =
            // 0.72.
            s.Ball(new(MathF.Cos(i * 2.4f) * radius, MathF.Sin(i * 2.4f) * radius, 0.25f + i * 0.71f % (height - 0.35f)),
                new Vector3(0.07f, 0.07f, 0.045f), Matrix4x4.CreateRotationZ(i * 2.4f), DarkWall);
        }
    }

    private static void Battlements(Shape s, float radius, float height, Paint paint)
    {
        // The profile climbs over the rim and comes back to the axis lower down, so the platform
        // lies 0.09 below the rim.
        s.Turned(Matrix4x4.Identity, paint, new(radius, height - 0.1f), new(radius * 1.2f, height), new(radius * 1.2f, height + 0.14f),
            new(radius * 1.2f, height + 0.14f), new(radius, height + 0.14f), new(radius, height + 0.05f), new(0, height + 0.05f));
        for (int i = 0; i < 8; i++)
        {
            // The half step puts the first block at 22.5 degrees, so a gap and not a block lies
            // straight along x, where CannonTower has its barrel.
            float a = (i + 0.5f) * MathF.Tau / 8;
            // Turning before moving lets the block face outwards from its place on the ring. In
            // the other order its position would be turned a second time.
            Golems.Block(s, Matrix4x4.CreateRotationZ(a) * At(MathF.Cos(a) * radius * 1.1f, MathF.Sin(a) * radius * 1.1f, height + 0.12f), 0.05f,
                0.09f, 0.13f, paint);
        }
    }

    private static void ArrowTower(Shape s)
    {
        for (int i = 0; i < 4; i++)
        {
            // The index codes the corner: 0 and 1 have positive x, 0 and 2 positive y. The feet
            // stand a quarter further out than the tops, 0.375 against 0.3, so the legs spread
            // downwards.
            float x = i < 2 ? 0.3f : -0.3f, y = i % 2 == 0 ? 0.3f : -0.3f;
            s.Limb(new(x * 1.25f, y * 1.25f, 0), new(x, y, 1.35f), 0.055f, 0.05f, Plank);
        }
        for (int i = -1; i <= 1; i += 2)
        {
            // With i at -1 and 1 the two runs make a cross, one on the side of positive x and one
            // on the side of negative y. The other two sides have no braces.
            s.Limb(new(0.36f, 0.34f * i, 0.3f), new(0.31f, -0.31f * i, 1.05f), 0.03f, 0.03f, DarkPlank);
            s.Limb(new(0.36f * i, -0.36f, 0.3f), new(-0.31f * i, -0.31f, 1.05f), 0.03f, 0.03f, DarkPlank);
        }
        Golems.Block(s, At(0, 0, 1.1f), 0.46f, 0.46f, 0.1f, Plank);
        for (int i = -1; i <= 1; i += 2)
        {
            // The rails rest on the platform, whose base at 1.1 and thickness of 0.1 put its top
            // at 1.2. Raising the platform means moving the rails, the posts and the roof along
            // with it.
            Golems.Block(s, At(0.43f * i, 0, 1.2f), 0.03f, 0.46f, 0.2f, DarkPlank);
            Golems.Block(s, At(0, 0.43f * i, 1.2f), 0.46f, 0.03f, 0.2f, DarkPlank);
            for (int j = -1; j <= 1; j += 2)
                s.Limb(new(0.38f * i, 0.38f * j, 1.3f), new(0.38f * i, 0.38f * j, 1.8f), 0.035f, 0.035f, Plank);
        }
        // Starts 0.02 below the tops of the posts at 1.8, so that they end inside the roof.
        Roof(s, new(0, 0, 1.78f), 0.56f, 0.56f, 0.42f, Paint.Cloth);
    }

    private static void CannonTower(Shape s)
    {
        Stones(s, 0.45f, 1.05f, Wall, 0.94f);
        Battlements(s, 0.45f, 1.05f, Wall);
        s.Limb(new(-0.15f, 0, 1.28f), new(0.62f, 0, 1.4f), 0.17f, 0.12f, Iron);
        // The direction is the barrel's end minus its start, (0.62 + 0.15, 0, 1.4 - 1.28) = (0.77,
        // 0, 0.12), which sets the ring square to the barrel. Whoever aims the barrel elsewhere
        // must change this and the dark mouth too.
        s.Turned(Shape.Place(new(0.58f, 0, 1.395f), new(0.77f, 0, 0.12f), Vector3.UnitZ), Gold, new(0.09f, 0), new(0.15f, 0), new(0.15f, 0.07f), new(0.09f, 0.07f));
        s.Ball(new(0.68f, 0, 1.41f), new Vector3(0.03f, 0.08f, 0.08f), Matrix4x4.Identity, Hole);
        // A band of cloth around the wall. It runs from 0.4, inside the stone, to 0.465, just
        // outside it, so that it covers the wall without a gap.
        s.Turned(Matrix4x4.Identity, Paint.Cloth, new(0.4f, 0.62f), new(0.465f, 0.62f), new(0.465f, 0.62f), new(0.462f, 0.8f), new(0.462f, 0.8f), new(0.4f, 0.8f));
    }

    private static void MagicTower(Shape s)
    {
        Stones(s, 0.36f, 1.3f, Paint.Of(0xb9b6c4), 0.78f);
        // The radius of 0.3 fits the narrowed top of the wall, about 0.28, and not its foot of
        // 0.36.
        Battlements(s, 0.3f, 1.3f, Paint.Of(0xb9b6c4));
        for (int i = 0; i < 4; i++)
        {
            float a = i * MathF.Tau / 4 + 0.4f;
            s.Tube([new(MathF.Cos(a) * 0.3f, MathF.Sin(a) * 0.3f, 1.4f), new(MathF.Cos(a) * 0.36f, MathF.Sin(a) * 0.36f, 1.65f),
                new(MathF.Cos(a) * 0.2f, MathF.Sin(a) * 0.2f, 1.9f)], 0.05f, 0.015f, Gold);
        }
        // The crystal starts at 1.45 and is 0.7 long, so the glow below is centred on its middle
        // at 1.8.
        Golems.Crystal(s, new(0, 0, 1.45f), Vector3.UnitZ, 0.7f, 0.15f);
        s.Ball(new(0, 0, 1.8f), 0.4f, Paint.Light(0xffffff, 0.16f));
        s.Ball(new(0.36f, 0, 0.2f), new Vector3(0.05f, 0.12f, 0.22f), Matrix4x4.Identity, Hole);
    }

    private static void Barracks(Shape s)
    {
        Golems.Block(s, At(0, 0, 0), 0.45f, 0.62f, 0.55f, Wall);
        // Begins 0.03 under the top of the walls to leave no slit, and overhangs them by 0.15 in x
        // and 0.14 in y.
        Roof(s, new(0, 0, 0.52f), 0.6f, 0.76f, 0.5f, Paint.Cloth);
        s.Ball(new(0.45f, 0, 0.17f), new Vector3(0.04f, 0.13f, 0.22f), Matrix4x4.Identity, Hole);
        for (int i = -1; i <= 1; i += 2)
        {
            s.Limb(new(0.47f, 0.3f * i, 0), new(0.47f, 0.3f * i, 0.55f), 0.035f, 0.035f, DarkPlank);
            s.Limb(new(0.46f, 0.6f * i, 0), new(0.46f, 0.6f * i, 0.55f), 0.04f, 0.04f, DarkPlank);
        }
        // The pole's foot at 0.95 lies under the ridge at 1.02, so the flag seems to grow out of
        // the roof.
        Flag(s, new(0, 0.45f, 0.95f), 0.6f);
        // Two thin shafts leaning towards the front wall: their feet stand at 0.62 and 0.64, their
        // tops at 0.5, close to the wall's face at 0.45.
        s.Limb(new(0.62f, -0.5f, 0), new(0.5f, -0.46f, 0.62f), 0.018f, 0.018f, Wood);
        s.Limb(new(0.64f, -0.38f, 0), new(0.5f, -0.4f, 0.62f), 0.018f, 0.018f, Wood);
    }

    private static void Keep(Shape s)
    {
        Golems.Block(s, At(0, 0, 0), 0.5f, 0.6f, 0.75f, Wall);
        foreach ((float x, float y) in (ReadOnlySpan<(float, float)>)[(-0.45f, 0.55f), (-0.45f, -0.55f), (0.5f, 0.6f), (0.5f, -0.6f)])
        {
            Matrix4x4 place = At(x, y, 0);
            // The two towers at negative x are 0.35 taller than the front pair.
            float high = x < 0 ? 1.35f : 1.0f;
            s.Turned(place, Wall, new(0.2f, 0), new(0.18f, high), new(0.18f, high), new(0.23f, high + 0.06f), new(0.23f, high + 0.12f), new(0, high + 0.12f));
            // The cone starts 0.02 below the rim of its tower, so the two overlap, and is wider
            // than the rim, 0.25 against 0.23. Both use high, so a changed height moves the roof
            // as well.
            s.Turned(place, Paint.Cloth, new(0.2f, high + 0.1f), new(0.25f, high + 0.1f), new(0.1f, high + 0.34f), new(0, high + 0.58f));
        }
        s.Ball(new(0.5f, 0, 0.2f), new Vector3(0.04f, 0.17f, 0.28f), Matrix4x4.Identity, Hole);
        Flag(s, new(0, 0, 0.75f), 1.15f);
    }

    private static void Spring(Shape s)
    {
        s.Turned(Matrix4x4.Identity, DarkWall, new(0.58f, 0), new(0.6f, 0.2f), new(0.6f, 0.2f), new(0.5f, 0.24f), new(0.5f, 0.24f), new(0.48f, 0.12f));
        // The water reaches 0.5, the inner edge of the basin's rim, so it meets the stone all
        // around. Its profile ends on the axis and so makes a closed disc.
        s.Turned(Matrix4x4.Identity, Paint.Of(0x62c4e8), new(0.5f, 0.15f), new(0, 0.155f));
        s.Turned(Matrix4x4.Identity, Wall, new(0.12f, 0.1f), new(0.09f, 0.5f), new(0.24f, 0.56f), new(0.24f, 0.62f), new(0.18f, 0.6f));
        s.Turned(Matrix4x4.Identity, Paint.Of(0x8fdcf2), new(0.2f, 0.6f), new(0, 0.62f));
        for (int i = 0; i < 6; i++)
        {
            float a = i * MathF.Tau / 6;
            // The jets start together over the middle, rise slightly and fall to 0.32 from the
            // axis. That is well inside the basin, and their ends at 0.2 stay just above the water
            // at 0.15.
            s.Tube([new(0, 0, 0.75f), new(MathF.Cos(a) * 0.16f, MathF.Sin(a) * 0.16f, 0.8f), new(MathF.Cos(a) * 0.32f, MathF.Sin(a) * 0.32f, 0.2f)],
                0.03f, 0.02f, Paint.Light(0xc8f0fa, 0.7f));
        }
    }

    private static void Stall(Shape s)
    {
        Golems.Block(s, At(0.15f, 0, 0), 0.2f, 0.55f, 0.34f, Plank);
        for (int i = 0; i < 4; i++)
        {
            // Posts 0 and 1 stand in front and reach 0.85, the other two 1.1, which gives the
            // awning its slope.
            s.Limb(new(i < 2 ? 0.34f : -0.3f, i % 2 == 0 ? 0.55f : -0.55f, 0),
            new(i < 2 ? 0.34f : -0.3f, i % 2 == 0 ? 0.55f : -0.55f, i < 2 ? 0.85f : 1.1f), 0.035f, 0.035f, DarkPlank);
        }
        for (int i = 0; i < 6; i++)
        {
            // Six strips of 0.207 run from -0.62 to 0.622, so the awning lies evenly over the
            // middle. A strip has three rows of points: the high rear edge, the front edge, and a
            // flap that hangs down 0.14 from it. Another number of strips needs another width.
            float y = -0.62f + i * 0.207f;
            s.Net(new Vector3[,] { { new(-0.36f, y, 1.12f), new(-0.36f, y + 0.207f, 1.12f) }, { new(0.46f, y, 0.84f), new(0.46f, y + 0.207f, 0.84f) },
                { new(0.48f, y, 0.7f), new(0.48f, y + 0.207f, 0.7f) } }, i % 2 == 0 ? Paint.Cloth : Linen);
        }
        for (int i = 0; i < 5; i++)
            s.Ball(new(0.2f, -0.4f + i * 0.2f, 0.4f), 0.075f, Paint.Of(i % 2 == 0 ? 0xd6402fu : 0xf0b93au));
    }

    private static void Plot(Shape s)
    {
        // The scale flattens the mound to a fifth, so its top at 0.16 comes down to 0.032.
        s.Turned(Matrix4x4.CreateScale(1, 1, 0.2f), Paint.Of(0xb99565), new(0.62f, 0), new(0.55f, 0.14f), new(0, 0.16f));
        for (int i = 0; i < 6; i++)
        {
            float a = i * MathF.Tau / 6, b = (i + 1) * MathF.Tau / 6;
            // The two points differ in height on purpose of the rope below: post lies on the
            // ground, while next already includes the 0.2 at which the rope is tied.
            Vector3 post = new(MathF.Cos(a) * 0.58f, MathF.Sin(a) * 0.58f, 0), next = new(MathF.Cos(b) * 0.58f, MathF.Sin(b) * 0.58f, 0.2f);
            s.Limb(post, post + new Vector3(0, 0, 0.3f), 0.04f, 0.03f, Plank);
            // The middle point averages heights of 0 and 0.2 and adds 0.03, which gives 0.13. The
            // rope therefore sags 0.07 below its ends. Giving post a height too would lift the
            // middle and lose the sag.
            s.Tube([post + new Vector3(0, 0, 0.2f), (post + next) / 2 + new Vector3(0, 0, 0.03f), next], 0.014f, 0.014f, Linen);
        }
        Hammer(s, Shape.Place(new(0.05f, 0, 0.06f), new(0.5f, 0.8f, 0.12f), Vector3.UnitZ, 0.55f), 1, Iron, Gold);
    }

    private static void Ruin(Shape s)
    {
        Paint burnt = Paint.Of(0x6a5f62);
        // The profile ends at 0.33 and not on the axis, so the stump of the wall stays hollow.
        s.Turned(Matrix4x4.Identity, burnt, new(0.45f, 0), new(0.42f, 0.3f), new(0.42f, 0.3f), new(0.34f, 0.28f), new(0.33f, 0.05f));
        for (int i = 0; i < 9; i++)
        {
            // Remainders vary the rubble without chance, so the picture is the same on each run.
            // The distance cycles through 0.3, 0.46 and 0.62 and the size through 0.08, 0.11 and
            // 0.14. Parity sets both height and paint: even pieces lie low and burnt, odd ones
            // higher and in dark stone.
            s.Ball(new(MathF.Cos(i * 2.4f) * (0.3f + i % 3 * 0.16f), MathF.Sin(i * 2.4f) * (0.3f + i % 3 * 0.16f), 0.05f + i % 2 * 0.2f),
            0.08f + i % 3 * 0.03f, i % 2 == 0 ? burnt : DarkWall);
        }
        s.Limb(new(-0.3f, 0.2f, 0.05f), new(0.25f, -0.15f, 0.65f), 0.045f, 0.035f, Paint.Of(0x4a3a34));
        s.Limb(new(0.3f, 0.35f, 0.05f), new(-0.05f, 0.1f, 0.5f), 0.04f, 0.03f, Paint.Of(0x4a3a34));
    }

    private static void Banner(Shape s)
    {
        // Seven steps of 0.9 radians make 6.3, almost exactly one full turn, so the stones close
        // the ring. Another count needs another step.
        for (int i = 0; i < 7; i++)
            s.Ball(new(MathF.Cos(i * 0.9f) * 0.14f, MathF.Sin(i * 0.9f) * 0.14f, 0.03f), 0.07f, DarkWall);
        s.Limb(new(0, 0, 0), new(0, 0, 1.7f), 0.035f, 0.028f, Wood);
        s.Limb(new(0, -0.3f, 1.6f), new(0, 0.3f, 1.6f), 0.025f, 0.025f, Wood);
        // A quarter turn about z sends the outline's x to negative y, so the cloth hangs along the
        // crossbar. The shift of 0.03, applied after the turn, brings it in front of the pole. The
        // point at -0.62 between two at -0.8 cuts the notch into the lower edge.
        s.Plate(Matrix4x4.CreateRotationZ(-MathF.PI / 2) * At(0.03f, 0, 1.58f), 0.02f, Paint.Cloth, P(-0.27f, 0), P(0.27f, 0), P(0.27f, -0.8f),
            P(0, -0.62f), P(-0.27f, -0.8f));
        s.Ball(new(0.05f, 0, 1.28f), new Vector3(0.02f, 0.11f, 0.11f), Matrix4x4.Identity, Gold);
        s.Ball(new(0, 0, 1.74f), 0.055f, Gold);
    }

    private static void Post(Shape s)
    {
        s.Turned(Matrix4x4.Identity, DarkWall, new(0.2f, 0), new(0.2f, 0.16f), new(0.14f, 0.22f), new(0, 0.22f));
        s.Limb(new(0, 0, 0.2f), new(0, 0, 1.5f), 0.09f, 0.07f, Plank);
        s.Limb(new(0, 0, 0.95f), new(0, 0, 1.1f), 0.1f, 0.1f, Iron);
        // The knob reaches from 1.46 to 1.7 and so covers the end of the pole at 1.5.
        s.Ball(new(0, 0, 1.58f), 0.12f, Gold);
    }

    private static void Stakes(Shape s)
    {
        // The long side lies across the field.
        Vector3 across = new(0.44f, 0.9f, 0);
        s.Limb(across * -0.85f + new Vector3(0, 0, 0.3f), across * 0.85f + new Vector3(0, 0, 0.3f), 0.06f, 0.06f, DarkPlank);
        for (int i = -3; i <= 3; i++)
        {
            Vector3 foot = across * (i * 0.25f);
            // The stakes lean by (0.48, -0.24), almost at right angles to across. At the rail's
            // height of 0.3 they pass within 0.04 of its centre line, less than its radius, so
            // rail and stakes meet. If across turns, this lean must turn with it.
            s.Limb(foot + new Vector3(-0.2f, 0.1f, 0), foot + new Vector3(0.28f, -0.14f, 0.85f), 0.06f, 0.012f, i % 2 == 0 ? Plank : DarkPlank);
        }
    }

    private static void Mine(Shape s)
    {
        for (int i = 0; i < 8; i++)
            s.Ball(new(-0.15f + MathF.Cos(i * 2.4f) * 0.3f, MathF.Sin(i * 2.4f) * 0.4f, 0.2f + i % 3 * 0.2f), 0.26f, Paint.Of(0x9a938e));
        for (int i = 0; i < 7; i++)
        {
            // The crystals point outwards from the heap. The extra 0.4 in x tips them towards the
            // side with the entrance, and the fixed 0.9 in z keeps them pointing upwards.
            Golems.Crystal(s, new(0.05f + MathF.Cos(i * 2.1f) * 0.42f, MathF.Sin(i * 2.1f) * 0.52f, 0.3f + i % 3 * 0.2f),
            new(MathF.Cos(i * 2.1f) * 0.6f + 0.4f, MathF.Sin(i * 2.1f), 0.9f), 0.28f, 0.08f, Gold);
        }
        s.Ball(new(0.36f, 0, 0.16f), new Vector3(0.06f, 0.18f, 0.24f), Matrix4x4.Identity, Hole);
    }

    /// <summary>
    /// Draws the posts and braces of the crate and returns the identity only so that the call can
    /// stand as the place of the block in All. Arguments are evaluated first, so the frame enters
    /// the shape before the block does.
    /// </summary>
    private static Matrix4x4 Crates(Shape s)
    {
        foreach ((float x, float y) in (ReadOnlySpan<(float, float)>)[(0.23f, 0.23f), (0.23f, -0.23f), (-0.23f, -0.23f), (-0.23f, 0.23f)])
        {
            s.Limb(new(x, y, 0.02f),
            new(x, y, 0.4f), 0.045f, 0.045f, DarkPlank);
        }
        // The braces are centred at 0.25, just outside the block's sides at 0.24, so about half of
        // their thickness shows. They cover the sides of positive x and negative y.
        s.Limb(new(0.25f, -0.2f, 0.05f), new(0.25f, 0.2f, 0.37f), 0.03f, 0.03f, DarkPlank);
        s.Limb(new(-0.2f, -0.25f, 0.05f), new(0.2f, -0.25f, 0.37f), 0.03f, 0.03f, DarkPlank);
        return Matrix4x4.Identity;
    }

    private static void Barrel(Shape s)
    {
        // The profile bulges to 0.24 near the middle. At the top it turns inwards over the rim and
        // drops from 0.5 to 0.47, which leaves the lid sunk.
        s.Turned(Matrix4x4.Identity, Plank, new(0.18f, 0), new(0.24f, 0.24f), new(0.18f, 0.5f), new(0.18f, 0.5f), new(0.16f, 0.5f), new(0.16f, 0.47f),
            new(0, 0.47f));
        foreach (float z in (ReadOnlySpan<float>)[0.1f, 0.37f])
        {
            // The hoops start at 0.19, inside the wood, and end outside it, so they leave no gap.
            // They are fitted to the bulge by fixed numbers and must be changed together with the
            // barrel's profile.
            s.Turned(Matrix4x4.Identity, Iron, new(0.19f, z), new(0.232f, z),
            new(0.236f, z + 0.05f), new(0.19f, z + 0.05f));
        }
    }

    private static void Chest(Shape s, Paint wood, Paint metal)
    {
        Golems.Block(s, Matrix4x4.Identity, 0.2f, 0.32f, 0.24f, wood);
        // A lying cylinder of the box's half depth, 0.2, sunk halfway into the box, makes the
        // rounded lid.
        s.Limb(new(0, -0.25f, 0.25f), new(0, 0.25f, 0.25f), 0.2f, 0.2f, wood);
        foreach (float y in (ReadOnlySpan<float>)[-0.2f, 0.2f])
        {
            Golems.Block(s, At(0, y, 0), 0.215f, 0.035f, 0.25f, metal);
            // The quarter turn about x sends the profile's axis to negative y, so the hoop runs
            // from y + 0.035 to y - 0.035. That matches the strap below it, which is centred on y
            // with the same half width.
            s.Turned(Matrix4x4.CreateRotationX(MathF.PI / 2) * At(0, y + 0.035f, 0.25f), metal, new(0.19f, 0), new(0.217f, 0), new(0.217f, 0.07f),
                new(0.19f, 0.07f));
        }
        s.Ball(new(0.215f, 0, 0.23f), new Vector3(0.03f, 0.055f, 0.065f), Matrix4x4.Identity, Gold);
    }

    private static void Coin(Shape s, Vector3 at)
    {
        // The axis points mostly along x and a little upwards, so the coin stands on edge with its
        // face turned out. The profile drops from 0.03 to 0.015 inside a radius of 0.13, which
        // leaves a raised rim.
        Matrix4x4 place = Shape.Place(at, new(1, -0.2f, 0.25f), Vector3.UnitZ);
        s.Turned(place, Gold, new(0, -0.03f), new(0.17f, -0.03f), new(0.19f, 0), new(0.17f, 0.03f), new(0.17f, 0.03f), new(0.13f, 0.03f),
            new(0.13f, 0.015f), new(0, 0.015f));
    }

    private static void Coins(Shape s)
    {
        for (int i = 0; i < 11; i++)
        {
            // A heap laid as a spiral: distance grows with the root of i while height falls. Coin
            // 0 lies in the middle at 0.176, coin 10 at 0.171 from it and 0.016 high. The tilt
            // cycles through -0.12, 0 and 0.12, so the coins don't lie too evenly.
            s.Turned(Matrix4x4.CreateRotationY(0.12f * (i % 3 - 1)) * At(MathF.Cos(i * 2.4f) * 0.06f * MathF.Sqrt(i) * 0.9f,
                MathF.Sin(i * 2.4f) * 0.06f * MathF.Sqrt(i) * 0.9f, (11 - i) * 0.016f), Gold, new(0, 0), new(0.13f, 0), new(0.13f,
                0.045f), new(0.13f, 0.045f), new(0, 0.045f));
        }
        Coin(s, new(0.2f, 0.05f, 0.17f));
    }

    /// <summary>
    /// One shape serves the gems and the shard, which differ by colour alone.
    /// </summary>
    private static void Gem(Shape s, uint color) => Golems.Crystal(s, new(0, 0, 0.08f), Vector3.UnitZ, 0.42f, 0.15f, new(Paint.Rgb(color), Shine: 0.8f));

    private static void Potion(Shape s, uint color)
    {
        // The ball stops 0.01 above the ground, and the neck begins at 0.28, below the ball's top
        // at 0.31, so the two join.
        s.Ball(new(0, 0, 0.16f), 0.15f, new(Paint.Rgb(color), Shine: 0.9f));
        s.Limb(new(0, 0, 0.28f), new(0, 0, 0.38f), 0.055f, 0.05f, Paint.Of(0xd8eef2, 0.8f));
        s.Limb(new(0, 0, 0.4f), new(0, 0, 0.45f), 0.05f, 0.045f, DarkPlank);
    }

    private static void Scroll(Shape s)
    {
        s.Limb(new(0, -0.2f, 0.1f), new(0, 0.2f, 0.1f), 0.085f, 0.085f, Linen);
        // The ribbon's axis points to negative y after the turn. Starting at 0.03 with a width of
        // 0.06, it ends at -0.03 and so sits in the middle of the roll.
        s.Turned(Matrix4x4.CreateRotationX(MathF.PI / 2) * At(0, 0.03f, 0.1f), Paint.Of(0xc9452f), new(0.07f, 0), new(0.1f, 0), new(0.1f, 0.06f), new(0.07f, 0.06f));
        for (int i = -1; i <= 1; i += 2)
            s.Ball(new(0, 0.28f * i, 0.1f), 0.04f, Gold);
    }

    private static void Meat(Shape s)
    {
        s.Limb(new(0, -0.02f, 0.15f), new(0, 0.14f, 0.17f), 0.15f, 0.12f, Paint.Of(0xb0562e));
        s.Limb(new(0, -0.12f, 0.13f), new(0, -0.32f, 0.1f), 0.035f, 0.03f, Linen);
        for (int i = -1; i <= 1; i += 2)
            s.Ball(new(0.03f * i, -0.35f, 0.1f), 0.045f, Linen);
    }

    private static void Horseshoe(Shape s)
    {
        var points = new Vector3[9];
        for (int i = 0; i < 9; i++)
        {
            // Nine points run from -0.9 to 4.06 radians, about 284 degrees. Since the sine is
            // subtracted from the height, the part left open lies at the top.
            float a = -0.9f + i * 0.62f;
            points[i] = new(0.02f, MathF.Cos(a) * 0.16f, 0.22f - MathF.Sin(a) * 0.17f);
        }
        s.Tube(points, 0.045f, 0.045f, Gold);
    }

    /// <summary>Stands with its face to the viewer.</summary>
    private static Matrix4x4 Upright(float z) => Matrix4x4.CreateRotationZ(-MathF.PI / 2) * At(0.03f, 0, z);

    private static void Star(Shape s)
    {
        Span<Vector2> corners = stackalloc Vector2[10];
        for (int i = 0; i < 10; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.PI / 5);
            // Corners come every 36 degrees, outer ones at 0.25 and inner ones at 0.115 in turn.
            // The sine goes into x and the cosine into y, so the first point of the star looks
            // straight up.
            corners[i] = new Vector2(sin, cos) * (i % 2 == 0 ? 0.25f : 0.115f);
        }
        s.Plate(Upright(0.28f), 0.07f, Paint.Of(0x7ad2ff, 0.8f), corners);
        s.Ball(new(0.08f, 0, 0.28f), 0.07f, Paint.Of(0xe8fbff, 0.9f));
    }

    private static void Heart(Shape s)
    {
        Paint red = Paint.Of(0xe8404f, 0.8f);
        // Two tapering limbs make the heart. Their upper ends lie 0.1 to either side with a radius
        // of 0.12, so they overlap in the middle, and their lower ends nearly meet in one tip.
        for (int i = -1; i <= 1; i += 2)
            s.Limb(new(0, 0.1f * i, 0.33f), new(0, 0.005f * i, 0.1f), 0.12f, 0.03f, red);
    }

    private static void Boots(Shape s)
    {
        for (int i = -1; i <= 1; i += 2)
        {
            s.Limb(new(0, 0.12f * i, 0.36f), new(0, 0.12f * i, 0.1f), 0.09f, 0.075f, DarkPlank);
            // The toes point along x and spread slightly, from 0.12 at the heel to 0.14.
            s.Limb(new(0, 0.12f * i, 0.08f), new(0.18f, 0.14f * i, 0.07f), 0.08f, 0.07f, DarkPlank);
            s.Limb(new(0, 0.12f * i, 0.38f), new(0, 0.12f * i, 0.33f), 0.1f, 0.1f, Linen);
        }
    }

    private static void Shield(Shape s)
    {
        s.Plate(Upright(0.28f), 0.06f, Steel, P(-0.23f, 0.2f), P(0, 0.25f), P(0.23f, 0.2f), P(0.2f, -0.08f), P(0, -0.28f), P(-0.2f, -0.08f));
        // The extra shift comes after Upright has turned the plate, so it acts along x and brings
        // the blue field out before the steel.
        s.Plate(Upright(0.29f) * At(0.035f, 0, 0), 0.05f, Paint.Of(0x3b7fd4), P(-0.16f, 0.14f), P(0, 0.18f), P(0.16f, 0.14f), P(0.14f, -0.05f),
            P(0, -0.19f), P(-0.14f, -0.05f));
        s.Ball(new(0.1f, 0, 0.31f), 0.06f, Gold);
    }

    private static void Horn(Shape s)
    {
        s.Tube([new(0, -0.27f, 0.36f), new(0, -0.12f, 0.18f), new(0, 0.08f, 0.14f), new(0, 0.25f, 0.26f)], 0.035f, 0.12f, Paint.Of(0xe6d3ac));
        // The turn of 0.6 radians follows the last stretch of the horn, which rises 0.12 over
        // 0.17, or about 0.61. The ball's short radius of 0.07 thus lies along the horn and it
        // closes the mouth like a rim.
        s.Ball(new(0.02f, 0.27f, 0.28f), new Vector3(0.06f, 0.07f, 0.14f), Matrix4x4.CreateRotationX(0.6f), Gold);
    }

    private static void Wine(Shape s)
    {
        // The profile goes up the outside, over the lip at 0.42 and a little way down the inside,
        // so the cup stays open. The flat ball below then serves as the wine's surface, 0.05 under
        // the lip.
        s.Turned(Matrix4x4.Identity, Gold, new(0.13f, 0), new(0.12f, 0.03f), new(0.03f, 0.06f), new(0.03f, 0.18f), new(0.14f, 0.26f), new(0.16f, 0.42f),
            new(0.16f, 0.42f), new(0.13f, 0.42f), new(0.12f, 0.36f));
        s.Ball(new(0, 0, 0.37f), new Vector3(0.125f, 0.125f, 0.02f), Matrix4x4.Identity, Paint.Of(0x9c2140));
    }

    private static void Drum(Shape s)
    {
        s.Turned(Matrix4x4.Identity, Paint.Of(0xc0392b), new(0.2f, 0.03f), new(0.22f, 0.16f), new(0.2f, 0.3f));
        foreach (float z in (ReadOnlySpan<float>)[0.02f, 0.28f])
        {
            s.Turned(Matrix4x4.Identity, Gold, new(0.21f, z), new(0.235f, z), new(0.235f, z + 0.05f),
            new(0.21f, z + 0.05f));
        }
        // The skin is centred just under the top of the upper hoop at 0.33 and bulges over it by
        // 0.01.
        s.Ball(new(0, 0, 0.32f), new Vector3(0.2f, 0.2f, 0.02f), Matrix4x4.Identity, Linen);
        s.Limb(new(0.1f, -0.15f, 0.36f), new(-0.05f, 0.24f, 0.5f), 0.018f, 0.014f, Wood);
    }

    private static void Whistle(Shape s)
    {
        s.Ball(new(0, 0.06f, 0.2f), new Vector3(0.1f, 0.14f, 0.14f), Matrix4x4.Identity, Gold);
        s.Limb(new(0, 0, 0.28f), new(0, -0.25f, 0.3f), 0.06f, 0.05f, Gold);
        s.Ball(new(0.08f, 0.06f, 0.2f), new Vector3(0.04f, 0.05f, 0.05f), Matrix4x4.Identity, Hole);
    }

    private static void Bomb(Shape s)
    {
        s.Ball(new(0, 0, 0.18f), 0.17f, Iron);
        // The neck starts inside the ball, whose top is at 0.35, and the fuse begins just above
        // the neck's end.
        s.Limb(new(0, 0.03f, 0.33f), new(0, 0.06f, 0.39f), 0.05f, 0.045f, Iron);
        s.Tube([new(0, 0.06f, 0.4f), new(0, 0.12f, 0.47f), new(0, 0.2f, 0.46f)], 0.016f, 0.016f, Linen);
        s.Ball(new(0, 0.21f, 0.46f), 0.045f, Paint.Of(0xffa030, 0.9f));
    }

    private static void Hourglass(Shape s)
    {
        s.Turned(Matrix4x4.Identity, Paint.Of(0xcfeaf2, 0.8f), new(0.12f, 0.05f), new(0.12f, 0.12f), new(0.025f, 0.25f), new(0.12f, 0.38f), new(0.12f, 0.45f));
        s.Turned(Matrix4x4.Identity, Straw, new(0.125f, 0.05f), new(0.11f, 0.13f), new(0, 0.17f));
        // The two boards cover the ends of the glass at 0.05 and 0.45, and the rods beside it run
        // from one board into the other.
        foreach (float z in (ReadOnlySpan<float>)[0, 0.45f])
            s.Turned(Matrix4x4.Identity, DarkPlank, new(0, z), new(0.16f, z), new(0.16f, z + 0.05f), new(0, z + 0.05f));
        for (int i = -1; i <= 1; i += 2)
            s.Limb(new(0, 0.14f * i, 0.02f), new(0, 0.14f * i, 0.48f), 0.018f, 0.018f, Wood);
    }

    private static void Crown(Shape s)
    {
        // The profile never reaches the axis, so the ring stays open in the middle.
        s.Turned(Matrix4x4.Identity, Gold, new(0.18f, 0.05f), new(0.2f, 0.05f), new(0.21f, 0.17f), new(0.18f, 0.17f));
        for (int i = 0; i < 7; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / 7);
            // The spikes start inside the ring, whose edge is at 0.17, and lean outwards from 0.2
            // to 0.24. The stones sit a little beyond their tips.
            s.Limb(new(cos * 0.2f, sin * 0.2f, 0.15f), new(cos * 0.24f, sin * 0.24f, 0.32f), 0.05f, 0.012f, Gold);
            s.Ball(new(cos * 0.245f, sin * 0.245f, 0.34f), 0.028f, Paint.Of(0xe8404f, 0.9f));
        }
    }

    private static void Sceptre(Shape s)
    {
        s.Limb(new(0, -0.22f, 0.05f), new(0, 0.14f, 0.4f), 0.028f, 0.028f, Gold);
        // Both knobs lie just past the ends of the rod along its own slope; moving the rod means
        // moving them too.
        s.Ball(new(0, 0.17f, 0.43f), 0.09f, Paint.Of(0x53c4f4, 0.9f));
        s.Ball(new(0, -0.24f, 0.03f), 0.045f, Gold);
    }

    private static void Armour(Shape s)
    {
        // The scale flattens the round breastplate to 70 percent in depth. The gold trim below
        // uses slightly larger factors, 0.72 and 1.02, so that it lies outside the steel.
        s.Turned(Matrix4x4.CreateScale(0.7f, 1, 1), Steel, new(0.14f, 0.05f), new(0.19f, 0.12f), new(0.22f, 0.32f), new(0.14f, 0.44f), new(0.09f, 0.44f));
        for (int i = -1; i <= 1; i += 2)
            s.Ball(new(0, 0.23f * i, 0.36f), new Vector3(0.1f, 0.1f, 0.07f), Matrix4x4.Identity, Steel);
        s.Turned(Matrix4x4.CreateScale(0.72f, 1.02f, 1), Gold, new(0.16f, 0.06f), new(0.2f, 0.11f));
    }

    private static void BattleCoin(Shape s)
    {
        // Leans like Coin but is larger, 0.21 against 0.19. The two bars that follow cross at a
        // height of 0.22, the middle of the coin.
        s.Turned(Shape.Place(new(0, 0, 0.22f), new(1, -0.2f, 0.25f), Vector3.UnitZ), Steel, new(0, -0.035f), new(0.19f, -0.035f), new(0.21f, 0), new(0.19f, 0.035f),
            new(0.19f, 0.035f), new(0.14f, 0.035f), new(0.14f, 0.015f), new(0, 0.015f));
        s.Limb(new(0.05f, -0.08f, 0.14f), new(0.07f, 0.08f, 0.3f), 0.018f, 0.018f, Gold);
        s.Limb(new(0.05f, 0.08f, 0.14f), new(0.07f, -0.08f, 0.3f), 0.018f, 0.018f, Gold);
    }

    private static void Bean(Shape s) =>
        s.Tube([new(0, -0.13f, 0.13f), new(0, -0.05f, 0.21f), new(0, 0.07f, 0.2f), new(0, 0.14f, 0.11f)], 0.1f, 0.1f, Gold);

    private static void Altar(Shape s)
    {
        s.Turned(Matrix4x4.Identity, DarkWall, new(0.85f, 0), new(0.8f, 0.16f), new(0.8f, 0.16f), new(0.6f, 0.16f), new(0.56f, 0.34f), new(0.56f, 0.34f), new(0, 0.34f));
        Golems.Block(s, At(0, 0, 0.34f), 0.22f, 0.34f, 0.32f, Wall);
        // Floats: the block under it ends at 0.34 + 0.32 = 0.66, and the crystal begins at 0.78.
        Golems.Crystal(s, new(0, 0, 0.78f), Vector3.UnitZ, 0.6f, 0.17f, Paint.Of(0x8fd8ff, 0.9f));
        for (int i = 0; i < 4; i++)
        {
            (float sin, float cos) = MathF.SinCos((i + 0.5f) * MathF.PI / 2);
            // The half step puts the pillars on the diagonals. At 0.68 from the axis they stand on
            // the lower step, which is free between 0.6 and 0.8, and start 0.02 inside it.
            s.Limb(new(cos * 0.68f, sin * 0.68f, 0.14f), new(cos * 0.68f, sin * 0.68f, 0.85f), 0.08f, 0.06f, Wall);
            s.Ball(new(cos * 0.68f, sin * 0.68f, 0.95f), 0.09f, Paint.Of(0xffb347, 0.9f));
        }
    }

    private static void Gate(Shape s)
    {
        s.Turned(Matrix4x4.Identity, DarkWall, new(0.95f, 0), new(0.9f, 0.1f), new(0.9f, 0.1f), new(0, 0.12f));
        var ring = new Vector3[13];
        for (int i = 0; i < ring.Length; i++)
        {
            (float sin, float cos) = MathF.SinCos(-0.5f + i * (MathF.PI + 1) / 12);
            ring[i] = new(0, cos * 0.62f, 0.85f + sin * 0.68f);
        }
        s.Tube(ring, 0.13f, 0.13f, Wall);
        s.Ball(new(0, 0, 0.85f), new Vector3(0.03f, 0.52f, 0.58f), Matrix4x4.Identity, Paint.Of(0x6f7dff, 0.9f));
        // The paler, smaller glow sits 0.03 further along x, so it comes out in front of the
        // larger one.
        s.Ball(new(0.03f, 0.06f, 0.9f), new Vector3(0.03f, 0.3f, 0.34f), Matrix4x4.Identity, Paint.Of(0xc8d4ff, 0.9f));
    }

    private static void SlotMachine(Shape s)
    {
        Golems.Block(s, Matrix4x4.Identity, 0.3f, 0.48f, 1.1f, Paint.Of(0xb03a52));
        Golems.Block(s, At(0, 0, 1.1f), 0.34f, 0.54f, 0.14f, Gold);
        for (int i = -1; i <= 1; i++)
        {
            // The windows stand on the front face at x = 0.3 and reach from 0.55 to 0.85, so the
            // symbols at 0.7 sit in their middle. The centre one is red and the outer two blue.
            Golems.Block(s, At(0.3f, 0.28f * i, 0.55f), 0.03f, 0.12f, 0.3f, Linen);
            s.Ball(new(0.35f, 0.28f * i, 0.7f), 0.07f, Paint.Of(i == 0 ? 0xe8404fu : 0x4aa8f0, 0.8f));
        }
        s.Limb(new(0, 0.5f, 0.5f), new(0.1f, 0.72f, 0.95f), 0.035f, 0.03f, Iron);
        s.Ball(new(0.1f, 0.74f, 1f), 0.09f, Paint.Of(0xe8404f, 0.9f));
    }

    private static void Village(Shape s)
    {
        foreach ((float x, float y, float size) in (ReadOnlySpan<(float, float, float)>)[(-0.5f, 0.55f, 0.8f), (-0.45f, -0.6f, 0.9f), (0.45f, 0, 1f)])
        {
            // Size scales walls, roof and door alike, so a house keeps its proportions. The roof
            // starts exactly where the walls end, at 0.42 times size, and overhangs them by 0.08
            // times size.
            Golems.Block(s, At(x, y, 0), 0.3f * size, 0.38f * size, 0.42f * size, Wall);
            Roof(s, new(x, y, 0.42f * size), 0.38f * size, 0.46f * size, 0.42f * size, Straw);
            s.Ball(new(x + 0.3f * size, y, 0.16f * size), new Vector3(0.03f, 0.08f, 0.15f) * size, Matrix4x4.Identity, Hole);
        }
        Flag(s, new(0.1f, 0.75f, 0), 1.1f);
    }
}
