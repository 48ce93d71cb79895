namespace ClientOnly.UI;

/// <summary>How much larger a picture must be to cover the whole window.</summary>
internal static class ScreenCover
{
    public static float Factor(float width, float height)
    {
        float content = height / width, screen = (float)Platform.Window.Height / Platform.Window.Width;
        float factor = content < screen ? screen / content : content / screen;
        return MathF.Round(factor + 0.01f, 2);
    }
}
