namespace ClientOnly.UI;

/// <summary>Colours as the scripts write them: "#RRGGBB", the same without its sign, or a name.</summary>
internal static class ColorText
{
    /// <summary>Transparent when it can't be read.</summary>
    public static Color Parse(string? text)
    {
        if (Color.TryParse(text, out Color color) || Color.TryParse("#" + text, out color))
            return color;
        Log.Warning($"'{text}' is no colour");
        return Color.Clear;
    }

    /// <summary>RRGGBB, without the sign in front.</summary>
    public static string Of(Color color)
    {
        uint packed = color.Packed;
        return $"{packed & 255:X2}{packed >> 8 & 255:X2}{packed >> 16 & 255:X2}";
    }
}
