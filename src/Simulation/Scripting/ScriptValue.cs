using System.Numerics;

namespace CSCommon.Scripting;

/// <summary>One argument on its way to the scripts. A plain value, so that a call allocates nothing.</summary>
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

    private readonly long _integer;
    private readonly Vector3 _vector;
    private readonly object? _reference;

    private ScriptValue(Kinds kind, long integer = 0, Vector3 vector = default, object? reference = null)
    {
        Kind = kind;
        _integer = integer;
        _vector = vector;
        _reference = reference;
    }

    public Kinds Kind { get; }

    public long Integer => _integer;
    public double Number => _vector.X;
    public bool Boolean => _integer != 0;
    public string Text => (string)_reference!;
    public byte[] Bytes => (byte[])_reference!;
    public Vector3 Vector => _vector;
    public object? Reference => _reference;

    public static implicit operator ScriptValue(int value) => new(Kinds.Integer, value);
    public static implicit operator ScriptValue(uint value) => new(Kinds.Integer, value);
    public static implicit operator ScriptValue(long value) => new(Kinds.Integer, value);
    public static implicit operator ScriptValue(float value) => new(Kinds.Number, vector: new(value, 0f, 0f));
    public static implicit operator ScriptValue(bool value) => new(Kinds.Boolean, value ? 1 : 0);
    public static implicit operator ScriptValue(Vector3 value) => new(Kinds.Vector, vector: value);

    public static implicit operator ScriptValue(string? value) =>
        value == null ? default : new(Kinds.Text, reference: value);

    public static implicit operator ScriptValue(byte[]? value) =>
        value == null ? default : new(Kinds.Bytes, reference: value);

    /// <summary>An object whose public members the script reads; one that is absent arrives as nil.</summary>
    public static ScriptValue Host(object? value) => value == null ? default : new(Kinds.Host, reference: value);
}
