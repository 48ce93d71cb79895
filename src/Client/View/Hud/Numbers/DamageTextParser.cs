using DamageType = MEventType.DamageType;

namespace ClientOnly.HUD;

/// <summary>Writes numbers for the fonts of the battlefield. Each text holds until the next one is asked for.</summary>
public sealed class DamageTextParser
{
    private const int Thousand = 1000;
    private const int Million = 1_000_000;
    private const int FullDigits = 100;
    private const int LongestNumber = 20;

    // Characters under which the fonts keep their signs.
    private const byte Point = (byte)'`';
    private const byte ThousandSign = (byte)'k';
    private const byte MillionSign = (byte)'m';
    private const byte Burst = (byte)']';

    private BytesArray _result = new(32);

    public BytesArray GetDamageText(MEventType.DamageParamClass param)
    {
        _result.Clear();
        byte sign = SignOf(param);
        if (sign != 0)
            _result.Add(sign);
        long number = long.Abs(param.Hp);
        // Who was missed lost nothing: the word says it all.
        if (number == 0 && sign != 0)
            return _result;
        if (number < Thousand)
            AddAllDigits(number);
        else if (number < Million)
            Parse(number, Thousand, ThousandSign);
        else
            Parse(number, Million, MillionSign);
        return _result;
    }

    public BytesArray GetDamageText(MEventType.ExpParamClass param)
    {
        _result.Clear();
        _result.Add(Burst);
        AddAllDigits(param.Exp);
        return _result;
    }

    public BytesArray GetDamageText(int value)
    {
        _result.Clear();
        AddAllDigits(value);
        return _result;
    }

    private static byte SignOf(MEventType.DamageParamClass param) => param.DamageType switch
    {
        DamageType.Miss => (byte)'y',
        DamageType.Critical => Burst,
        DamageType.Shield => param.Target is { IsHero: true } || param.Attacker is { IsHero: true } ? (byte)'b' : (byte)'a',
        DamageType.CountShield => (byte)'c',
        DamageType.Immunity => (byte)'d',
        DamageType.ImmunitySpeed => (byte)'e',
        _ => 0,
    };

    // 12345 becomes 12.3k; from a hundred on, the fraction isn't worth its place.
    private void Parse(long value, int unit, byte suffix)
    {
        long whole = value / unit, rest = value - whole * unit;
        AddAllDigits(whole);
        if (whole < FullDigits && rest > 0)
        {
            _result.Add(Point);
            _result.Add((byte)('0' + rest / (unit / 10)));
        }
        _result.Add(suffix);
    }

    private void AddAllDigits(long number)
    {
        Span<byte> digits = stackalloc byte[LongestNumber];
        number.TryFormat(digits, out int count, default, System.Globalization.CultureInfo.InvariantCulture);
        for (int i = 0; i < count; i++)
            _result.Add(digits[i]);
    }
}
