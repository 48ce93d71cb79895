using System.Globalization;
using System.Text.RegularExpressions;

namespace Client.Common;

/// <summary>Reads the attributes of a file that holds one data element. No entities are decoded.</summary>
public static partial class XmlToolKits
{
    public static Dictionary<string, string> ParseDataAttributes(string text)
    {
        var attributes = new Dictionary<string, string>();
        if (DataElement().Match(text) is { Success: true } element)
        {
            foreach (Match attribute in Attribute().Matches(element.Groups[1].Value))
                attributes[attribute.Groups[1].Value] = attribute.Groups[2].Value;
        }
        return attributes;
    }

    public static bool TryGetInt(Dictionary<string, string> attributes, string key, out int value)
    {
        value = 0;
        return attributes.TryGetValue(key, out string? text) &&
            int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out value);
    }

    public static bool TryGetULong(Dictionary<string, string> attributes, string key, out ulong value)
    {
        value = 0;
        return attributes.TryGetValue(key, out string? text) &&
            ulong.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out value);
    }

    /// <summary>Items without a visible character are left out.</summary>
    public static bool TryGetStrings(Dictionary<string, string> attributes, string key, out string[]? values, char delimiter)
    {
        values = attributes.TryGetValue(key, out string? text)
            ? Array.FindAll(text.Split(delimiter), static item => !string.IsNullOrWhiteSpace(item))
            : null;
        return values != null;
    }

    [GeneratedRegex(@"<data\s+(.*?)\s*/>")]
    private static partial Regex DataElement();

    [GeneratedRegex("""(\w+)="([^"]*)"\s*""")]
    private static partial Regex Attribute();
}
