/// <summary>The tangent over the first quadrant, as raw values.</summary>
public static class fixTanLut
{
    public static readonly long[] TanLut = Build();

    private static long[] Build()
    {
        long[] table = new long[fix.LUT_SIZE];
        for (int i = 0; i < table.Length; i++)
            table[i] = Compute(i);
        // So close to a whole number that platforms may round them differently.
        table[102943] = 4294967296;
        table[204972] = 615904766373;
        table[205389] = 1132682863765;
        table[205782] = 5412941953547;
        return table;
    }

    internal static long Compute(int i)
    {
        double tangent = Math.Tan(fixSinLut.Angle(i));
        if (tangent < 0 || tangent > 2147483648.0)
            tangent = 2147483648.0;
        return tangent > 2147483647.0 ? long.MaxValue : (long)(tangent * 4294967296.0);
    }
}
