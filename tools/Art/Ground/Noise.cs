namespace Ombrel.Art.Ground;

/// <summary>Soft random hills that fit together at their borders.</summary>
static class Noise
{
    public static uint Hash(int x, int y, int seed)
    {
        uint h = (uint)(x * 374761393 + y * 668265263) ^ (uint)seed * 2246822519;
        h = (h ^ h >> 13) * 1274126177;
        h = (h ^ h >> 15) * 2654435761;
        return h ^ h >> 16;
    }

    /// <summary>0 to 1.</summary>
    public static float Random(int x, int y, int seed) => (Hash(x, y, seed) & 0xffffff) / (float)0x1000000;

    /// <summary>-1 to 1, repeating after <paramref name="period"/>.</summary>
    public static float At(float x, float y, int period, int seed)
    {
        int x0 = (int)MathF.Floor(x), y0 = (int)MathF.Floor(y);
        float u = x - x0, v = y - y0;
        u = u * u * u * (u * (u * 6 - 15) + 10);
        v = v * v * v * (v * (v * 6 - 15) + 10);
        return float.Lerp(float.Lerp(Slope(x0, y0), Slope(x0 + 1, y0), u), float.Lerp(Slope(x0, y0 + 1), Slope(x0 + 1, y0 + 1), u), v) * 1.5f;

        float Slope(int cx, int cy)
        {
            float angle = Random((cx % period + period) % period, (cy % period + period) % period, seed) * MathF.Tau;
            return MathF.Cos(angle) * (x - cx) + MathF.Sin(angle) * (y - cy);
        }
    }

    /// <summary>The same with finer hills on it; x and y run from 0 to 1 over the period.</summary>
    public static float Rough(float x, float y, int hills, int seed, int times = 3)
    {
        float sum = 0, part = 1;
        for (int i = 0; i < times; i++, hills *= 2, part *= 0.5f)
            sum += At(x * hills, y * hills, hills, seed + i) * part;
        return sum;
    }

    public static float Smooth(float from, float to, float value)
    {
        float t = Math.Clamp((value - from) / (to - from), 0, 1);
        return t * t * (3 - 2 * t);
    }
}
