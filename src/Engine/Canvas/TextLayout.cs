using System.Numerics;
using System.Runtime.InteropServices;

namespace Ombrel.Engine;

/// <summary>
/// The places of a text's characters: pens from the left, lines from the top downward. Tags are gone; every other UTF-16
/// unit of the text has its entry, line breaks and blanks too.
/// </summary>
public sealed class TextLayout
{
    /// <param name="Rune">0 for what draws nothing by itself: a line break, a blank's place, the second half of a pair.</param>
    /// <param name="Source">Its place in the text with the tags.</param>
    /// <param name="Color">null is the text's own.</param>
    public record struct Character(int Rune, int Source, float X, float Width, float Size, Color? Color, int Line)
    {
        /// <summary>Height of an inline picture's place; 0 for characters.</summary>
        public float PictureHeight { get; init; }
    }

    /// <param name="Base">The base line, below the top of the text.</param>
    public readonly record struct Line(int First, int Count, float Top, float Height, float Base, float Width);

    private readonly List<Character> _characters = [];
    private readonly List<Line> _lines = [];

    public IReadOnlyList<Character> Characters => _characters;

    public IReadOnlyList<Line> Lines => _lines;

    public Vector2 Size { get; private set; }

    public void Set(string text, TextStyle style)
    {
        _characters.Clear();
        _lines.Clear();
        TextTags.Read(text, style, _characters);
        Span<Character> characters = CollectionsMarshal.AsSpan(_characters);
        int first = 0;
        float top = 0f, widest = 0f;
        while (first < characters.Length || _lines.Count == 0 || EndsWithBreak(characters, first))
        {
            int count = TextWrap.LineLength(characters[first..], style.WrapWidth);
            Line line = PlaceLine(characters.Slice(first, count), first, top, style);
            _lines.Add(line);
            top += line.Height;
            widest = Math.Max(widest, line.Width);
            first += count;
            if (count == 0)
                break;
        }
        Size = new(widest, top);
    }

    private bool EndsWithBreak(Span<Character> characters, int first) =>
        first == characters.Length && first > 0 && characters[first - 1].Rune == '\n';

    private Line PlaceLine(Span<Character> characters, int first, float top, TextStyle style)
    {
        float pen = 0f, width = 0f, largest = characters.Length == 0 ? style.FontSize : 0f;
        foreach (ref Character character in characters)
        {
            character.X = pen;
            character.Line = _lines.Count;
            pen += character.Width;
            largest = Math.Max(largest, character.Size);
            // Blanks at the end don't count for the alignment.
            if (character.Rune != ' ' && character.Width > 0f)
                width = pen;
        }
        TextRasterizer font = style.Font;
        float height = largest * font.LineHeight * style.LineSpacing;
        return new(first, characters.Length, top, height, top + (height - largest * font.LineHeight) / 2 + largest * font.Ascent, width);
    }
}
