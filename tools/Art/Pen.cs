using SkiaSharp;

namespace Ombrel.Art;

/// <summary>Shapes with an inked outline, light above and shade below. Symbols are drawn in a box of 24 by 24.</summary>
static class Pen
{
    public static readonly SKColor Ink = new(0x24, 0x1c, 0x2c);

    public static readonly Dictionary<string, string> Symbols = new()
    {
        ["shield"] = "M12 2 L21 5 L21 12 C21 18 16 21 12 23 C8 21 3 18 3 12 L3 5 Z",
        ["sword"] = "M21 1 L23 3 L12.5 15.5 L14.5 17.5 L12.5 19.5 L9.5 16.5 L5 21 L7 23 L3 23 L1 21 L1 17 L3 19 L7.5 14.5 L4.5 11.5 L6.5 9.5 L8.5 11.5 Z",
        ["haste"] = "M2 4 L8 4 L14 12 L8 20 L2 20 L8 12 Z M11 4 L17 4 L23 12 L17 20 L11 20 L17 12 Z",
        ["eye"] = "M1 12 C6 4 18 4 23 12 C18 20 6 20 1 12 Z",
        ["flag"] = "M4 1 L7 1 L7 23 L4 23 Z M7 2 L21 4 L16 8 L21 13 L7 12 Z",
        ["drop"] = "M12 1 C15 7 20 10 20 15 C20 25 4 25 4 15 C4 10 9 7 12 1 Z",
        ["flame"] = "M12 23 C3 23 2 14 7 9 C7 12 9 12 9 11 C8 6 12 4 13 1 C16 5 15 8 16 10 C17 10 18 9 18 7 C24 14 21 23 12 23 Z",
        ["plus"] = "M9 2 L15 2 L15 9 L22 9 L22 15 L15 15 L15 22 L9 22 L9 15 L2 15 L2 9 L9 9 Z",
        ["heart"] = "M12 22 C-4 11 3 0 12 7 C21 0 28 11 12 22 Z",
        ["leaf"] = "M2 22 C1 9 9 2 22 2 C23 15 15 22 2 22 Z",
        ["skull"] = "M12 2 C3 2 1 9 3 14 C4 17 7 16 7 18 L7 22 L17 22 L17 18 C17 16 20 17 21 14 C23 9 21 2 12 2 Z",
        ["up"] = "M12 1 L22 12 L16 12 L16 23 L8 23 L8 12 L2 12 Z",
        ["down"] = "M12 23 L22 12 L16 12 L16 1 L8 1 L8 12 L2 12 Z",
        ["bomb"] = "M10 7 C2 7 1 16 4 20 C8 25 17 23 18 17 C18.5 14 17 11 16 10 L18 8 L15 5 L13 7.5 C12 7 11 7 10 7 Z",
        ["crystal"] = "M12 1 L18 8 L15 22 L9 22 L6 8 Z",
        ["shout"] = "M9 1 L15 1 L14 15 L10 15 Z M12 17 C16 17 16 23 12 23 C8 23 8 17 12 17 Z",
        ["lock"] = "M6 10 L6 7 C6 -1 18 -1 18 7 L18 10 L21 10 L21 22 L3 22 L3 10 Z M9 10 L15 10 L15 7 C15 3 9 3 9 7 Z",
        ["root"] = "M10 1 L14 1 L14 9 C15 14 20 15 22 22 C17 20 15 18 13.5 15 C14 19 13 21 12 23 C11 21 10 19 10.5 15 C9 18 7 20 2 22 C4 15 9 14 10 9 Z",
        ["fist"] = "M4 8 C4 4 20 2 21 7 L21 14 C21 19 18 20 17 23 L8 23 C8 19 4 18 4 14 Z",
        ["star"] = "M12 1 L15.4 8.3 L23 9.2 L17.4 14.4 L18.9 22 L12 18.2 L5.1 22 L6.6 14.4 L1 9.2 L8.6 8.3 Z",
        ["bolt"] = "M14 1 L4 13.5 L10.5 13.5 L8 23 L20 9.5 L13 9.5 L17 1 Z",
        ["arrows"] = "M22 2 L21 9 L19 7 L8 18 L8 22 L5 19 L2 16 L6 16 L17 5 L15 3 Z M23 12 L22 18 L20.5 16.5 L15 22 L13 20 L18.5 14.5 L17 13 Z",
        ["broken"] = "M21 1 L23 3 L17 10 L14 10 L14 7 Z M11 10 L12 13 L14 13 L11 16 L13 18 L11 20 L8.5 17.5 L5 21 L7 23 L3 23 L1 21 L1 17 L3 19 L6.5 15.5 L4 13 L6 11 L8 13 Z",
    };

