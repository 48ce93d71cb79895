using System.Text;

namespace Ombrel.Engine;

/// <summary>A text with a caret and a selection: what keys do to them, without anything seen.</summary>
internal sealed class TextEditor
{
    public string Text { get; private set; } = "";

    /// <summary>Between the characters, from 0 to the text's length.</summary>
    public int Caret { get; private set; }

    /// <summary>Where the selection began; at the caret nothing is selected.</summary>
    public int Anchor { get; private set; }

    public int SelectionStart => Math.Min(Caret, Anchor);

    public int SelectionEnd => Math.Max(Caret, Anchor);

    public string Selection => Text[SelectionStart..SelectionEnd];

    public bool Multiline { get; set; }

    /// <summary>0 allows any length.</summary>
    public int Limit { get; set; }

    public void Set(string text)
    {
        Text = Clean(text, Limit > 0 ? Limit : int.MaxValue);
        Caret = Math.Min(Caret, Text.Length);
        Anchor = Math.Min(Anchor, Text.Length);
    }

    public void MoveTo(int place, bool select)
    {
        Caret = Math.Clamp(place, 0, Text.Length);
        // Never between the halves of one character.
        if (Caret > 0 && Caret < Text.Length && char.IsLowSurrogate(Text[Caret]))
            Caret--;
        if (!select)
            Anchor = Caret;
    }

    /// <summary>One character to the left or right, or to the selection's end on that side.</summary>
    public void Step(int direction, bool select)
    {
        if (!select && Caret != Anchor)
            MoveTo(direction < 0 ? SelectionStart : SelectionEnd, false);
        else
            MoveTo(Next(direction), select);
    }

    public void SelectAll()
    {
        Anchor = 0;
        Caret = Text.Length;
    }

    /// <summary>In place of the selection; what the limit has no room for is left out.</summary>
    public string With(string typed)
    {
        int room = Limit > 0 ? Math.Max(0, Limit - (Text.Length - (SelectionEnd - SelectionStart))) : int.MaxValue;
        typed = Clean(typed, room);
        string text = string.Concat(Text.AsSpan(0, SelectionStart), typed, Text.AsSpan(SelectionEnd));
        int caret = SelectionStart + typed.Length;
        Caret = Anchor = caret;
        return text;
    }

    /// <summary>The text without the selection, or without the character on that side of the caret.</summary>
    public string Without(int direction)
    {
        if (Caret == Anchor)
            Anchor = Next(direction);
        return With("");
    }

    private int Next(int direction)
    {
        int next = Math.Clamp(Caret + direction, 0, Text.Length);
        return next > 0 && next < Text.Length && char.IsLowSurrogate(Text[next]) ? next + direction : next;
    }

    private string Clean(string text, int room)
    {
        var kept = new StringBuilder(text.Length);
        foreach (char c in text)
        {
            if (!char.IsControl(c) || (c == '\n' && Multiline))
                kept.Append(c);
        }
        if (kept.Length > room)
            kept.Length = room;
        if (kept.Length > 0 && char.IsHighSurrogate(kept[^1]))
            kept.Length--;
        return kept.ToString();
    }
}
