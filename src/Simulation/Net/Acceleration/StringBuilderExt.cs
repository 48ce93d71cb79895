using System.Collections;
using System.Globalization;
using System.Text;
using System.Text.Encodings.Web;

namespace Tulvo.Runtime;

/// <summary>Writes settings the way the acceleration service reads them: JSON with 0 and 1 for no and yes.</summary>
public static class StringBuilderExt
{
    /// <summary>The values that are set, in this order.</summary>
    internal static StringBuilder AppendRecord(this StringBuilder text, params ReadOnlySpan<(string Key, object? Value)> fields)
    {
        text.Append('{');
        foreach ((string key, object? value) in fields)
        {
            if (value != null)
                text.AppendValue(key).Append(':').AppendValue(value).Append(',');
        }
        return text.EndList('}');
    }

    public static StringBuilder AppendValue(this StringBuilder text, object value) => value switch
    {
        string words => text.Append('"').Append(JavaScriptEncoder.UnsafeRelaxedJsonEscaping.Encode(words)).Append('"'),
        bool yes => text.Append(yes ? '1' : '0'),
        Enum member => text.Append(Convert.ToInt32(member, CultureInfo.InvariantCulture)),
        IDictionary entries => text.AppendEntries(entries),
        IEnumerable items => text.AppendItems(items),
        _ => text.Append(CultureInfo.InvariantCulture, $"{value}"),
    };

    private static StringBuilder AppendEntries(this StringBuilder text, IDictionary entries)
    {
        text.Append('{');
        foreach (DictionaryEntry entry in entries)
            text.AppendValue(string.Create(CultureInfo.InvariantCulture, $"{entry.Key}")).Append(':').AppendValue(entry.Value!).Append(',');
        return text.EndList('}');
    }

    private static StringBuilder AppendItems(this StringBuilder text, IEnumerable items)
    {
        text.Append('[');
        foreach (object item in items)
            text.AppendValue(item).Append(',');
        return text.EndList(']');
    }

    private static StringBuilder EndList(this StringBuilder text, char end)
    {
        if (text[^1] == ',')
            text.Length--;
        return text.Append(end);
    }
}