    public static SKPaint Brush(SKColor color, float stroke = 0) => new()
    {
        Color = color, IsAntialias = true, Style = stroke > 0 ? SKPaintStyle.Stroke : SKPaintStyle.Fill, StrokeWidth = stroke,
        StrokeJoin = SKStrokeJoin.Round, StrokeCap = SKStrokeCap.Round,
    };

    public static SKPath Shape(string data) => SKPath.ParseSvgPathData(data) ?? throw new ArgumentException(data);

    public static void Fill(SKCanvas canvas, SKPath shape, SKColor color, float outline, SKColor? ink = null)
    {
        if (outline > 0)
        {
            using SKPaint line = Brush(ink ?? Ink, outline * 2);
            canvas.DrawPath(shape, line);
        }
        SKRect area = shape.Bounds;
        using var shader = SKShader.CreateLinearGradient(new(0, area.Top), new(0, area.Bottom),
            [Mix(color, SKColors.White, 0.28f), color, Mix(color, Ink, 0.2f)], [0, 0.5f, 1], SKShaderTileMode.Clamp);
        using var fill = new SKPaint { Shader = shader, IsAntialias = true };
        canvas.DrawPath(shape, fill);
    }

    public static void Symbol(SKCanvas canvas, string name, float x, float y, float size, SKColor color, float outline = 1.6f)
    {
        canvas.Save();
        canvas.Translate(x - size / 2, y - size / 2);
        canvas.Scale(size / 24);
        using SKPath path = Shape(Symbols[name]);
        if (name == "lock")
            path.FillType = SKPathFillType.EvenOdd;
        Fill(canvas, path, color, outline);
        canvas.Restore();
    }

    public static SKColor Mix(SKColor a, SKColor b, float t) => new((byte)(a.Red + (b.Red - a.Red) * t), (byte)(a.Green + (b.Green - a.Green) * t),
        (byte)(a.Blue + (b.Blue - a.Blue) * t), a.Alpha);

    public static SKColor Hex(uint rgb, byte alpha = 255) => new((byte)(rgb >> 16), (byte)(rgb >> 8), (byte)rgb, alpha);

    /// <summary>Draws pictures on one sheet and writes its file.</summary>
    public static void Sheet(string path, (string Name, int Width, int Height, Action<SKCanvas> Draw)[] pictures, Func<string, string>? more = null,
        int pixelsPerUnit = 100)
    {
        (int width, int height, (int X, int Y)[]? places) = Packing.Pack(Array.ConvertAll(pictures, picture => (picture.Width, picture.Height)));
        using SKSurface surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888,
            SKAlphaType.Premul)) ?? throw new InvalidOperationException("no surface");
        for (int i = 0; i < pictures.Length; i++)
        {
            surface.Canvas.Save();
            surface.Canvas.Translate(places[i].X, places[i].Y);
            surface.Canvas.ClipRect(new(0, 0, pictures[i].Width, pictures[i].Height));
            pictures[i].Draw(surface.Canvas);
            surface.Canvas.Restore();
        }
        Save(surface, path + ".png", width, height);
        File.WriteAllText(path + ".sheet", $"{{ \"texture\": \"{Path.GetFileName(path)}.png\", \"pixelsPerUnit\": {pixelsPerUnit}, \"sprites\": {{\n"
            + string.Join(",\n", pictures.Select((picture, i) => $"    \"{picture.Name}\": {{ \"rect\": [{places[i].X}, {places[i].Y}, {picture.Width}, {picture.Height}]{more?.Invoke(picture.Name)} }}")) + " } }\n");
    }

    public static void Save(SKSurface surface, string path, int width, int height)
    {
        using SKBitmap picture = PictureFile.New(width, height);
        using SKImage image = surface.Snapshot();
        image.ReadPixels(picture.Info, picture.GetPixels(), picture.RowBytes, 0, 0);
        picture.Save(path);
    }
}
