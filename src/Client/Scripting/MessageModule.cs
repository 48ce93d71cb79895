using System.Collections;
using Google.Protobuf;
using Google.Protobuf.Reflection;
using Protocol;
using static ClientOnly.Scripting.LuaApi;

namespace ClientOnly.Scripting;

/// <summary>
/// The scripts' module "pb", for the messages of the servers: encode(name, table) gives the bytes, decode(name, bytes) a
/// table. Enumerations are numbers.
/// </summary>
internal static class MessageModule
{
    public static readonly (string Name, HostFunction Function)[] Functions = [("encode", Encode), ("decode", Decode)];

    private static int Encode(LuaRuntime lua)
    {
        MessageDescriptor type = TypeOf(lua);
        SetTop(lua.State, 2);
        return lua.Return(Read(lua, type).ToByteArray());
    }

    private static int Decode(LuaRuntime lua)
    {
        Push(lua, TypeOf(lua).Parser.ParseFrom(lua.Bytes(2) ?? []));
        return 1;
    }

    private static MessageDescriptor TypeOf(LuaRuntime lua)
    {
        string name = lua.Text(1);
        return HostOnlyReflection.Descriptor.FindTypeByName<MessageDescriptor>(name) ?? throw new ArgumentException("no message is called " + name);
    }

    /// <summary>From the table on top.</summary>
    private static IMessage Read(LuaRuntime lua, MessageDescriptor type)
    {
        nint state = lua.State;
        EnsureTable(state, type.Name);
        IMessage message = type.Parser.ParseFrom(ByteString.Empty);
        foreach (FieldDescriptor field in type.Fields.InDeclarationOrder())
        {
            lua.Push(field.Name);
            if (Get(state, -2) != Nil)
                ReadField(lua, message, field);
            Pop(state);
        }
        return message;
    }

    private static void ReadField(LuaRuntime lua, IMessage message, FieldDescriptor field)
    {
        nint state = lua.State;
        if (field.IsMap)
        {
            EnsureTable(state, field.Name);
            var entries = (IDictionary)field.Accessor.GetValue(message);
            FieldDescriptor key = field.MessageType.FindFieldByNumber(1), value = field.MessageType.FindFieldByNumber(2);
            PushNil(state);
            while (Next(state, -2) != 0)
            {
                object item = ReadValue(lua, value);
                Pop(state);
                entries[ReadValue(lua, key)] = item;
            }
        }
        else if (field.IsRepeated)
        {
            EnsureTable(state, field.Name);
            var items = (IList)field.Accessor.GetValue(message);
            for (long i = 1; i <= (long)Length(state, -1); i++)
            {
                GetAt(state, -1, i);
                items.Add(ReadValue(lua, field));
                Pop(state);
            }
        }
        else
        {
            field.Accessor.SetValue(message, ReadValue(lua, field));
        }
    }

    private static object ReadValue(LuaRuntime lua, FieldDescriptor field) => field.FieldType switch
    {
        FieldType.Message => Read(lua, field.MessageType),
        FieldType.Enum => Enum.ToObject(field.EnumType.ClrType, lua.Integer(-1)),
        FieldType.String => lua.Text(-1),
        FieldType.Bytes => ByteString.CopyFrom(lua.Bytes(-1) ?? []),
        FieldType.Bool => lua.Boolean(-1),
        FieldType.Double => lua.Number(-1),
        FieldType.Float => (float)lua.Number(-1),
        FieldType.Int64 or FieldType.SInt64 or FieldType.SFixed64 => lua.Long(-1),
        FieldType.UInt64 or FieldType.Fixed64 => unchecked((ulong)lua.Long(-1)),
        FieldType.UInt32 or FieldType.Fixed32 => lua.Unsigned(-1),
        _ => lua.Integer(-1),
    };

    private static void Push(LuaRuntime lua, IMessage message)
    {
        nint state = lua.State;
        if (CheckStack(state, 8) == 0)
            throw new InsufficientExecutionStackException();
        NewTable(state, 0, message.Descriptor.Fields.InDeclarationOrder().Count);
        foreach (FieldDescriptor field in message.Descriptor.Fields.InDeclarationOrder())
        {
            lua.Push(field.Name);
            PushField(lua, field.Accessor.GetValue(message));
            Set(state, -3);
        }
    }

    private static void PushField(LuaRuntime lua, object? value)
    {
        switch (value)
        {
            case IMessage message:
                Push(lua, message);
                break;
            case ByteString bytes:
                lua.Push(bytes.ToByteArray());
                break;
            case IDictionary entries:
                NewTable(lua.State, 0, entries.Count);
                foreach (DictionaryEntry entry in entries)
                {
                    PushField(lua, entry.Key);
                    PushField(lua, entry.Value);
                    Set(lua.State, -3);
                }
                break;
            case IList items:
                NewTable(lua.State, items.Count, 0);
                for (int i = 0; i < items.Count; i++)
                {
                    PushField(lua, items[i]);
                    SetAt(lua.State, -2, i + 1);
                }
                break;
            default:
                lua.Push(CSCommon.Scripting.ScriptValue.From(value));
                break;
        }
    }

    private static void EnsureTable(nint state, string name)
    {
        if (LuaApi.Type(state, -1) != Table || CheckStack(state, 8) == 0)
            throw new ArgumentException(name + " must be a table");
    }
}
