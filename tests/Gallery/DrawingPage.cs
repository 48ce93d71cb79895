/*
 * Draws a grid of small samples straight through the graphics interface, without scene objects.
 * Open makes the textures, the target and the sound and then hooks Draw into the engine's overlay;
 * Close unhooks it and disposes them. Draw calls one method per sample. Material, target,
 * transform, clips and masks are state of the shared graphics object, so each sample puts back
 * what it changed before the next one draws.
 */
using System.Numerics;
using System.Text;

namespace Ombrel.Gallery;

/// <summary>What the drawing interface does by itself: effects, blending, clipping, masks, targets, shaders, text, lines, input and sound.</summary>
public sealed class DrawingPage : GalleryPage
{
    /// <summary>
    /// Four columns take 4 * 116 + 5 * 15 = 539 units in width.
    /// </summary>
    private const float Cell = 116f, Gap = 15f;

    private static readonly Rect Whole = new(0, 0, 1, 1);

    /// <summary>
    /// The light follows the sine of the distance from the middle, which makes rings. A growing
    /// _Phase moves them outwards.
    /// </summary>
    private readonly Material _waves = new(new Shader("waves", "uniform float _Phase;",
        "float light = 0.5 + 0.5 * sin(30.0 * distance(uv, vec2(0.5)) - _Phase); return vec4(light, light * 0.6, 0.1, 1.0) * tint;"));
    private readonly Material _add = new() { Blend = BlendMode.Additive };
    private readonly Material _soften = new() { Blend = BlendMode.SoftMask };
    private Texture? _tile, _glow, _target;
    private AudioClip? _tone;
    /// <summary>
    /// Not cleared by Close, so the text is still there when this page object is opened again.
    /// </summary>
    private string _typed = "";

    public override string Name => "Drawing";

    public override void Open()
    {
        EngineLoop.Background = Color.FromBytes(40, 44, 60);
        // Integer division groups the pixels into squares of 8, and the parity of the sum
        // alternates them: 4 x 4 squares.
        _tile = Paint("tile", 32, 32, (x, y) => (x / 8 + y / 8) % 2 == 0 ? Color.FromBytes(230, 120, 40) : Color.FromBytes(250, 220, 120));
        // Opaque up to 5.2 pixels from the middle and clear from 31.2 on. The outermost pixels are
        // at least 31.5 away, so the glow ends before the texture does.
        _glow = Paint("glow", 64, 64, (x, y) => Color.White.WithAlpha(Math.Clamp(1.2f - Vector2.Distance(new(x, y), new(31.5f, 31.5f)) / 26f, 0f, 1f)));
        _target = Platform.Graphics.CreateTarget("soft mask", (int)Cell, (int)Cell);
        _tone = Platform.Audio.Load("tone", Tone(440, 0.3f));
        // Hooked in last, since Draw uses the textures without checking for null.
        EngineLoop.Overlay += Draw;
    }

    public override void Close()
    {
        // Unhooked first, so that Draw cannot run with disposed textures.
        EngineLoop.Overlay -= Draw;
        _tile?.Dispose();
        _glow?.Dispose();
        _target?.Dispose();
        _tone?.Dispose();
    }

    /// <summary>Where a cell stands: rows from the top.</summary>
    public static Rect At(int column, int row) =>
        new(Gap + column * (Cell + Gap), Platform.Graphics.Height - (row + 1) * (Cell + Gap), Cell, Cell);

    private void Draw()
    {
        IGraphics graphics = Platform.Graphics;
        DrawSoftMask(graphics, At(2, 2));
        DrawEffects(graphics);
        DrawBlending(graphics, At(0, 1));
        DrawClipping(graphics, At(1, 1));
        DrawMask(graphics, At(2, 1));
        _waves.SetFloat("_Phase", Clock.Time * 6f);
        graphics.Material = _waves;
        graphics.DrawRect(_tile!, At(3, 1), Color.White);
        // The material stays set until replaced, so without this the following samples would be
        // drawn with the waves.
        graphics.Material = null;
        DrawTurned(graphics, At(0, 2));
        DrawLines(graphics, At(1, 2));
        DrawGradient(graphics, At(3, 2));
        DrawInput(graphics);
    }

    private void DrawEffects(IGraphics graphics)
    {
        // The first entry is zero and shows the plain tile for comparison.
        Vector3[] effects = [default, new(1, 0, 0), new(0, 0.6f, 0), new(0, 0, 1)];
        for (int i = 0; i < effects.Length; i++)
            graphics.DrawRect(_tile!, At(i, 0), Whole, Color.White.Packed, effects[i]);
    }

    private void DrawBlending(IGraphics graphics, Rect cell)
    {
        graphics.DrawRect(_tile!, cell, Color.White);
        graphics.DrawRect(_glow!, cell with { Width = Cell / 2 }, Color.Blue);
        graphics.Material = _add;
        // The right half shows the same glow in the same blue, so the blend mode is the one
        // difference between the halves.
        graphics.DrawRect(_glow!, cell with { X = cell.X + Cell / 2, Width = Cell / 2 }, Color.Blue);
        graphics.Material = null;
    }

    private void DrawClipping(IGraphics graphics, Rect cell)
    {
        graphics.PushClip(new(cell.X, cell.Y, Cell, Cell / 2));
        // The first area is the cell's lower half; this one starts at its middle and reaches past
        // its right edge. They share the lower right quarter.
        graphics.PushClip(new(cell.X + Cell / 2, cell.Y, Cell, Cell));
        graphics.DrawRect(_tile!, cell, Color.White);
        // One pop for each push; a clip left over would cut the samples that follow.
        graphics.PopClip();
        graphics.PopClip();
    }

