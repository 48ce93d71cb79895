/*
 * Turns a text into character entries with width, size and colour, leaving their x places and
 * lines at 0 for TextLayout to fill in. Read walks through the text and offers each '<' to ReadTag
 * when rich text is on. A known tag changes the open colours and sizes or adds a picture, and is
 * skipped; an unknown one goes on as plain characters.
 */
using System.Globalization;

namespace Ombrel.Engine;

/// <summary>
/// Reads a text with its tags: &lt;color=#RRGGBB&gt; or a colour's name, &lt;size=30&gt;, each up to its closing tag, and
/// &lt;quad … width=W height=H /&gt;, which leaves room for a picture. Anything else is text.
/// </summary>
internal static class TextTags
{
    /// <summary>Stands for the place of a picture.</summary>
    public const int Picture = 0xFFFC;

    /// <summary>
    /// Open tags, the innermost last. Both lists are shared by all calls, so two reads must not
    /// overlap.
    /// </summary>
    private static readonly List<Color> Colors = [];
    private static readonly List<float> Sizes = [];

    public static void Read(string text, TextStyle style, List<TextLayout.Character> characters)
    {
        // Tags left open by the previous text must not colour or size this one.
        Colors.Clear();
        Sizes.Clear();
        TextRasterizer font = style.Font;
        for (int i = 0; i < text.Length; i++)
        {
            if (style.RichText && text[i] == '<' && ReadTag(text, i, characters) is var length and > 0)
            {
                // Stops on the '>', since the loop adds the last step: "<size=30>" at 0 has length
                // 9, so i becomes 8 and then 9.
                i += length - 1;
                continue;
            }
            Color? color = Colors.Count > 0 ? Colors[^1] : null;
            float size = Sizes.Count > 0 ? Sizes[^1] : style.FontSize;
            int rune = text[i];
            bool isPair = char.IsHighSurrogate(text[i]) && i + 1 < text.Length && char.IsLowSurrogate(text[i + 1]);
            if (isPair)
                rune = char.ConvertToUtf32(text[i], text[i + 1]);
            // Advances are multiplied by the size in force here; a tab is as wide as four blanks,
            // and line breaks take no width.
            float width = rune is '\n' or '\r' ? 0f : rune == '\t' ? font.Advance(' ') * 4 * size : font.Advance(rune) * size;
            characters.Add(new(rune, i, 0f, width, size, color, 0));
            // The second half of a pair gets an empty entry, so entries still match UTF-16 units:
            // a pair at 3 gives the sources 3 and 4.
            if (isPair)
                characters.Add(new(0, ++i, 0f, 0f, size, color, 0));
        }
    }

    /// <summary>The tag's length; 0 when it is none.</summary>
    private static int ReadTag(string text, int at, List<TextLayout.Character> characters)
    {
        // The first '>' ends the tag; without one the '<' is text.
        int end = text.IndexOf('>', at);
        if (end < 0)
            return 0;
        ReadOnlySpan<char> tag = text.AsSpan(at + 1, end - at - 1);
        bool known;
        // A closing tag removes the innermost open value, so the one around it applies again.
        if (tag.SequenceEqual("/color"))
            known = Pop(Colors);
        else if (tag.SequenceEqual("/size"))
            known = Pop(Sizes);
        else if (tag.StartsWith("color=") && Color.TryParse(tag[6..].Trim('"'), out Color color))
            known = Push(Colors, color);
        else if (tag.StartsWith("size=") && float.TryParse(tag[5..], CultureInfo.InvariantCulture, out float size))
            known = Push(Sizes, size);
        else
            known = tag.StartsWith("quad ") && AddPicture(tag, at, characters);
        // Counts both brackets: "</color>" gives 8.
        return known ? end - at + 1 : 0;
    }

    private static bool AddPicture(ReadOnlySpan<char> tag, int at, List<TextLayout.Character> characters)
    {
        // A missing or unreadable number becomes 16. The height also goes in as the character
        // size, so a tall picture makes its line taller.
        float width = Number(tag, " width=", 16f), height = Number(tag, " height=", 16f);
        characters.Add(new(Picture, at, 0f, width, height, null, 0) { PictureHeight = height });
        return true;
    }

    private static float Number(ReadOnlySpan<char> tag, string name, float otherwise)
    {
        // The name is passed with its leading blank, so it doesn't match the end of a longer word.
        int start = tag.IndexOf(name);
        if (start < 0)
            return otherwise;
        ReadOnlySpan<char> value = tag[(start + name.Length)..];
        // A number ends at a blank or slash, or with the tag: "20 height=30 /" is read as 20.
        int end = value.IndexOfAny(' ', '/');
        return float.TryParse(end < 0 ? value : value[..end], CultureInfo.InvariantCulture, out float number) ? number : otherwise;
    }

    private static bool Push<T>(List<T> open, T value)
    {
        open.Add(value);
        return true;
    }

    private static bool Pop<T>(List<T> open)
    {
        // With nothing open the closing tag counts as unknown and is shown as text.
        if (open.Count == 0)
            return false;
        open.RemoveAt(open.Count - 1);
        return true;
    }
}
