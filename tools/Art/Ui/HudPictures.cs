using SkiaSharp;
using static Ombrel.Art.Pen;

namespace Ombrel.Art.Ui;

/// <summary>What floats above the battlefield: marks of buffs, stars, numbers, the stick.</summary>
static class HudPictures
{
    private static readonly SKColor Good = Hex(0x2f7fb8), Bad = Hex(0xa8394a), Pale = Hex(0xfff6df);

    // Buff icon of the buff table, symbol, its colour, whether it helps.
    private static readonly (string Name, string Symbol, uint Color, bool Helps)[] Buffs =
    [
        ("banner", "flag", 0xffd25a, true), ("burn", "flame", 0xffa02e, false), ("calm", "leaf", 0x9fe07a, true), ("cleanse", "drop", 0xa8e8ff, true),
        ("confusion", "eye", 0xffe27a, false), ("curse", "skull", 0xe6f0c8, false), ("disarm", "broken", 0xdfe8f2, false), ("fear", "shout", 0xffe27a, false),
        ("frost", "crystal", 0xbdf0ff, false), ("frozen", "crystal", 0xffffff, false), ("fury", "sword", 0xff9a6a, true), ("giant", "fist", 0xffd25a, true),
        ("guard", "shield", 0x9fd4ff, true), ("haste", "haste", 0xfff0a0, true), ("heal", "plus", 0x8df06a, true), ("hidden", "eye", 0xc8d8f0, true),
        ("holy", "plus", 0xfff0b0, true), ("plate", "shield", 0xd8dee8, true), ("powder", "bomb", 0xb8a898, false), ("rage", "up", 0xff8a5a, true),
        ("rooted", "root", 0xb08a5a, false), ("shield", "shield", 0x6fd0ff, true), ("silence", "lock", 0xf0c04a, false), ("slow", "down", 0x9fd4ff, false),
        ("stun", "star", 0xffe27a, false), ("taunt", "fist", 0xff9a7a, false), ("zeal", "heart", 0xff8a9a, true),
    ];

    // Skill, symbol, its colour.
    private static readonly (int Id, string Symbol, uint Color)[] Skills =
    [
        (6001, "sword", 0xffe9a0), (6002, "fist", 0xffc07a), (6003, "arrows", 0xf6efe0), (6004, "plus", 0x8df06a), (6005, "bolt", 0x9fe4ff),
        (6006, "shout", 0xff9a6a),
        (6011, "bomb", 0xc8b8a8), (6012, "sword", 0xffffff), (6013, "flame", 0xffa02e), (6014, "bolt", 0xbfeaff), (6015, "drop", 0x8fd0ff), (6016, "fist", 0xff9a6a),
        (6018, "bolt", 0xffe27a), (6019, "arrows", 0xffc07a), (6101, "bolt", 0xffe27a), (6201, "heart", 0xff8a9a), (6202, "skull", 0xe6f0c8),
    ];

    // Strokes in a box 36 wide and 56 high.
    private static readonly (string Name, int Width, string Strokes)[] Characters =
    [
        ("0", 40, "M18 7 C6 7 6 49 18 49 C30 49 30 7 18 7 Z"), ("1", 32, "M7 16 L17 7 L17 49"), ("2", 40, "M7 17 C7 2 29 3 29 17 C29 29 7 39 7 49 L29 49"),
        ("3", 40, "M8 11 C18 2 30 9 28 18 C26 25 19 26 15 26 C25 26 31 31 29 39 C27 51 12 53 7 44"), ("4", 40, "M23 49 L23 7 L6 37 L30 37"),
        ("5", 40, "M27 7 L11 7 L9 25 C19 19 30 26 29 36 C28 51 12 53 7 45"), ("6", 40, "M26 8 C14 7 7 20 7 35 C7 54 29 54 29 37 C29 22 12 21 8 33"),
        ("7", 38, "M7 7 L28 7 L15 49"), ("8", 40, "M18 26 C6 24 7 7 18 7 C29 7 30 24 18 26 C4 28 4 49 18 49 C32 49 32 28 18 26 Z"),
        ("9", 40, "M10 48 C22 49 29 36 29 21 C29 2 7 2 7 19 C7 34 24 35 28 23"), ("`", 20, "M8 47.5 L8 48.5"),
        ("k", 40, "M8 9 L8 49 M26 23 L8 38 M16 32 L27 49"), ("m", 52, "M7 49 L7 25 M7 32 C11 21 23 21 23 32 L23 49 M23 32 C27 21 39 21 39 32 L39 49"),
        // What a gate does.
        ("add", 40, "M18 15 L18 41 M5 28 L31 28"), ("take", 40, "M5 28 L31 28"), ("times", 40, "M8 18 L28 38 M28 18 L8 38"),
        ("over", 40, "M5 28 L31 28 M18 14 L18 15 M18 41 L18 42"),
        // Missed.
        ("y", 122, "M7 49 L7 10 L19 32 L31 10 L31 49 M45 10 L45 49 M76 14 C64 4 54 16 64 25 C72 30 80 34 75 44 C70 52 60 50 56 44 M108 14 C96 4 86 16 96 25 C104 30 112 34 107 44 C102 52 92 50 88 44"),
    ];

