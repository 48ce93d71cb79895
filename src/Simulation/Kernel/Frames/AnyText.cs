using System.Text;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Frame;

/// <summary>Reads the answers of the battle services, whose members are texts: some write numbers without quotes.</summary>
internal sealed class AnyText : JsonConverter<string>
{
    private static readonly JsonSerializerOptions Options = new() { Converters = { new AnyText() } };

    public static T? Read<T>(string text) => JsonSerializer.Deserialize<T>(text, Options);

    public override string? Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) => reader.TokenType switch
    {
        JsonTokenType.String => reader.GetString(),
        JsonTokenType.Number => Encoding.UTF8.GetString(reader.ValueSpan),
        _ => throw new JsonException(),
    };

    public override void Write(Utf8JsonWriter writer, string value, JsonSerializerOptions options) => writer.WriteStringValue(value);
}
