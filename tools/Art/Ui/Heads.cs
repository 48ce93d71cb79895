using System.Numerics;
using Ombrel.Art.Figures;
using SkiaSharp;

namespace Ombrel.Art.Ui;

/// <summary>Portraits of heroes and monsters, from the same figures that fight.</summary>
static class Heads
{
    private const int Side = 128;

    // Name, height of the head, pixels a unit, where it looks.
    private static readonly (string Name, float Height, float Scale, float Forward)[] All =
    [
        ("aldric", 1.2f, 165, 0), ("aldric_gold", 1.2f, 165, 0), ("brenna", 1.52f, 165, 0), ("corin", 1.16f, 175, 0), ("dagna", 1.2f, 150, 0),
        ("emeric", 1.04f, 165, 0), ("fenja", 1.2f, 150, 0),
        ("griffin", 1.02f, 165, 0.45f), ("wolf", 0.54f, 250, 0.35f), ("bandit", 0.9f, 190, 0), ("shaman", 0.98f, 165, 0), ("troll", 1.52f, 110, 0.1f),
        ("crystal", 0.7f, 78, 0), ("hound", 0.48f, 250, 0.32f),
    ];

    public static void Write(string content, IReadOnlyList<Figure> figures)
    {
        Dictionary<string, SKBitmap> pictures = All.ToDictionary(head => head.Name, head => Draw(figures.First(figure => figure.Name == head.Name), head.Height, head.Scale, head.Forward));
        Pen.Sheet(Path.Combine(content, "UI", "Heads"),
        [
            .. All.Select(head => (head.Name, Side, Side, (Action<SKCanvas>)(canvas => canvas.DrawBitmap(pictures[head.Name], 0, 0, SKSamplingOptions.Default)))),
            ("troop", Side, Side, Troop),
        ]);
        foreach (string name in (string[])["wolf", "bandit", "shaman", "troll", "crystal"])
            Framed(pictures[name], Pen.Hex(0x7d4a48), Path.Combine(content, "Sprite", "MonsterHeadIcon", name + ".png"));
        foreach (string name in (string[])["aldric", "aldric_gold", "brenna", "corin", "dagna", "emeric", "fenja"])
        {
            // As a decoration, and by the name of the hero's model.
            foreach (string file in (string[])["head_" + name, name])
                Framed(pictures[name], Pen.Hex(0x3f6f9f), Path.Combine(content, "Sprite", "HeroHandIcon", file + ".png"));
        }
        Framed(pictures["hound"], Pen.Hex(0x6f8f5a), Path.Combine(content, "Sprite", "HeroHandIcon", "head_plain.png"));
    }

    /// <summary>For what belongs to no single hero.</summary>
    private static void Troop(SKCanvas canvas)
    {
        Pen.Symbol(canvas, "sword", 64, 62, 96, Pen.Hex(0xe6edf4), 1.2f);
        canvas.Save();
        canvas.Scale(-1, 1, 64, 0);
        Pen.Symbol(canvas, "sword", 64, 62, 96, Pen.Hex(0xe6edf4), 1.2f);
        canvas.Restore();
        Pen.Symbol(canvas, "shield", 64, 70, 64, Pen.Hex(0xf2b33a), 1.6f);
        Pen.Symbol(canvas, "shield", 64, 69, 42, Pen.Hex(0x2f6fc0), 1.2f);
    }

    private static void Framed(SKBitmap head, SKColor ground, string path)
    {
        using SKSurface surface = SKSurface.Create(new SKImageInfo(Side, Side, SKColorType.Rgba8888,
            SKAlphaType.Premul)) ?? throw new InvalidOperationException("no surface");
        using SKPath round = Pen.Shape("M64 6 C102 6 122 26 122 64 C122 102 102 122 64 122 C26 122 6 102 6 64 C6 26 26 6 64 6 Z");
        Pen.Fill(surface.Canvas, round, ground, 5);
        surface.Canvas.Save();
        surface.Canvas.ClipPath(round, antialias: true);
        surface.Canvas.DrawBitmap(head, 0, 0, SKSamplingOptions.Default);
        surface.Canvas.Restore();
        using SKPaint rim = Pen.Brush(Pen.Hex(0xf0c890), 4);
        surface.Canvas.DrawPath(round, rim);
        Pen.Save(surface, path, Side, Side);
    }

    private static SKBitmap Draw(Figure figure, float height, float scale, float forward)
    {
        const float yaw = -62;
        float turn = yaw * MathF.PI / 180;
        // The ground point lies so far below that the head is in the middle.
        var foot = new Vector2(Side / 2f - forward * MathF.Cos(turn) * scale, Side * 0.52f + (height * 0.863f + forward * MathF.Sin(turn) * 0.505f) * scale);
        Wash wash = new Brush(Side, Side).Draw(figure.At("idle", 0), yaw, scale, foot, 1.8f, 0);
        SKBitmap picture = PictureFile.New(Side, Side);
        wash.Paint(picture, 0, 0, new(0.10f, 0.46f, 0.86f));
        return picture;
    }
}
