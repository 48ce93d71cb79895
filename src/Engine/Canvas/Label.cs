using System.Numerics;

namespace Ombrel.Engine;

/// <summary>
/// A text. Its mesh has exactly four corners for every character of <see cref="Layout"/>, in their order, also for those
/// that show nothing.
/// </summary>
public class Label : Graphic, ILayoutElement
{
    private readonly TextLayout _layout = new(), _measured = new();
    private (string Text, TextStyle Style) _laidOut, _measuredFor;

    [Stored]
    public virtual string Text
    {
        get;
        set
        {
            value ??= "";
            if (field == value)
                return;
            field = value;
            MarkDirty();
        }
    } = "";

    /// <summary>Without one, <see cref="Platform.Text"/> draws it.</summary>
    [Stored] public TextRasterizer? Font { get; set => Change(ref field, value); }

    /// <summary>Height of a Chinese character in design units.</summary>
    [Stored] public int FontSize { get; set => Change(ref field, value); } = 28;

    [Stored]
    public Alignment Alignment
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            MarkMeshDirty();
        }
    }

    [Stored] public float LineSpacing { get; set => Change(ref field, value); } = 1f;

    /// <summary>Reads tags for colour and size instead of showing them.</summary>
    [Stored] public bool RichText { get; set => Change(ref field, value); } = true;

    /// <summary>Begins a new line where the rectangle ends; off, the text runs on.</summary>
    [Stored] public bool Wraps { get; set => Change(ref field, value); } = true;

    public TextStyle Style => new(Font ?? Platform.Text, FontSize, LineSpacing, RichText, Wraps ? RectTransform.Rect.Width : 0f);

    /// <summary>The places of the shown text's characters, from its own upper left; see <see cref="LineStart"/>.</summary>
    public TextLayout Layout
    {
        get
        {
            (string Text, TextStyle Style) wanted = (Text, Style);
            if (_laidOut != wanted)
            {
                _layout.Set(Text, Style);
                _laidOut = wanted;
            }
            return _layout;
        }
    }

    public int LayoutPriority => 0;

    internal override bool SnapsToPixels => true;

    /// <summary>Where a line begins on its upper edge, in the rectangle's space.</summary>
    public Vector2 LineStart(in TextLayout.Line line)
    {
        Rect rect = RectTransform.Rect;
        int column = (int)Alignment % 3, row = (int)Alignment / 3;
        float x = rect.X + (rect.Width - line.Width) * column / 2f;
        float top = rect.YMax - (rect.Height - Layout.Size.Y) * row / 2f;
        return new(x, top - line.Top);
    }

    public LayoutSize SizeOn(int axis)
    {
        TextStyle style = axis == 0 ? Style with { WrapWidth = 0f } : Style;
        (string Text, TextStyle style) wanted = (Text, style);
        if (_measuredFor != wanted)
        {
            _measured.Set(Text, style);
            _measuredFor = wanted;
        }
        // A little more than needed, so that the last character doesn't wrap for a rounding error.
        return new(0f, axis == 0 ? MathF.Ceiling(_measured.Size.X) : _measured.Size.Y, -1f);
    }

    protected override void BuildMesh(GraphicMesh mesh)
    {
        TextLayout layout = Layout;
        for (int i = 0; i < layout.Lines.Count; i++)
        {
            TextLayout.Line line = layout.Lines[i];
            Vector2 start = LineStart(line);
            float baseLine = start.Y + line.Top - line.Base;
            for (int k = line.First; k < line.First + line.Count; k++)
                AddCharacter(mesh, layout.Characters[k], new(start.X + layout.Characters[k].X, baseLine));
        }
    }

    private void AddCharacter(GraphicMesh mesh, in TextLayout.Character character, Vector2 pen)
    {
        uint color = (character.Color is { } own ? own with { A = own.A * Color.A } : Color).Packed;
        if (character.Rune == TextTags.Picture)
        {
            // No width: whoever puts the picture there finds its left edge.
            AddEmpty(mesh, pen, pen + new Vector2(0, character.PictureHeight), 0);
            return;
        }
        int pixels = Math.Max(1, (int)MathF.Round(character.Size * PixelScale));
        Glyph glyph = character.Rune == 0 ? default : (Font ?? Platform.Text).Get(character.Rune, pixels);
        if (glyph.Texture == null)
        {
            AddEmpty(mesh, pen, pen + new Vector2(character.Width, character.Size), 0);
            return;
        }
        mesh.Texture = glyph.Texture;
        float unit = character.Size / pixels;
        Rect at = glyph.Bounds;
        mesh.AddQuad(new(pen.X + at.X * unit, pen.Y + at.Y * unit, at.Width * unit, at.Height * unit), glyph.Uv, color);
    }

    private static void AddEmpty(GraphicMesh mesh, Vector2 from, Vector2 to, uint color) =>
        mesh.AddQuad(new Rect(from, to - from), default, color);

    private void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        MarkDirty();
    }
}
