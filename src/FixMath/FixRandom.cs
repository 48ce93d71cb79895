/// <summary>
/// The only source of chance in a battle: xorshift with 128 bits of state. Every client makes the same draws
/// in the same order, so a draw more or less is a different battle.
/// </summary>
public class FixRandom
{
    private const uint Y = 842502087;
    private const uint Z = 3579807591;
    private const uint W = 273326509;

    private static readonly fix LargestDraw = int.MaxValue;

    private uint _x, _y, _z, _w;
    private uint _bitBuffer;
    private uint _bitMask;

    public FixRandom(int seed) => Reinitialise(seed);

    public void Reinitialise(int seed)
    {
        _x = (uint)seed;
        _y = Y;
        _z = Z;
        _w = W;
        _bitBuffer = 0;
        _bitMask = 1;

        int warmUp = seed % 7;
        for (int i = 0; i < warmUp; i++)
            Next();
    }

    private uint Step()
    {
        uint t = _x ^ (_x << 11);
        _x = _y;
        _y = _z;
        _z = _w;
        return _w = _w ^ (_w >> 19) ^ t ^ (t >> 8);
    }

    public int Next()
    {
        uint draw;
        do
        {
            draw = Step() & int.MaxValue;
        }
        while (draw == int.MaxValue);
        return (int)draw;
    }

    public uint NextUInt()
    {
        uint draw = Step();
        return draw == uint.MaxValue ? 0 : draw;
    }

    public int NextInt()
    {
        uint draw = Step() & int.MaxValue;
        return draw == int.MaxValue ? 0 : (int)draw;
    }

    /// <summary>One step of the generator serves 32 calls; a zero bit is true.</summary>
    public bool NextBool()
    {
        if (_bitMask == 1)
        {
            _bitBuffer = Step();
            _bitMask = 0x80000000;
        }
        else
        {
            _bitMask >>= 1;
        }
        return (_bitBuffer & _bitMask) == 0;
    }

    public void NextBytes(byte[] buffer)
    {
        for (int i = 0; i < buffer.Length;)
        {
            uint draw = Step();
            for (int end = int.Min(i + 4, buffer.Length); i < end; i++)
            {
                buffer[i] = (byte)draw;
                draw >>= 8;
            }
        }
    }

    /// <summary>From 0 to just below 1.</summary>
    public fix NextFixRatio()
    {
        int draw = NextInt();
        return draw == 0 ? fix.Zero : (fix)draw / LargestDraw;
    }

    public fix Random01() => NextFixRatio();

    public fix NextFix() => NextFixRatio() * fix.MaxValue;

    public fix NextFix(fix max) => NextFixRatio() * max;

    public fix NextFix(fix min, fix max) => NextFixRatio() * (max - min) + min;

    /// <summary>From 0 to <paramref name="max"/> - 1.</summary>
    public int NextInt(int max) => fix.FloorToInt(NextFix((fix)max));

    /// <summary>From <paramref name="min"/> to <paramref name="max"/> - 1; draws also when both are equal.</summary>
    public int NextInt(int min, int max) => fix.FloorToInt(NextFix((fix)min, (fix)max));

    /// <summary>True in <paramref name="probability"/> of a hundred cases; certain answers need no draw.</summary>
    public bool TestProbability(int probability)
    {
        if (probability < 1)
            return false;
        return probability >= 100 || fix.FloorToInt(NextFix((fix)100)) < probability;
    }
}
