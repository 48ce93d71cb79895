using System.Numerics;

namespace ClientOnly.HUD;

/// <summary>A style of floating numbers, and all numbers that are shown in it. Each character is a picture of the font.</summary>
public sealed class DamageTextAnimation : Renderer
{
    /// <summary>World units in a pixel of the font.</summary>
    private const float PixelSize = 0.0035f;

    private readonly List<DamageTextObject> _texts = [];
    private readonly Sprite?[] _glyphs = new Sprite?[256];

    /// <summary>Seconds that a number lives.</summary>
    [Stored] public float Duration { get; set; } = 0.01f;

    /// <summary>Pixels of the font between its characters.</summary>
    [Stored] public int SpriteGap { get; set; }

    /// <summary>Each picture has the character for its name.</summary>
    [Stored]
    public SpriteSheet? Font
    {
        get;
        set
        {
            field = value;
            // What the font lacks keeps its place, without any width.
            Sprite? blank = value == null ? null : new("", value.Texture, default);
            for (int i = 0; i < _glyphs.Length; i++)
                _glyphs[i] = value?.Find(((char)i).ToString()) ?? blank;
        }
    }

    /// <summary>The font's pictures are light, and take it.</summary>
    [Stored] public Color Color { get; set; } = Color.White;

    /// <summary>Each number takes one of them.</summary>
    [Stored] public DamageTextAnimationCurve[] Curves { get; set; } = [];

    /// <summary>With so many others on the screen one more is still shown; below 1 there is no limit.</summary>
    [Stored] public int MaxCount { get; set; }

    [Stored] public float ScaleMultiplier { get; set; } = 1f;

    /// <summary>Height above the ground.</summary>
    [Stored] public float Elevation { get; set; }

    public int Count => _texts.Count;

    internal bool IsFull => MaxCount >= 1 && _texts.Count > MaxCount;

    public override Bounds Bounds => new(new(-1e9f), new(1e9f));

    internal void Add(DamageTextObject text, ReadOnlySpan<byte> content, Vector3 position, float scale)
    {
        text.WorldPosition = position with { Y = Elevation };
        text.StartTime = Clock.Time;
        text.ScaleMultiplier = ScaleMultiplier * scale;
        text.AnimationCurve = Curves[Random.Shared.Next(Curves.Length)];
        text.Width = 0f;
        text.Glyphs.Clear();
        foreach (byte character in content)
        {
            if (_glyphs[character] is not { } glyph)
                continue;
            text.Glyphs.Add(glyph);
            text.Width += glyph.Pixels.Width + SpriteGap;
        }
        _texts.Add(text);
    }

    /// <summary>Hands back the numbers whose time is over.</summary>
    internal void Release(Stack<DamageTextObject> free, bool all)
    {
        int kept = 0;
        for (int i = 0; i < _texts.Count; i++)
        {
            if (all || Clock.Time - _texts[i].StartTime >= Duration)
                free.Push(_texts[i]);
            else
                _texts[kept++] = _texts[i];
        }
        _texts.RemoveRange(kept, _texts.Count - kept);
    }

    public override void Draw(WorldPainter painter)
    {
        for (int i = 0; i < _texts.Count; i++)
            Draw(painter, _texts[i]);
    }

    private void Draw(WorldPainter painter, DamageTextObject text)
    {
        DamageTextAnimationCurve curve = text.AnimationCurve;
        float time = (Clock.Time - text.StartTime) / Duration;
        uint colour = Color.WithAlpha(curve.Alpha.Evaluate(time)).Packed;
        float size = curve.Scale.Evaluate(time) * text.ScaleMultiplier * PixelSize;
        (float sin, float cos) = float.SinCos(float.DegreesToRadians(curve.Rotate.Evaluate(time)));

        // The text lies on the ground, and its axes turn with it.
        var way = new Vector3(curve.MovementX.Evaluate(time), 0f, curve.MovementY.Evaluate(time));
        Vector3 middle = text.WorldPosition + way * PixelSize;
        Vector2 origin = painter.ToScreen(middle);
        Vector2 right = painter.ToScreen(middle + new Vector3(cos, 0f, sin) * size) - origin;
        Vector2 up = painter.ToScreen(middle + new Vector3(-sin, 0f, cos) * size) - origin;

        float x = -text.Width / 2f;
        foreach (Sprite glyph in text.Glyphs)
        {
            Vector2 from = origin + right * x, to = from + right * glyph.Pixels.Width, height = up * glyph.Pixels.Height;
            Rect uv = glyph.Uv;
            Span<Vertex> corners = painter.AddQuad(glyph.Texture, SharedMaterial);
            corners[0] = new(from, uv.Min, colour);
            corners[1] = new(from + height, new(uv.X, uv.YMax), colour);
            corners[2] = new(to + height, uv.Max, colour);
            corners[3] = new(to, new(uv.XMax, uv.Y), colour);
            x += glyph.Pixels.Width + SpriteGap;
        }
    }
}
