using System.Numerics;

namespace CSCommon.Scripting;

/// <summary>One value on its way to the scripts. A plain value, so that a call allocates nothing.</summary>
public readonly struct ScriptValue
{
    public enum Kinds : byte
    {
        Nil,
        Integer,
        Number,
        Boolean,
        Text,
        Bytes,
        Vector,
        Host,
    }

    private readonly long _bits;
    private readonly Vector3 _vector;
    private readonly object? _reference;

    private ScriptValue(Kinds kind, long bits = 0, Vector3 vector = default, object? reference = null)
    {
        Kind = kind;
        _bits = bits;
        _vector = vector;
        _reference = reference;
    }

    public Kinds Kind { get; }

    public long Integer => _bits;
    public double Number => BitConverter.Int64BitsToDouble(_bits);
    public bool Boolean => _bits != 0;
    public string Text => (string)_reference!;
    public byte[] Bytes => (byte[])_reference!;
    public Vector3 Vector => _vector;
    public object? Reference => _reference;

    public static implicit operator ScriptValue(int value) => new(Kinds.Integer, value);
    public static implicit operator ScriptValue(uint value) => new(Kinds.Integer, value);
    public static implicit operator ScriptValue(long value) => new(Kinds.Integer, value);
    public static implicit operator ScriptValue(float value) => (double)value;
    public static implicit operator ScriptValue(double value) => new(Kinds.Number, BitConverter.DoubleToInt64Bits(value));
    /// <summary>Rounded, so that 5500 health are a whole number there too, whatever was computed with them.</summary>
    public static implicit operator ScriptValue(fix value) => double.Round((double)value, 6);
    public static implicit operator ScriptValue(bool value) => new(Kinds.Boolean, value ? 1 : 0);
    public static implicit operator ScriptValue(Vector3 value) => new(Kinds.Vector, vector: value);
    public static implicit operator ScriptValue(fix3 value) => (Vector3)value;

    public static implicit operator ScriptValue(string? value) =>
        value == null ? default : new(Kinds.Text, reference: value);

    public static implicit operator ScriptValue(byte[]? value) =>
        value == null ? default : new(Kinds.Bytes, reference: value);

    /// <summary>An object whose public members the script reads; one that is absent arrives as nil.</summary>
    public static ScriptValue Host(object? value) => value == null ? default : new(Kinds.Host, reference: value);

    /// <summary>Any value in the form in which scripts know its kind.</summary>
    public static ScriptValue From(object? value) => value switch
    {
        string text => text,
        byte[] bytes => bytes,
        bool flag => flag,
        int number => number,
        uint number => number,
        long number => number,
        ulong number => unchecked((long)number),
        float number => number,
        double number => number,
        fix number => number,
        Enum or short or ushort or byte or sbyte => Convert.ToInt64(value, System.Globalization.CultureInfo.InvariantCulture),
        Vector3 vector => vector,
        Vector2 vector => new Vector3(vector, 0f),
        fix3 vector => vector,
        fix2 vector => new Vector3((Vector2)vector, 0f),
        _ => Host(value),
    };
}