    private void DrawMask(IGraphics graphics, Rect cell)
    {
        // The order matters: what is drawn before UseMask gives the shape, what is drawn after it
        // is cut to that shape, and PopMask ends it.
        graphics.PushMask();
        graphics.DrawRect(_glow!, cell, Color.White);
        graphics.UseMask();
        graphics.DrawRect(_tile!, cell, Color.White);
        graphics.PopMask();
    }

    private void DrawSoftMask(IGraphics graphics, Rect cell)
    {
        graphics.SetTarget(_target);
        // The target is reused in each frame, so the last picture has to be wiped first.
        graphics.Clear(Color.Clear);
        // Drawing into the target starts at its own corner, not at the cell. The cell matters when
        // the finished picture goes to the screen.
        var inside = new Rect(0, 0, Cell, Cell);
        graphics.DrawRect(_tile!, inside, Color.White);
        graphics.Material = _soften;
        graphics.DrawRect(_glow!, inside, Color.White);
        graphics.Material = null;
        graphics.SetTarget(null);
        graphics.DrawRect(_target!, cell, Color.White);
    }

    private void DrawTurned(IGraphics graphics, Rect cell)
    {
        // The left matrix applies first: the square turns about the origin, where it is centred,
        // and then moves to the cell. The other way round it would circle the origin. Its half
        // diagonal, 40 * 1.414 = 56.6, stays within half a cell, 58.
        graphics.Transform = Matrix3x2.CreateRotation(Clock.Time, Vector2.Zero) * Matrix3x2.CreateTranslation(cell.Center);
        graphics.DrawRect(_tile!, new(-40, -40, 80, 80), Color.White);
        graphics.Transform = Matrix3x2.Identity;
    }

    private static void DrawLines(IGraphics graphics, Rect cell)
    {
        // Seven lines fan out from the lower left corner to points along the top edge, from 1 to 7
        // wide. Cell is a float, so the division by 6 loses nothing.
        for (int i = 0; i <= 6; i++)
            graphics.DrawLine(cell.Min, new(cell.X + Cell * i / 6, cell.YMax), 1 + i, Color.Lerp(Color.Red, Color.Green, i / 6f));
    }

    /// <summary>
    /// The corners go round the cell in order, since swapping two neighbours would cross the sides.
    /// The texture is plain white, so the colours come from the corners alone.
    /// </summary>
    private static void DrawGradient(IGraphics graphics, Rect cell) =>
        graphics.DrawQuads(graphics.White,
        [
            new(cell.Min, default, Color.Red.Packed), new(new(cell.X, cell.YMax), default, Color.Green.Packed),
            new(cell.Max, default, Color.Blue.Packed), new(new(cell.XMax, cell.Y), default, Color.Yellow.Packed),
        ]);

    private void DrawInput(IGraphics graphics)
    {
        InputState input = Platform.Input;
        // New text is added before Backspace is handled, so when both arrive in one frame the
        // newest character goes.
        if (input.Text.Length > 0)
            _typed += input.Text;
        if (input.WasKeyTyped(Key.Backspace) && _typed.Length > 0)
            _typed = _typed[..^1];
        if (input.WasMousePressed(0) && _tone != null)
            Platform.Audio.Play(_tone);
        DrawText(graphics, $"战斗 Battle 123，你好！{_typed}", new(Gap, At(0, 3).YMax - 40), 36, Color.White);
        DrawText(graphics, "Type, click for a sound, arrow keys turn pages", new(Gap, At(0, 3).YMax - 80), 20, Color.Gray);
        foreach (Touch touch in input.Touches)
            graphics.DrawRect(_glow!, new(touch.Position - new Vector2(30), new(60)), Color.Yellow);
    }

    private static void DrawText(IGraphics graphics, string text, Vector2 start, int size, Color color)
    {
        float pen = start.X;
        // Runes keep characters made of two chars together, so that each one is looked up once.
        foreach (Rune rune in text.EnumerateRunes())
        {
            // Each glyph is rounded to whole pixels, but the pen is not, so rounding errors do not
            // add up along the line. A character without a picture, such as a blank, draws nothing
            // and still moves the pen.
            if (Platform.Text.Get(rune.Value, size) is { Texture: { } picture } glyph)
                graphics.DrawRect(picture, glyph.Bounds with { X = MathF.Round(pen) + glyph.Bounds.X, Y = MathF.Round(start.Y) + glyph.Bounds.Y }, glyph.Uv, color.Packed);
            pen += Platform.Text.Advance(rune.Value) * size;
        }
    }

    /// <summary>A wav file that holds one tone, fading out.</summary>
    public static byte[] Tone(float pitch, float seconds)
    {
        const int rate = 22050;
        int samples = (int)(rate * seconds);
        using var file = new MemoryStream();
        using var writer = new BinaryWriter(file);
        writer.Write("RIFF"u8);
        // The size counts what follows this field: 36 bytes of headers plus two per sample. 0.3
        // seconds give 6615 samples, so 36 + 13230 = 13266.
        writer.Write(36 + samples * 2);
        writer.Write("WAVEfmt "u8);
        // The format block has 16 bytes: uncompressed samples, one channel, the rate, bytes per
        // second, 2 bytes per sample and 16 bits. BinaryWriter writes little-endian, as the format
        // demands.
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)1);
        writer.Write(rate);
        writer.Write(rate * 2);
        writer.Write((short)2);
        writer.Write((short)16);
        writer.Write("data"u8);
        writer.Write(samples * 2);
        // The peak of 12000 fits a short, and the last factor falls evenly towards 0, so the tone
        // does not stop with a click.
        for (int i = 0; i < samples; i++)
            writer.Write((short)(MathF.Sin(MathF.Tau * pitch * i / rate) * 12000 * (1f - (float)i / samples)));
        return file.ToArray();
    }
}