    public static void Write(string content)
    {
        IEnumerable<(string, int, int, Action<SKCanvas>)> icons = Buffs.Select(buff => (buff.Name, 64, 64, (Action<SKCanvas>)(canvas =>
        {
            // Small in its square: many soldiers bear one at a time.
            canvas.Translate(13, 22);
            canvas.Scale(0.6f);
            Badge(canvas, buff.Symbol, Hex(buff.Color), buff.Helps ? Good : Bad);
        })))
            .Concat(Enumerable.Range(1,
                10).Select(star => (star.ToString(System.Globalization.CultureInfo.InvariantCulture), 172, 32, (Action<SKCanvas>)(canvas => Stars(canvas, star)))));
        Sheet(Path.Combine(content, "UI", "HUD", "Icons"), [.. icons]);

        IEnumerable<(string Name, int Width, int, Action<SKCanvas>)> numbers = Characters.Select(character => (character.Name, character.Width, 64, (Action<SKCanvas>)(canvas => Stroke(canvas, character.Strokes))));
        Sheet(Path.Combine(content, "UI", "HUD", "Numbers"),
        [
            .. numbers, ("]", 60, 64, canvas => Burst(canvas)), ("a", 56, 64, canvas => Symbol(canvas, "shield", 28, 34, 44, SKColors.White, 2.2f)),
            ("b", 56, 64, canvas => Symbol(canvas, "shield", 28, 34, 44, SKColors.White, 2.2f)), ("c", 76, 64, canvas => Parried(canvas)),
            ("d", 64, 64, canvas => Immune(canvas, "sword")), ("e", 64, 64, canvas => Immune(canvas, "haste")),
        ]);
        Sheet(Path.Combine(content, "UI", "Skills"), [.. Skills.Select(skill => (skill.Id.ToString(System.Globalization.CultureInfo.InvariantCulture),
            64, 64, (Action<SKCanvas>)(canvas => Badge(canvas, skill.Symbol, Hex(skill.Color), Hex(0x31436e)))))]);
        Sheet(Path.Combine(content, "UI", "Gamepad", "Joystick"), [("base", 256, 256, Base), ("handle", 112, 112, Handle), ("pointer", 112, 112, Pointer)]);
    }

    private static void Badge(SKCanvas canvas, string symbol, SKColor color, SKColor ground)
    {
        using SKPath round = Shape("M32 5 C50 5 59 14 59 32 C59 50 50 59 32 59 C14 59 5 50 5 32 C5 14 14 5 32 5 Z");
        Fill(canvas, round, ground, 4);
        using SKPaint rim = Brush(Mix(ground, SKColors.White, 0.55f), 2.5f);
        canvas.DrawPath(round, rim);
        Symbol(canvas, symbol, 32, 32, 36, color, 1.9f);
        if (symbol == "fist")
        {
            using SKPaint line = Brush(Ink, 1.9f);
            using SKPath fingers = Shape("M27 22 L27 33 M33 21 L33 33 M39 21 L39 33 M21 34 L35 34 C39 34 39 40 35 40 L30 40");
            canvas.DrawPath(fingers, line);
        }
        if (symbol == "skull" || symbol == "eye")
        {
            using SKPaint dark = Brush(Ink);
            if (symbol == "eye")
            {
                canvas.DrawCircle(32, 32, 6, dark);
            }
            else
            {
                canvas.DrawCircle(26, 32, 4, dark);
                canvas.DrawCircle(38, 32, 4, dark);
            }
        }
    }

