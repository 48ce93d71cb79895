namespace Ombrel.Engine;

public static class Easing
{
    private const Ease ProgramDefault = Ease.OutQuad;
    private const float Overshoot = 1.70158f;

    /// <summary>The share of the way after a share of the time; both 0 to 1, some eases pass beyond in between.</summary>
    public static float Apply(Ease ease, float t)
    {
        if (t <= 0f)
            return 0f;
        if (t >= 1f)
            return 1f;
        if (ease == Ease.Default)
            ease = ProgramDefault;
        if (ease == Ease.Linear)
            return t;
        int family = (ease - Ease.InSine) / 3;
        return ((ease - Ease.InSine) % 3) switch
        {
            0 => In(family, t),
            1 => 1f - In(family, 1f - t),
            _ => t < 0.5f ? In(family, 2f * t) / 2f : 1f - In(family, 2f - 2f * t) / 2f,
        };
    }

    private static float In(int family, float t) => family switch
    {
        0 => 1f - MathF.Cos(t * MathF.PI / 2f),
        1 => t * t,
        2 => t * t * t,
        3 => t * t * t * t,
        4 => t * t * t * t * t,
        5 => t <= 0f ? 0f : MathF.Pow(2f, 10f * (t - 1f)),
        6 => 1f - MathF.Sqrt(1f - t * t),
        7 => t is <= 0f or >= 1f ? t : -MathF.Pow(2f, 10f * (t - 1f)) * MathF.Sin((t - 1.075f) * MathF.Tau / 0.3f),
        8 => t * t * ((Overshoot + 1f) * t - Overshoot),
        _ => 1f - Bounce(1f - t),
    };

    /// <summary>Falls onto the end and bounces three times.</summary>
    private static float Bounce(float t)
    {
        const float Steepness = 7.5625f, Part = 2.75f;
        if (t < 1f / Part)
            return Steepness * t * t;
        float center = t < 2f / Part ? 1.5f / Part : t < 2.5f / Part ? 2.25f / Part : 2.625f / Part;
        float height = t < 2f / Part ? 0.75f : t < 2.5f / Part ? 0.9375f : 0.984375f;
        return Steepness * (t - center) * (t - center) + height;
    }
}
