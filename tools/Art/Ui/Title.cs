using System.Numerics;
using Ombrel.Art.Figures;
using Ombrel.Art.Ground;
using SkiaSharp;
using static Ombrel.Art.Pen;

namespace Ombrel.Art.Ui;

/// <summary>The picture of the start screen, the icon of the program, and the plain shapes of panels and bars.</summary>
static class Title
{
    private const int Width = 1080, Height = 1920;

    private static readonly Vector3 Blue = new(0.10f, 0.46f, 0.86f);

    public static void Write(string content, IReadOnlyList<Figure> figures)
    {
        using (SKSurface surface = New(Width, Height))
        {
            Sky(surface.Canvas);
            Land(surface.Canvas);
            var placed = new (string Name, float X, float Y, float Scale, float Yaw, string Pose, float T)[]
            {
                ("spearman", 90, 1195, 92, -40, "idle", 0), ("spearman", 190, 1180, 92, -40, "idle", 0.3f),
                ("spearman", 290, 1170, 92, -40, "idle", 0.6f), ("bowman", 800, 1170, 92, -130, "idle", 0),
                ("bowman", 900, 1180, 92, -130, "idle", 0.4f), ("bowman", 1000, 1195, 92, -130, "idle", 0.7f),
                ("spearman", 40, 1275, 112, -40, "idle", 0.2f), ("spearman", 160, 1262, 112, -40, "idle", 0.5f),
                ("golem", 300, 1262, 118, -50, "idle", 0), ("acolyte", 800, 1258, 112, -125, "idle", 0),
                ("rider", 940, 1272, 112, -130, "idle", 0),
                ("griffin", 880, 930, 118, -145, "run", 0.2f),
                ("emeric", 185, 1500, 235, -50, "idle", 0), ("dagna", 905, 1500, 235, -125, "attack", 0.3f), ("brenna", 545, 1490, 235, -72, "idle", 0),
                ("corin", 800, 1680, 255, -120, "attack", 0.45f), ("fenja", 250, 1690, 255, -58, "idle", 0.3f), ("aldric", 520, 1730, 270, -68, "attack", 0.35f),
            };
            var pictures = new SKBitmap[placed.Length];
            Parallel.For(0, placed.Length, i => pictures[i] = Draw(figures.First(figure => figure.Name == placed[i].Name).At(placed[i].Pose, placed[i].T),
                placed[i].Yaw, placed[i].Scale, placed[i].Name == "griffin" ? 0 : 0.3f));
            for (int i = 0; i < placed.Length; i++)
                surface.Canvas.DrawBitmap(pictures[i], placed[i].X - pictures[i].Width / 2f, placed[i].Y - pictures[i].Height * 0.8f, SKSamplingOptions.Default);
            Front(surface.Canvas);
            Indexed(surface, Path.Combine(content, "UI", "Home.png"), Width, Height);
        }
        using (SKSurface surface = New(256, 256))
        {
            using SKPath ground = Shape("M128 6 C220 6 250 36 250 128 C250 220 220 250 128 250 C36 250 6 220 6 128 C6 36 36 6 128 6 Z");
            Fill(surface.Canvas, ground, Hex(0x3f7fc4), 5);
            surface.Canvas.Save();
            surface.Canvas.ClipPath(ground, antialias: true);
            using SKPaint rays = Brush(Hex(0xffe9a0, 70));
            for (int i = 0; i < 10; i++)
            {
                surface.Canvas.Save();
                surface.Canvas.RotateDegrees(i * 36, 128, 150);
                surface.Canvas.DrawPath(Shape("M128 150 L100 -120 L156 -120 Z"), rays);
                surface.Canvas.Restore();
            }
            SKBitmap knight = Draw(figures.First(figure => figure.Name == "aldric").At("idle", 0), -62, 255);
            surface.Canvas.DrawBitmap(knight, 128 - knight.Width / 2f, 150 + 1.2f * 0.863f * 255 - knight.Height * 0.8f, SKSamplingOptions.Default);
            surface.Canvas.Restore();
            using SKPaint rim = Brush(Hex(0xffd25a), 9);
            surface.Canvas.DrawPath(ground, rim);
            Save(surface, Path.Combine(content, "UI", "Icon.png"), 256, 256);
        }
        using (SKSurface surface = New(900, 260))
        {
            Logo(surface.Canvas);
            Save(surface, Path.Combine(content, "UI", "Logo.png"), 900, 260);
        }
        Sheet(Path.Combine(content, "UI", "Shapes"), [("panel", 64, 64, Panel), ("frame", 64, 64, Frame), ("bar", 32, 32, Bar)],
            name => $", \"border\": [{(name == "bar" ? "15, 15, 15, 15" : "22, 22, 22, 22")}]");
    }

