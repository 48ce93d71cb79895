using System.Buffers;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Text;
using static ClientOnly.Scripting.LuaApi;

namespace ClientOnly.Scripting;

// Values that cross the border. Vectors are tables with x, y and z on the scripts' side.
public sealed unsafe partial class LuaRuntime
{
    private const int ShortText = 256;

    public int Integer(int index) => unchecked((int)Long(index));

    public uint Unsigned(int index) => unchecked((uint)Long(index));

    public bool Boolean(int index) => ToBoolean(_state, index) != 0;

    public double Number(int index) => ToNumber(_state, index, null);

    public string? Text(int index) => TypeAt(index) is LuaApi.String or LuaApi.Number ? Encoding.UTF8.GetString(BytesAt(index)) : null;

    public byte[]? Bytes(int index) => TypeAt(index) == LuaApi.String ? BytesAt(index).ToArray() : null;

    public Vector3 Vector(int index) =>
        TryReadVector(index, out Vector3 vector) ? vector : throw new ArgumentException($"argument {index} is no vector");

    /// <summary>An object of the host, or a script function as its callback; none for nil.</summary>
    public T? Read<T>(int index) where T : class =>
        TryRead(index, typeof(T), out object? value)
            ? (T?)value
            : throw new ArgumentException($"argument {index} is a {KindAt(index)}, not a {typeof(T).Name}");

    /// <summary>One value as the result of a host function.</summary>
    public int Return(ScriptValue value)
    {
        Push(value);
        return 1;
    }

    public void Push(in ScriptValue value)
    {
        switch (value.Kind)
        {
            case ScriptValue.Kinds.Integer:
                PushInteger(_state, value.Integer);
                break;
            case ScriptValue.Kinds.Number:
                PushNumber(_state, value.Number);
                break;
            case ScriptValue.Kinds.Boolean:
                PushBoolean(_state, value.Boolean ? 1 : 0);
                break;
            case ScriptValue.Kinds.Text:
                PushText(value.Text);
                break;
            case ScriptValue.Kinds.Bytes:
                PushBytes(value.Bytes);
                break;
            case ScriptValue.Kinds.Vector:
                PushVector(value.Vector);
                break;
            case ScriptValue.Kinds.Host:
                PushHost(value.Reference!);
                break;
            default:
                PushNil(_state);
                break;
        }
    }

    /// <summary>Reads a value as the given type; false when it is of another kind.</summary>
    internal bool TryRead(int index, Type type, out object? value)
    {
        value = null;
        switch (TypeAt(index))
        {
            case None or Nil:
                return !type.IsValueType || Nullable.GetUnderlyingType(type) != null;
            case LuaApi.Boolean:
                value = Boolean(index);
                break;
            case LuaApi.Number:
                value = ReadNumber(index, Nullable.GetUnderlyingType(type) ?? type);
                break;
            case LuaApi.String:
                value = type == typeof(byte[]) ? Bytes(index) : Text(index);
                break;
            case Table when TryReadVector(index, out Vector3 vector):
                value = type == typeof(fix3) ? (fix3)vector
                    : type == typeof(Vector2) ? new Vector2(vector.X, vector.Y)
                    : type == typeof(fix2) ? (fix2)new Vector2(vector.X, vector.Y)
                    : vector;
                break;
            case Table when type.IsArray:
                return TryReadArray(index, type.GetElementType()!, out value);
            case Function:
                value = type.IsSubclassOf(typeof(Delegate)) ? ReadFunction(index).As(type) : ReadFunction(index);
                break;
            case Userdata:
                value = HostAt(index);
                break;
        }
        return type.IsInstanceOfType(value);
    }

    /// <summary>Holds the script function until it is let go.</summary>
    internal ScriptFunction ReadFunction(int index)
    {
        ReleaseDropped();
        PushCopy(_state, index);
        return new(this, Reference(_state, Registry));
    }

    private int TypeAt(int index) => LuaApi.Type(_state, index);

    private string KindAt(int index) => TypeAt(index) switch
    {
        None or Nil => "nil",
        LuaApi.Boolean => "boolean",
        LuaApi.Number => "number",
        LuaApi.String => "string",
        Table => "table",
        Function => "function",
        Userdata => HostAt(index)?.GetType().Name ?? "userdata",
        _ => "value",
    };

