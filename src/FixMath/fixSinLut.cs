/// <summary>The sine over the first quadrant, as raw values.</summary>
public static class fixSinLut
{
    public static readonly long[] SinLut = Build();

    private static long[] Build()
    {
        long[] table = new long[fix.LUT_SIZE];
        for (int i = 0; i < table.Length; i++)
            table[i] = Compute(i);
        // So close to a whole number that platforms may round them differently.
        table[187000] = 4250458645;
        table[205886] = 4294967296;
        return table;
    }

    internal static long Compute(int i) => (long)(Math.Sin(Angle(i)) * 4294967296.0);

    internal static double Angle(int i) => i * Math.PI * 0.5 / (fix.LUT_SIZE - 1);
}
