namespace ClientOnly.UI;

/// <summary>A piece of a text that can be clicked.</summary>
public sealed class LinkInfo(string name, int textStart, int textEnd)
{
    /// <summary>What the scripts hear.</summary>
    public string Name { get; } = name;

    /// <summary>Where its words stand in the shown text with its tags.</summary>
    internal int TextStart { get; } = textStart;

    internal int TextEnd { get; } = textEnd;

    /// <summary>The first corner of its first character, four for each one that is seen.</summary>
    public int StartIndex { get; internal set; }

    /// <summary>The last corner of its last character.</summary>
    public int EndIndex { get; internal set; } = -1;

    /// <summary>One for each line, in the text's own space.</summary>
    public List<Rect> Boxes { get; } = [];
}