    /// <summary>Up to five golden stars, from six on red ones.</summary>
    private static void Stars(SKCanvas canvas, int star)
    {
        int count = (star - 1) % 5 + 1;
        for (int i = 0; i < count; i++)
        {
            canvas.Save();
            canvas.Translate(86 + (i - (count - 1) / 2f) * 32, 17);
            using SKPath path = Shape("M0 -13 L3.9 -4.6 L13 -3.8 L6.2 2.4 L8.2 11.5 L0 6.8 L-8.2 11.5 L-6.2 2.4 L-13 -3.8 L-3.9 -4.6 Z");
            Fill(canvas, path, star > 5 ? Hex(0xff7a3a) : Hex(0xffd23a), 2.2f);
            canvas.Restore();
        }
    }

    /// <summary>White, to be coloured by the style.</summary>
    private static void Stroke(SKCanvas canvas, string strokes)
    {
        using SKPath path = Shape(strokes);
        canvas.Translate(2, 4);
        using SKPaint ink = Brush(Ink, 17);
        canvas.DrawPath(path, ink);
        canvas.Save();
        canvas.Translate(0, 1.6f);
        using SKPaint shade = Brush(new(178, 178, 178), 9);
        canvas.DrawPath(path, shade);
        canvas.Restore();
        using SKPaint white = Brush(SKColors.White, 7.6f);
        canvas.DrawPath(path, white);
    }

    private static void Burst(SKCanvas canvas)
    {
        var corners = new List<string>();
        for (int i = 0; i < 16; i++)
        {
            float angle = i * MathF.PI / 8, r = i % 2 == 0 ? 25 : 12;
            corners.Add(FormattableString.Invariant($"{30 + MathF.Cos(angle) * r} {33 + MathF.Sin(angle) * r}"));
        }
        using SKPath path = Shape("M" + string.Join(" L", corners) + " Z");
        Fill(canvas, path, SKColors.White, 4);
    }

    private static void Parried(SKCanvas canvas)
    {
        Symbol(canvas, "sword", 50, 32, 42, SKColors.White, 2.2f);
        Symbol(canvas, "shield", 26, 34, 42, SKColors.White, 2.2f);
    }

    private static void Immune(SKCanvas canvas, string against)
    {
        Symbol(canvas, against, 32, 33, 34, SKColors.White, 2.4f);
        using SKPaint ink = Brush(Ink, 11);
        using SKPaint line = Brush(SKColors.White, 5);
        foreach (SKPaint brush in (SKPaint[])[ink, line])
        {
            canvas.DrawCircle(32, 33, 23, brush);
            canvas.DrawLine(16, 49, 48, 17, brush);
        }
    }

    private static void Base(SKCanvas canvas)
    {
        using var shader = SKShader.CreateRadialGradient(new(128, 128), 122, [Hex(0x10182c, 70), Hex(0x10182c, 95), Hex(0x10182c, 165)],
            [0, 0.65f, 1], SKShaderTileMode.Clamp);
        using var fill = new SKPaint { Shader = shader, IsAntialias = true };
        canvas.DrawCircle(128, 128, 122, fill);
        using SKPaint rim = Brush(Hex(0xffe9c0, 190), 5);
        canvas.DrawCircle(128, 128, 120, rim);
        using SKPaint thin = Brush(Hex(0xffe9c0, 80), 2);
        canvas.DrawCircle(128, 128, 70, thin);
        for (int i = 0; i < 4; i++)
        {
            canvas.Save();
            canvas.RotateDegrees(i * 90, 128, 128);
            using SKPath mark = Shape("M128 22 L140 38 L116 38 Z");
            using SKPaint brush = Brush(Hex(0xffe9c0, 170));
            canvas.DrawPath(mark, brush);
            canvas.Restore();
        }
    }

    private static void Handle(SKCanvas canvas)
    {
        using SKPath round = Shape("M56 8 C83 8 104 29 104 56 C104 83 83 104 56 104 C29 104 8 83 8 56 C8 29 29 8 56 8 Z");
        Fill(canvas, round, Hex(0xe0a552), 4);
        using SKPaint rim = Brush(Hex(0xffe9b8), 3);
        canvas.DrawCircle(56, 56, 44, rim);
        using SKPath inner = Shape("M56 26 C73 26 86 39 86 56 C86 73 73 86 56 86 C39 86 26 73 26 56 C26 39 39 26 56 26 Z");
        Fill(canvas, inner, Hex(0x31436e), 3);
        Symbol(canvas, "sword", 56, 56, 34, Pale, 1.8f);
    }

    private static void Pointer(SKCanvas canvas)
    {
        // Points down: the stick turns it.
        using SKPath path = Shape("M14 26 C40 42 72 42 98 26 L56 96 Z");
        Fill(canvas, path, Hex(0xffc24a), 5);
    }
}
