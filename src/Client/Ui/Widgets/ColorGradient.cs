namespace ClientOnly.UI;

/// <summary>Colours along a way from 0 to 1; colour and alpha have keys of their own. Beyond the ends it stays as it is there.</summary>
public sealed class ColorGradient
{
    public readonly record struct Key(float Time, Color Color);

    /// <summary>In the order of their times.</summary>
    public Key[] Colors { get; set; } = [new(0f, Color.Black), new(1f, Color.White)];

    /// <summary>Only the alpha of these counts.</summary>
    public Key[] Alphas { get; set; } = [new(0f, Color.White)];

    public Color Evaluate(float time) => At(Colors, time).WithAlpha(At(Alphas, time).A);

    private static Color At(Key[] keys, float time)
    {
        if (keys.Length == 0)
            return Color.White;
        int next = Array.FindIndex(keys, key => key.Time > time);
        if (next == 0)
            return keys[0].Color;
        if (next < 0)
            return keys[^1].Color;
        (Key from, Key to) = (keys[next - 1], keys[next]);
        return Color.Lerp(from.Color, to.Color, (time - from.Time) / (to.Time - from.Time));
    }
}
