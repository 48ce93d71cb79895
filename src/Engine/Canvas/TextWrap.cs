namespace Ombrel.Engine;

/// <summary>Where lines end: at blanks, beside Chinese characters, and inside a word only when it is longer than a line.</summary>
internal static class TextWrap
{
    private const string NeverFirst = "，。！？；：、）》」』】”’…,.!?;:)]}%", NeverLast = "（《「『【“‘([{";

    /// <summary>How many of the characters stand in the first line, its break included.</summary>
    public static int LineLength(ReadOnlySpan<TextLayout.Character> characters, float width)
    {
        float used = 0f;
        int lastBreak = 0;
        for (int i = 0; i < characters.Length; i++)
        {
            int rune = characters[i].Rune;
            if (rune == '\n')
                return i + 1;
            used += characters[i].Width;
            if (width <= 0f)
                continue;
            if (i > 0 && MayBreakBefore(characters, i))
                lastBreak = i;
            if (used <= width + 0.01f || rune == ' ' || characters[i].Width == 0f)
                continue;
            return lastBreak > 0 ? lastBreak : Math.Max(1, i);
        }
        return characters.Length;
    }

    private static bool MayBreakBefore(ReadOnlySpan<TextLayout.Character> characters, int at)
    {
        int before = characters[at - 1].Rune, after = characters[at].Rune;
        if (after is ' ' or 0)
            return false;
        if (before == ' ')
            return true;
        if (!IsWide(before) && !IsWide(after))
            return false;
        return !NeverFirst.Contains((char)after) && !NeverLast.Contains((char)before);
    }

    private static bool IsWide(int rune) => rune is >= 0x2E80 and < 0xE000 or >= 0xF900 and < 0xFB00 or >= 0xFF00 or TextTags.Picture;
}
