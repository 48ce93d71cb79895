namespace CSCommon.Rogue.Effects;

/// <summary>
/// The argument text of an effect: fields at ';', values in a field at ','. A field that must be there and isn't, fails;
/// a value that doesn't read is 0.
/// </summary>
internal readonly struct EffectArgs
{
    private readonly string[] _fields;

    public EffectArgs(string text)
    {
        if (text.Length == 0)
            throw new FormatException("it is empty");
        _fields = text.Split(';');
    }

    public int Count => _fields.Length;

    public string Text(int field) => _fields[field];

    public int Int(int field)
    {
        StringUtils.Parse(_fields[field], out int value);
        return value;
    }

    /// <summary>None for a field that isn't there.</summary>
    public int[] Ints(int field) => field < Count ? ListOfInts(_fields[field]) : [];

    public fix Thousandths(int field)
    {
        StringUtils.Parse(_fields[field], out fix value);
        return value;
    }

    /// <summary>A decimal number of which three places count.</summary>
    public fix Decimal(int field) => ThreeDecimals(_fields[field]);

    // ---- the same for fields at the end that may be missing

    public int IntOrZero(int field) => field < Count ? Int(field) : 0;

    public fix DecimalOrZero(int field) => field < Count && _fields[field].Length > 0 ? Decimal(field) : fix.Zero;

    /// <summary>The exact value of the single-precision number.</summary>
    public fix ExactOrZero(int field)
    {
        float value = 0f;
        if (field < Count && _fields[field].Length > 0)
            StringUtils.Parse(_fields[field], out value);
        return value;
    }

    public static int[] ListOfInts(string text)
    {
        StringUtils.Parse(text, out int[]? values, ',');
        return values ?? [];
    }

    public static float[] ListOfFloats(string text)
    {
        StringUtils.Parse(text, out float[]? values, ',');
        return values ?? [];
    }

    public static fix ThreeDecimals(string text)
    {
        if (text.Length == 0)
            throw new FormatException("it is empty");
        StringUtils.ParseDecimal(text, out fix value);
        return value;
    }
}