    /// <summary>Fractions are cut off, and what is no number counts as 0.</summary>
    public long Long(int index)
    {
        int isWhole;
        long value = ToInteger(_state, index, &isWhole);
        return isWhole != 0 ? value : (long)Number(index);
    }

    private object? ReadNumber(int index, Type type)
    {
        bool isWhole = IsInteger(_state, index) != 0;
        double number = Number(index);
        if (type == typeof(object))
            return isWhole ? Long(index) : (object)number;
        if (type == typeof(fix))
            return isWhole ? (fix)Long(index) : (fix)number;
        if (type == typeof(float))
            return (float)number;
        if (type == typeof(double))
            return number;
        if (number != Math.Floor(number))
            return null;
        long whole = Long(index);
        if (type.IsEnum)
            return Enum.ToObject(type, whole);
        return System.Type.GetTypeCode(type) switch
        {
            TypeCode.Int32 when whole is >= int.MinValue and <= int.MaxValue => (int)whole,
            TypeCode.UInt32 when whole is >= 0 and <= uint.MaxValue => (uint)whole,
            TypeCode.Int64 => whole,
            TypeCode.UInt64 => unchecked((ulong)whole),
            TypeCode.Int16 when whole is >= short.MinValue and <= short.MaxValue => (short)whole,
            TypeCode.UInt16 when whole is >= 0 and <= ushort.MaxValue => (ushort)whole,
            TypeCode.Byte when whole is >= 0 and <= byte.MaxValue => (byte)whole,
            _ => null,
        };
    }

    private bool TryReadVector(int index, out Vector3 vector)
    {
        vector = default;
        if (TypeAt(index) != Table)
            return false;
        PushCopy(_state, index);
        bool isVector = TryReadPart("x", out vector.X) & TryReadPart("y", out vector.Y);
        TryReadPart("z", out vector.Z);
        Pop(_state);
        return isVector;
    }

    private bool TryReadArray(int index, Type type, out object? value)
    {
        var items = Array.CreateInstance(type, (int)Length(_state, index));
        value = items;
        for (int i = 0; i < items.Length; i++)
        {
            GetAt(_state, index, i + 1);
            bool fits = TryRead(-1, type, out object? item);
            Pop(_state);
            if (!fits)
                return false;
            items.SetValue(item, i);
        }
        return true;
    }

    private bool TryReadPart(string name, out float part)
    {
        PushText(name);
        bool isNumber = Get(_state, -2) == LuaApi.Number;
        part = (float)Number(-1);
        Pop(_state);
        return isNumber;
    }

    private void PushVector(Vector3 vector)
    {
        NewTable(_state, 0, 3);
        PushPart("x", vector.X);
        PushPart("y", vector.Y);
        PushPart("z", vector.Z);
    }

    private void PushPart(string name, float part)
    {
        PushText(name);
        PushNumber(_state, part);
        Set(_state, -3);
    }

    [SkipLocalsInit]
    private void PushText(string text)
    {
        int longest = Encoding.UTF8.GetMaxByteCount(text.Length);
        if (longest <= ShortText)
        {
            byte* bytes = stackalloc byte[ShortText];
            LuaApi.PushText(_state, bytes, (nuint)Encoding.UTF8.GetBytes(text, new Span<byte>(bytes, ShortText)));
            return;
        }
        byte[] rented = ArrayPool<byte>.Shared.Rent(longest);
        PushBytes(rented.AsSpan(0, Encoding.UTF8.GetBytes(text, rented)));
        ArrayPool<byte>.Shared.Return(rented);
    }

    private void PushBytes(ReadOnlySpan<byte> bytes)
    {
        fixed (byte* start = bytes)
            LuaApi.PushText(_state, start, (nuint)bytes.Length);
    }

    /// <summary>Valid while the value stands on the stack. A number becomes a text there.</summary>
    private ReadOnlySpan<byte> BytesAt(int index)
    {
        nuint length;
        byte* start = ToText(_state, index, &length);
        return new(start, (int)length);
    }
}