    /// <summary>The game's name in golden letters on a ribbon of ink.</summary>
    private static void Logo(SKCanvas canvas)
    {
        // Each in a box 100 wide and 120 high.
        (string Strokes, float Width)[] letters =
        [
            ("M55 14 C5 14 5 106 55 106 C105 106 105 14 55 14 Z", 122), ("M14 106 L22 16 L56 74 L90 16 L98 106", 124),
            ("M18 14 L18 106 L52 106 C88 106 86 58 48 58 L18 58 M48 58 C78 58 76 14 46 14 L18 14", 96),
            ("M18 106 L18 14 L48 14 C84 14 82 62 48 62 L18 62 M46 62 L80 106", 98), ("M74 14 L18 14 L18 106 L76 106 M18 60 L64 60", 92),
            ("M18 14 L18 106 L72 106", 84),
        ];
        float whole = letters.Sum(letter => letter.Width);
        (float Wide, float Down, SKColor Color)[] coats = [(46, 9, Hex(0x1a1426)), (44, 0, Hex(0x3a2430)), (29, 3, Hex(0xa8621c)),
            (27, 0, Hex(0xf2a92c)), (20, -1, Hex(0xffd25a)), (7, -6, Hex(0xfff3c4))];
        foreach ((float wide, float down, SKColor color) in coats)
        {
            float x = (900 - whole * 1.36f) / 2;
            using SKPaint brush = Brush(color, wide / 1.36f);
            foreach ((string strokes, float width) in letters)
            {
                canvas.Save();
                canvas.Translate(x, 46 + down);
                canvas.Scale(1.36f);
                using SKPath path = Shape(strokes);
                canvas.DrawPath(path, brush);
                canvas.Restore();
                x += width * 1.36f;
            }
        }
    }

