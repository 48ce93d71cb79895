using System.Buffers;
using System.Numerics;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text;
using static ClientOnly.Scripting.LuaApi;

namespace ClientOnly.Scripting;

// Values that cross the border. Vectors are tables with x, y and z on the scripts' side, colours with r, g, b and a.
public sealed unsafe partial class LuaRuntime
{
    private const int ShortText = 256;

    private static readonly Dictionary<Type, (ConstructorInfo? Make, string[] Names)> Parts = [];

    /// <summary>By the address that a value has as long as somebody holds it.</summary>
    private readonly Dictionary<nint, WeakReference<ScriptReference>> _held = [];

    /// <summary>
    /// How far a value is from what the host wants, from the same down to what can't be taken for it. Of several functions the
    /// one whose arguments are nearest together is called.
    /// </summary>
    internal const int Same = 0, Near = 1, Converted = 100, Truth = 10_000, Refused = 100_000_000;

    public int Integer(int index) => unchecked((int)Long(index));

    public uint Unsigned(int index) => unchecked((uint)Long(index));

    /// <summary>Fractions are cut off, and nil counts as 0.</summary>
    public long Long(int index)
    {
        int isWhole;
        long value = ToInteger(_state, index, &isWhole);
        return isWhole != 0 ? value : (long)Number(index);
    }

    public double Number(int index)
    {
        int isNumber;
        double value = ToNumber(_state, index, &isNumber);
        return isNumber != 0 || IsNil(index) ? value : throw Mismatch(index, "number");
    }

    /// <summary>It is nil or wasn't given.</summary>
    public bool IsNil(int index) => TypeAt(index) is None or Nil;

    /// <summary>Every value but nil and false is true.</summary>
    public bool Boolean(int index) => ToBoolean(_state, index) != 0;

    /// <summary>Empty for nil.</summary>
    public string Text(int index)
    {
        if (IsNil(index))
            return "";
        if (TypeAt(index) is not (LuaApi.String or LuaApi.Number))
            throw Mismatch(index, "text");
        // A copy, because reading a number as a text makes it one.
        PushCopy(_state, index);
        string text = Encoding.UTF8.GetString(BytesAt(-1));
        Pop(_state);
        return text;
    }

    public byte[]? Bytes(int index) => TypeAt(index) == LuaApi.String ? BytesAt(index).ToArray() : null;

    public Vector3 Vector(int index) => (Vector3)ReadAs(index, typeof(Vector3))!;

