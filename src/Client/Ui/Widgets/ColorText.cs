namespace ClientOnly.UI;

/// <summary>Colours as the scripts write them: "#RRGGBB" or a name.</summary>
internal static class ColorText
{
    /// <summary>Transparent when it can't be read.</summary>
    public static Color Parse(string? text) => Color.TryParse(text, out var color) ? color : Color.Clear;

    /// <summary>RRGGBB, without the sign in front.</summary>
    public static string Of(Color color)
    {
        uint packed = color.Packed;
        return $"{packed & 255:X2}{packed >> 8 & 255:X2}{packed >> 16 & 255:X2}";
    }
}
