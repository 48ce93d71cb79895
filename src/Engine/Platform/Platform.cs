namespace Ombrel.Engine;

/// <summary>Window, drawing, input, sound and text of this process. Headless until a window is opened.</summary>
public static class Platform
{
    static Platform() => UseHeadless();

    public static IWindow Window { get; internal set; } = null!;
    public static IGraphics Graphics { get; internal set; } = null!;
    public static IAudio Audio { get; internal set; } = null!;
    public static InputState Input { get; internal set; } = null!;
    public static TextRasterizer Text { get; internal set; } = null!;

    /// <summary>No window, no GPU, no sound card: what is drawn is counted, what is played is timed by the clock.</summary>
    public static void UseHeadless(int width = 540, int height = 960)
    {
        Window = new HeadlessWindow(width, height);
        Graphics = new HeadlessGraphics(Window);
        Audio = new HeadlessAudio();
        Input = new InputState();
        Text = new TextRasterizer();
    }
}
