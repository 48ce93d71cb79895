using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Ombrel.Base;

/// <summary>Objects as text, by their public fields and properties in declared order; what the text leaves out keeps its default.</summary>
public static class Json
{
    private static readonly JsonSerializerOptions Compact = new()
    {
        IncludeFields = true,
        AllowTrailingCommas = true,
        ReadCommentHandling = JsonCommentHandling.Skip,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping, // Chinese stays readable
    };

    private static readonly JsonSerializerOptions Indented = new(Compact) { WriteIndented = true };

    public static string Write<T>(T value, bool indented = false) => JsonSerializer.Serialize(value, indented ? Indented : Compact);

    /// <summary>default and a log line, which names <paramref name="source"/>, when the text doesn't fit.</summary>
    public static T? Read<T>(string text, string source)
    {
        try
        {
            return JsonSerializer.Deserialize<T>(text, Compact);
        }
        catch (JsonException e)
        {
            // The message may quote the text, which may hold secrets: place only.
            Log.Error($"{source}: not readable as {typeof(T).Name}, line {e.LineNumber + 1}, at {e.Path}");
            return default;
        }
    }

    /// <summary>The values of a flat object, with quotes or without, by names in any letter case.</summary>
    public static Dictionary<string, string>? ReadTexts(string text, string source)
    {
        if (Read<Dictionary<string, JsonNode?>>(text, source) is not { } found)
            return null;
        var texts = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        foreach ((string name, JsonNode? value) in found)
        {
            if (value != null)
                texts[name] = value.ToString();
        }
        return texts;
    }
}