    /// <summary>An object of the host, or a script function as its callback; none for nil.</summary>
    public T? Read<T>(int index) where T : class => (T?)ReadAs(index, typeof(T));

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
                PushParts(("x", value.Vector.X), ("y", value.Vector.Y), ("z", value.Vector.Z));
                break;
            case ScriptValue.Kinds.Host:
                PushHost(value.Reference!);
                break;
            default:
                PushNil(_state);
                break;
        }
    }

    /// <summary>
    /// Reads a value as the given type and says how far from it it is. These rules hold for everything that scripts give to
    /// the host: nil is none, false or 0, numbers and texts stand for each other, whole numbers lose their fraction.
    /// </summary>
    internal int Read(int index, Type type, out object? value)
    {
        value = null;
        int kind = TypeAt(index);
        bool isCallback = type.IsSubclassOf(typeof(Delegate));
        if (Nullable.GetUnderlyingType(type) is { } plain)
            return kind is None or Nil ? Same : Read(index, plain, out value);
        if (kind is None or Nil && !type.IsValueType)
            return isCallback ? Near : Same;
        if (type == typeof(bool))
        {
            value = Boolean(index);
            return kind == LuaApi.Boolean ? Same : kind is None or Nil ? Converted : Truth;
        }
        if (type.IsPrimitive || type.IsEnum || type == typeof(fix))
            return ReadNumber(index, type, out value);
        if (type == typeof(ScriptValue))
        {
            value = ScriptValue.From(ReadAny(index));
            return Near;
        }
        switch (kind)
        {
            case LuaApi.String or LuaApi.Number when type == typeof(string):
                value = Text(index);
                return kind == LuaApi.String ? Same : Converted;
            case LuaApi.String when type == typeof(byte[]):
                value = Bytes(index);
                return Near;
            case Function when isCallback:
                value = ((ScriptFunction)Hold(index)).As(type);
                return Near;
            case Table when type.IsArray:
                return ReadArray(index, type.GetElementType()!, out value);
            case Table when type.IsValueType:
                return ReadParts(index, type, out value);
        }
        value = ReadAny(index);
        if (value == null ? type.IsValueType : !type.IsInstanceOfType(value))
            return Refused;
        return type == typeof(object) ? Near : Same;
    }

    /// <summary>The function, table or other value of the scripts as an object, the same one as long as the host holds it.</summary>
    internal ScriptReference Hold(int index)
    {
        ReleaseDropped();
        nint address = ToPointer(_state, index);
        if (_held.TryGetValue(address, out WeakReference<ScriptReference>? known) && known.TryGetTarget(out ScriptReference? held))
            return held;
        PushCopy(_state, index);
        int reference = Reference(_state, Registry);
        held = TypeAt(index) == Function ? new ScriptFunction(this, reference, address) : new ScriptReference(this, reference, address);
        _held[address] = new(held);
        return held;
    }

    /// <summary>Its kind in the words of the scripts.</summary>
    internal string KindAt(int index) => TypeAt(index) switch
    {
        None or Nil => "nil",
        LuaApi.Boolean => "boolean",
        LuaApi.Number => "number",
        LuaApi.String => "text",
        Table => "table",
        Function => "function",
        Userdata => HostAt(index)?.GetType().Name ?? "userdata",
        _ => "value",
    };

    /// <summary>What scripts give where the host wants that type.</summary>
    internal static string KindOf(Type type) =>
        Nullable.GetUnderlyingType(type) is { } plain ? KindOf(plain)
        : type == typeof(bool) ? "boolean"
        : type == typeof(string) || type == typeof(byte[]) ? "text"
        : type == typeof(object) || type == typeof(ScriptValue) ? "any"
        : type == typeof(ScriptFunction) || type.IsSubclassOf(typeof(Delegate)) ? "function"
        : type.IsPrimitive || type.IsEnum || type == typeof(fix) ? "number"
        : type.IsArray ? "table"
        : type.IsValueType ? $"{{{string.Join(", ", PartsOf(type).Names)}}}"
        : type.Name;

    private int TypeAt(int index) => LuaApi.Type(_state, index);

    private ArgumentException Mismatch(int index, string wanted) =>
        new(index > 0 ? $"argument {index} is a {KindAt(index)}, not a {wanted}" : $"a {KindAt(index)} is no {wanted}");

    private object? ReadAs(int index, Type type) =>
        Read(index, type, out object? value) < Refused ? value : throw Mismatch(index, KindOf(type));

    /// <summary>As what it is by itself.</summary>
    private object? ReadAny(int index) => TypeAt(index) switch
    {
        None or Nil => null,
        LuaApi.Boolean => Boolean(index),
        LuaApi.Number => IsInteger(_state, index) != 0 ? Long(index) : (object)Number(index),
        LuaApi.String => Text(index),
        Userdata when IsHost(index) => HostAt(index),
        _ => Hold(index),
    };

    private int ReadNumber(int index, Type type, out object? value)
    {
        value = null;
        int isNumber;
        double number = ToNumber(_state, index, &isNumber);
        int kind = TypeAt(index);
        if (isNumber == 0 && kind is not (None or Nil))
            return Refused;
        int distance = kind == LuaApi.Number ? Same : Converted;
        bool isWhole = IsInteger(_state, index) != 0;
        if (type == typeof(fix) || type == typeof(float) || type == typeof(double))
        {
            value = type == typeof(float) ? (float)number : type == typeof(double) ? number : isWhole ? (fix)Long(index) : (object)(fix)number;
            return distance + (isWhole ? Near : Same);
        }
        long whole = Long(index);
        value = type.IsEnum ? Enum.ToObject(type, whole) : unchecked(System.Type.GetTypeCode(type) switch
        {
            TypeCode.Int32 => (int)whole,
            TypeCode.UInt32 => (uint)whole,
            TypeCode.UInt64 => (ulong)whole,
            TypeCode.Int16 => (short)whole,
            TypeCode.UInt16 => (ushort)whole,
            TypeCode.Byte => (byte)whole,
            TypeCode.SByte => (sbyte)whole,
            TypeCode.Char => (object)(char)whole,
            _ => whole,
        });
        return number != Math.Floor(number) ? distance + Converted : type.IsEnum ? distance + Near : distance;
    }

    private int ReadArray(int index, Type type, out object? value)
    {
        var items = Array.CreateInstance(type, (int)Length(_state, index));
        value = items;
        int distance = Same;
        for (int i = 0; i < items.Length && distance < Refused; i++)
        {
            GetAt(_state, index, i + 1);
            distance = Math.Max(distance, Read(-1, type, out object? item));
            Pop(_state);
            if (distance < Refused)
                items.SetValue(item, i);
        }
        return distance;
    }

    /// <summary>Vectors, colours and the like are tables of their parts. The first must be there.</summary>
    private int ReadParts(int index, Type type, out object? value)
    {
        value = null;
        (ConstructorInfo? make, string[]? names) = PartsOf(type);
        ParameterInfo[] parts = make?.GetParameters() ?? [];
        object?[] values = new object?[parts.Length];
        bool fits = parts.Length > 0;
        for (int i = 0; i < parts.Length && fits; i++)
        {
            bool isGiven = PushFieldOf(index, names[i]) != Nil;
            if (!isGiven && parts[i].HasDefaultValue)
                values[i] = parts[i].DefaultValue;
            else
                fits = (isGiven || i > 0) && Read(-1, parts[i].ParameterType, out values[i]) < Refused;
            Pop(_state);
        }
        if (!fits)
            return Refused;
        value = make!.Invoke(values);
        return Same;
    }

    /// <summary>The constructor with the most parts, and their names in the scripts.</summary>
    private static (ConstructorInfo? Make, string[] Names) PartsOf(Type type)
    {
        if (!Parts.TryGetValue(type, out (ConstructorInfo? Make, string[] Names) parts))
        {
            ConstructorInfo? make = type.GetConstructors().MaxBy(static made => made.GetParameters().Length);
            Parts[type] = parts = (make, Array.ConvertAll(make?.GetParameters() ?? [], static part => part.Name!.ToLowerInvariant()));
        }
        return parts;
    }

    private void PushParts(params ReadOnlySpan<(string Name, float Value)> parts)
    {
        NewTable(_state, 0, parts.Length);
        foreach ((string name, float value) in parts)
        {
            PushText(name);
            PushNumber(_state, value);
            Set(_state, -3);
        }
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

    /// <summary>Valid while the value stands on the stack.</summary>
    private ReadOnlySpan<byte> BytesAt(int index)
    {
        nuint length;
        byte* start = ToText(_state, index, &length);
        return new(start, (int)length);
    }
}
