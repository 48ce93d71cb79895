/// <summary>Signed fixed-point number with 32 fraction bits: the only number that may decide something in a battle.</summary>
public struct fix
{
    public long RawValue;

    public static implicit operator fix(int value) => new() { RawValue = (long)value << 32 };

    public static implicit operator fix(double value) => new() { RawValue = (long)(value * 4294967296.0) };
}
