using System.Text;
using System.Text.Json;
using static ClientOnly.Scripting.LuaApi;

namespace ClientOnly.Scripting;

/// <summary>The scripts' module "rapidjson": decode(text) gives a table, encode(table) a text. A null becomes nil.</summary>
internal static class JsonModule
{
    private const int LongestNesting = 64;

    public static readonly (string Name, HostFunction Function)[] Functions = [("decode", Decode), ("encode", Encode)];

    private static int Decode(LuaRuntime lua)
    {
        using var document = JsonDocument.Parse(lua.Text(1));
        Push(lua, document.RootElement);
        return 1;
    }

    private static void Push(LuaRuntime lua, JsonElement element)
    {
        nint state = lua.State;
        EnsureStack(state);
        switch (element.ValueKind)
        {
            case JsonValueKind.Object:
                NewTable(state, 0, 0);
                foreach (JsonProperty property in element.EnumerateObject())
                {
                    lua.Push(property.Name);
                    Push(lua, property.Value);
                    Set(state, -3);
                }
                break;
            case JsonValueKind.Array:
                NewTable(state, element.GetArrayLength(), 0);
                int index = 0;
                foreach (JsonElement item in element.EnumerateArray())
                {
                    Push(lua, item);
                    SetAt(state, -2, ++index);
                }
                break;
            case JsonValueKind.Number:
                lua.Push(element.TryGetInt64(out long whole) ? (ScriptValue)whole : element.GetDouble());
                break;
            case JsonValueKind.String:
                lua.Push(element.GetString());
                break;
            case JsonValueKind.True or JsonValueKind.False:
                lua.Push(element.GetBoolean());
                break;
            default:
                PushNil(state);
                break;
        }
    }

    private static int Encode(LuaRuntime lua)
    {
        using var bytes = new MemoryStream();
        using (var writer = new Utf8JsonWriter(bytes))
        {
            SetTop(lua.State, 1);
            Write(lua, writer, LongestNesting);
        }
        return lua.Return(Encoding.UTF8.GetString(bytes.ToArray()));
    }

    /// <summary>The value on top. A table with items is a list.</summary>
    private static void Write(LuaRuntime lua, Utf8JsonWriter writer, int nesting)
    {
        nint state = lua.State;
        EnsureStack(state);
        switch (LuaApi.Type(state, -1))
        {
            case Table when nesting == 0:
                throw new ArgumentException("the table is nested too deeply");
            case Table when Length(state, -1) is > 0 and ulong count:
                writer.WriteStartArray();
                for (long i = 1; i <= (long)count; i++)
                {
                    GetAt(state, -1, i);
                    Write(lua, writer, nesting - 1);
                    Pop(state);
                }
                writer.WriteEndArray();
                break;
            case Table:
                writer.WriteStartObject();
                PushNil(state);
                while (Next(state, -2) != 0)
                {
                    writer.WritePropertyName(lua.Text(-2));
                    Write(lua, writer, nesting - 1);
                    Pop(state);
                }
                writer.WriteEndObject();
                break;
            case Number when IsInteger(state, -1) != 0:
                writer.WriteNumberValue(lua.Long(-1));
                break;
            case Number:
                writer.WriteNumberValue(lua.Number(-1));
                break;
            case LuaApi.String:
                writer.WriteStringValue(lua.Text(-1));
                break;
            case LuaApi.Boolean:
                writer.WriteBooleanValue(lua.Boolean(-1));
                break;
            case Nil:
                writer.WriteNullValue();
                break;
            default:
                throw new ArgumentException("only tables and plain values can be written");
        }
    }

    private static void EnsureStack(nint state)
    {
        if (CheckStack(state, 8) == 0)
            throw new InsufficientExecutionStackException();
    }
}
