/*
 * Finds the files an asset depends on by searching its text for quoted file names, without parsing
 * it as JSON. From owns the set of seen addresses and the result list, which Visit and Follow
 * share while they call each other. A file is listed once its own text has been followed, so what
 * it needs comes first, unless files name each other in a circle.
 */
using System.Text.RegularExpressions;

namespace Ombrel.Engine;

/// <summary>Which other files an asset's file names, and those in turn.</summary>
public static partial class ContentLinks
{
    private static readonly string[] Textual = [".prefab", ".scene", ".sheet", ".spriteatlas", ".mat", ".anim", ".controller"];

    /// <summary>Each once; what others need stands before them.</summary>
    public static IReadOnlyList<string> From(string address)
    {
        var found = new List<string>();
        var seen = new HashSet<string> { address };
        int mark = address.LastIndexOf('#');
        // "Bow.sheet#idle0" is a part of Bow.sheet, so that file goes into the list; a plain
        // address is followed but not listed itself.
        if (mark >= 0)
            Visit(address[..mark], seen, found);
        else
            Follow(address, seen, found);
        return found;
    }

    private static void Visit(string address, HashSet<string> seen, List<string> found)
    {
        // Marking the address before following it is what ends a circle.
        if (!Content.Exists(address) || !seen.Add(address))
            return;
        Follow(address, seen, found);
        found.Add(address);
    }

    private static void Follow(string address, HashSet<string> seen, List<string> found)
    {
        if (!Textual.Contains(Path.GetExtension(address), StringComparer.OrdinalIgnoreCase) || !Content.Exists(address))
            return;
        string folder = address[..(address.LastIndexOf('/') + 1)];
        foreach (Match match in FileName().Matches(Content.ReadText(address)))
        {
            string name = match.Groups[1].Value;
            Visit(Content.IsAddress(name) ? name : folder + name, seen, found);
        }
    }

    [GeneratedRegex("""
        "([^"\\#]+\.\w+)(?:#[^"\\]*)?"
        """)]
    private static partial Regex FileName();
}