    private static SKSurface New(int width,
        int height) => SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul)) ?? throw new InvalidOperationException("no surface");

    private static unsafe void Indexed(SKSurface surface, string path, int width, int height)
    {
        using SKBitmap picture = PictureFile.New(width, height);
        using SKImage image = surface.Snapshot();
        image.ReadPixels(picture.Info, picture.GetPixels(), picture.RowBytes, 0, 0);
        IndexedPicture.Save(path, width, height, new((void*)picture.GetPixels(), width * height));
    }

    private static SKBitmap Draw(Shape shape, float yaw, float scale, float shadow = 0.3f)
    {
        int side = (int)(scale * 3.6f);
        Wash wash = new Figures.Brush(side, side).Draw(shape, yaw, scale, new(side / 2f, side * 0.8f), 1.2f + scale / 260, shadow);
        SKBitmap picture = PictureFile.New(side, side);
        wash.Paint(picture, 0, 0, Blue);
        return picture;
    }

    private static void Sky(SKCanvas canvas)
    {
        // Flat washes, the lighter the nearer to the sun.
        uint[] colors = [0x1d3f74, 0x25528c, 0x3069a4, 0x4283b8, 0x5c9ec6, 0x7fb8d0, 0xa8cfd2, 0xd3dfc6, 0xf5e2b4];
        canvas.Clear(Hex(colors[0]));
        for (int i = 1; i < colors.Length; i++)
        {
            using SKPaint wash = Brush(Hex(colors[i]));
            canvas.DrawOval(new SKRect(540 - 1500 + i * 120, 110 * i + 60, 540 + 1500 - i * 120, 2600), wash);
        }
        using SKPaint halo = Brush(Hex(0xfff3cf, 150));
        canvas.DrawCircle(700, 985, 190, halo);
        using SKPaint sun = Brush(Hex(0xfffbe8));
        canvas.DrawCircle(700, 985, 120, sun);
        // Wide windows go on with the colours at the edges: nothing small lies there.
        (float X, float Y, float Size)[] clouds = [(190, 640, 1.2f), (900, 560, 1.0f), (470, 760, 0.7f), (950, 860, 0.8f), (120, 900, 0.7f)];
        foreach ((float x, float y, float size) in clouds)
        {
            for (int tone = 0; tone < 2; tone++)
            {
                using SKPaint brush = Brush(tone == 0 ? Hex(0xbcd6e2) : Hex(0xf7f6ec));
                (float Dx, float Dy, float R)[] lumps = [(-90, 8, 36), (-45, -14, 50), (10, -26, 60), (62, -6, 46), (104, 12, 30)];
                foreach ((float dx, float dy, float r) in lumps)
                    canvas.DrawCircle(x + dx * size, y + (dy + (tone == 0 ? 10 : 0)) * size, (r - tone * 4) * size, brush);
            }
        }
    }

    private static void Land(SKCanvas canvas)
    {
        Hill(canvas, "M0 1080 L110 960 L210 1030 L350 890 L470 1010 L590 930 L730 1040 L880 900 L1000 1000 L1080 950 L1080 1300 L0 1300 Z", 0x8fb0bd);
        Hill(canvas, "M110 960 L135 987 L118 992 L128 1012 L88 984 Z M350 890 L392 931 L366 934 L376 960 L344 930 L318 946 L322 918 Z M880 900 L924 937 L894 942 L904 966 L866 934 L848 938 Z", 0xe6eff0);
        Hill(canvas, "M0 1090 C180 1010 320 1060 480 1075 C660 1010 860 1015 1080 1085 L1080 1400 L0 1400 Z", 0x8fb27a);
        SKBitmap castle = Draw(Castle(), -76, 128);
        canvas.DrawBitmap(castle, 350 - castle.Width / 2f, 1075 - castle.Height * 0.8f, SKSamplingOptions.Default);
        Hill(canvas, "M0 1150 C200 1095 420 1110 560 1135 C760 1090 960 1105 1080 1140 L1080 1500 L0 1500 Z", 0x86b153);
        for (int i = 0; i < 22; i++)
        {
            float x = i * 52 + 20 * Noise.Random(i, 1, 4), y = 1118 + 16 * MathF.Sin(i * 0.9f) + 10 * Noise.Random(i, 2, 4);
            if (x is < 40 or > 380 and < 700 or > 1040)
                continue;
            SKBitmap tree = Draw(Nature.Tree(i), 0, 44);
            canvas.DrawBitmap(tree, x - tree.Width / 2f, y - tree.Height * 0.8f, SKSamplingOptions.Default);
        }
        Hill(canvas, "M0 1215 C260 1160 800 1160 1080 1215 L1080 1920 L0 1920 Z", 0x7fab4f);
        Hill(canvas,
            "M500 1172 C470 1230 560 1290 470 1400 C400 1500 330 1700 260 1920 L860 1920 C800 1700 690 1500 660 1400 C640 1290 590 1240 580 1172 Z",
            0xd3b37e);
        Hill(canvas, "M0 1420 C300 1370 760 1365 1080 1420 L1080 1920 L0 1920 Z", 0x74a049, 120);
        using SKPaint blade = Brush(Hex(0x9cc462, 200), 4);
        for (int i = 0; i < 160; i++)
        {
            float x = 16 + Noise.Random(i, 5, 6) * (Width - 32), y = 1230 + Noise.Random(i, 6, 6) * 660, size = 0.6f + (y - 1230) / 500;
            for (int j = -1; j <= 1; j++)
                canvas.DrawLine(x + j * 5 * size, y, x + j * 10 * size, y - 15 * size, blade);
        }
    }

    private static void Hill(SKCanvas canvas, string shape, uint color, byte alpha = 255)
    {
        using SKPath path = Shape(shape);
        using SKPaint brush = Brush(Hex(color, alpha));
        canvas.DrawPath(path, brush);
    }

    /// <summary>The lower edge grows dark: bars and buttons stand there.</summary>
    private static void Front(SKCanvas canvas)
    {
        for (int i = 0; i < 14; i++)
        {
            using SKPaint brush = Brush(Hex(0x18233c, 22));
            canvas.DrawRect(0, 1690 + i * 15, Width, 400, brush);
        }
    }

    private static Shape Castle()
    {
        var s = new Shape();
        Figures.Paint wall = Figures.Paint.Of(0xe3d6bd), roof = Figures.Paint.Cloth, dark = Figures.Paint.Mark(0x4a3f4c);
        Golems.Block(s, Matrix4x4.CreateTranslation(0, 0, 0), 0.35f, 0.75f, 0.62f, wall);
        (float X, float Y, float R, float H)[] towers = [(0.3f, 0.78f, 0.2f, 0.85f), (0.3f, -0.78f, 0.2f, 0.85f), (-0.3f, 0.5f, 0.19f, 1.15f),
            (-0.3f, -0.5f, 0.19f, 1.15f), (-0.1f, 0, 0.27f, 1.45f)];
        foreach ((float x, float y, float r, float h) in towers)
        {
            var place = Matrix4x4.CreateTranslation(x, y, 0);
            s.Turned(place, wall, new(r, 0), new(r, h), new(r, h), new(r * 1.22f, h + 0.06f), new(r * 1.22f, h + 0.14f), new(0, h + 0.14f));
            s.Turned(place, roof, new(r * 1.12f, h + 0.12f), new(r * 1.25f, h + 0.12f), new(r * 0.5f, h + 0.42f), new(0, h + 0.72f));
            s.Limb(new(x, y, h + 0.68f), new(x, y, h + 0.95f), 0.012f, 0.01f, Gear.Wood);
            s.Net(new Vector3[,] { { new(x, y, h + 0.94f), new(x, y + 0.24f, h + 0.88f) }, { new(x, y, h + 0.8f), new(x, y + 0.24f, h + 0.86f) } },
                Figures.Paint.Of(0xffd25a));
            s.Ball(new(x + r, y, h * 0.72f), new Vector3(0.03f, 0.035f, 0.07f), Matrix4x4.Identity, dark);
        }
        s.Ball(new(0.36f, 0, 0.16f), new Vector3(0.03f, 0.15f, 0.26f), Matrix4x4.Identity, dark);
        return s;
    }

    // White, to be coloured: light from above stays visible in every colour.
    private static void Panel(SKCanvas canvas)
    {
        using SKPath path = Shape("M22 0 L42 0 C56 0 64 8 64 22 L64 42 C64 56 56 64 42 64 L22 64 C8 64 0 56 0 42 L0 22 C0 8 8 0 22 0 Z");
        Shade(canvas, path, 64);
        canvas.Save();
        canvas.ClipPath(path, antialias: true);
        using SKPaint edge = Brush(new(150, 150, 158), 5);
        canvas.DrawPath(path, edge);
        using SKPaint light = Brush(SKColors.White.WithAlpha(170), 1.6f);
        canvas.DrawLine(20, 4, 44, 4, light);
        canvas.Restore();
    }

    private static void Frame(SKCanvas canvas)
    {
        using SKPath outer = Shape("M22 0 L42 0 C56 0 64 8 64 22 L64 42 C64 56 56 64 42 64 L22 64 C8 64 0 56 0 42 L0 22 C0 8 8 0 22 0 Z M22 5 C11 5 5 11 5 22 L5 42 C5 53 11 59 22 59 L42 59 C53 59 59 53 59 42 L59 22 C59 11 53 5 42 5 Z");
        outer.FillType = SKPathFillType.EvenOdd;
        Shade(canvas, outer, 64);
    }

    private static void Bar(SKCanvas canvas)
    {
        using SKPath path = Shape("M16 0 C26 0 32 6 32 16 C32 26 26 32 16 32 C6 32 0 26 0 16 C0 6 6 0 16 0 Z");
        Shade(canvas, path, 32);
    }

    private static void Shade(SKCanvas canvas, SKPath path, float height)
    {
        using var shader = SKShader.CreateLinearGradient(new(0, 0), new(0, height), [SKColors.White, SKColors.White, new(200, 200, 210)],
            [0, 0.68f, 1], SKShaderTileMode.Clamp);
        using var fill = new SKPaint { Shader = shader, IsAntialias = true };
        canvas.DrawPath(path, fill);
    }
}
