namespace Ombrel.Engine;

/// <summary>Red, green, blue and alpha from 0 to 1, alpha not multiplied in.</summary>
public record struct Color(float R, float G, float B, float A = 1f)
{
    public static Color White => new(1, 1, 1);
    public static Color Black => new(0, 0, 0);
    public static Color Clear => new(0, 0, 0, 0);
    public static Color Red => new(1, 0, 0);
    public static Color Green => new(0, 1, 0);
    public static Color Blue => new(0, 0, 1);
    public static Color Yellow => new(1, 1, 0);
    public static Color Gray => new(0.5f, 0.5f, 0.5f);

    /// <summary>Eight bits a channel, red in the lowest byte, as vertices carry it.</summary>
    public readonly uint Packed =>
        ToByte(R) | (uint)ToByte(G) << 8 | (uint)ToByte(B) << 16 | (uint)ToByte(A) << 24;

    public static Color FromPacked(uint rgba) =>
        FromBytes((byte)rgba, (byte)(rgba >> 8), (byte)(rgba >> 16), (byte)(rgba >> 24));

    public static Color FromBytes(byte r, byte g, byte b, byte a = 255) =>
        new(r / 255f, g / 255f, b / 255f, a / 255f);

    public readonly Color WithAlpha(float alpha) => new(R, G, B, alpha);

    public static Color Lerp(Color from, Color to, float t)
    {
        t = Math.Clamp(t, 0f, 1f);
        return new(from.R + (to.R - from.R) * t, from.G + (to.G - from.G) * t,
            from.B + (to.B - from.B) * t, from.A + (to.A - from.A) * t);
    }

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    public static Color operator *(Color a, float factor) => new(a.R * factor, a.G * factor, a.B * factor, a.A * factor);

    public static Color operator +(Color a, Color b) => new(a.R + b.R, a.G + b.G, a.B + b.B, a.A + b.A);

    /// <summary>"#RGB", "#RGBA", "#RRGGBB", "#RRGGBBAA" or a common colour name.</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        color = White;
        text = text.Trim();
        if (text.Length > 0 && text[0] == '#')
            return TryParseHex(text[1..], out color);
        foreach ((string name, int rgb) in Named)
        {
            if (!text.Equals(name, StringComparison.OrdinalIgnoreCase))
                continue;
            color = FromBytes((byte)(rgb >> 16), (byte)(rgb >> 8), (byte)rgb);
            return true;
        }
        return false;
    }

    private static bool TryParseHex(ReadOnlySpan<char> digits, out Color color)
    {
        color = White;
        if (digits.Length is not (3 or 4 or 6 or 8))
            return false;
        int perChannel = digits.Length < 6 ? 1 : 2;
        Span<byte> channels = [0, 0, 0, 255];
        for (int i = 0; i * perChannel < digits.Length; i++)
        {
            ReadOnlySpan<char> part = digits.Slice(i * perChannel, perChannel);
            if (!byte.TryParse(part, System.Globalization.NumberStyles.AllowHexSpecifier, null, out byte value))
                return false;
            channels[i] = perChannel == 1 ? (byte)(value * 17) : value;
        }
        color = FromBytes(channels[0], channels[1], channels[2], channels[3]);
        return true;
    }

    private static byte ToByte(float channel) => (byte)(Math.Clamp(channel, 0f, 1f) * 255f + 0.5f);

    private static readonly (string Name, int Rgb)[] Named =
    [
        ("white", 0xFFFFFF), ("black", 0x000000), ("red", 0xFF0000), ("green", 0x008000), ("blue", 0x0000FF),
        ("yellow", 0xFFFF00), ("orange", 0xFFA500), ("purple", 0x800080), ("cyan", 0x00FFFF), ("aqua", 0x00FFFF),
        ("magenta", 0xFF00FF), ("fuchsia", 0xFF00FF), ("lime", 0x00FF00), ("grey", 0x808080), ("gray", 0x808080),
        ("silver", 0xC0C0C0), ("maroon", 0x800000), ("olive", 0x808000), ("navy", 0x000080), ("teal", 0x008080),
        ("brown", 0xA52A2A), ("lightblue", 0xADD8E6), ("darkblue", 0x0000A0),
    ];
}
