namespace Ombrel.Engine;

/// <summary>Window, drawing, input, sound and text of this process. Headless until a window is opened.</summary>
public static class Platform
{
    private static Action? _close;
    private static TextRasterizer _systemText = null!;

    static Platform() => UseHeadless();

    public static IWindow Window { get; private set; } = null!;
    public static IGraphics Graphics { get; private set; } = null!;
    public static IAudio Audio { get; private set; } = null!;
    public static InputState Input { get; private set; } = null!;

    /// <summary>Writes all texts that have no font of their own.</summary>
    public static TextRasterizer Text { get; private set; } = null!;

    /// <summary>No window, no GPU, no sound card: what is drawn is counted, what is played is timed by the clock.</summary>
    public static void UseHeadless(int width = 540, int height = 960)
    {
        Close();
        Input = new InputState();
        Window = new HeadlessWindow(width, height);
        Graphics = new HeadlessGraphics(Window);
        Audio = new HeadlessAudio();
        Text = _systemText = new TextRasterizer(Graphics, SystemFonts.All);
    }

    /// <summary>
    /// Opens the desktop window and the sound card, if there is one. From here to <see cref="UseHeadless"/>, which closes
    /// them, everything must happen on the calling thread. Ask <see cref="Display.Available"/> first.
    /// </summary>
    public static void OpenWindow(string title, int width = 540, int height = 960)
    {
        if (!Display.Available())
            throw new InvalidOperationException("no display to open a window on");
        Close();
        Input = new InputState();
        var window = new RaylibWindow(title, width, height, Input);
        var graphics = new RaylibGraphics();
        Window = window;
        Graphics = graphics;
        Audio = RaylibAudio.Open();
        Text = _systemText = new TextRasterizer(graphics, SystemFonts.All);
        _close = () =>
        {
            DevPanels.Close();
            (Audio as IDisposable)?.Dispose();
            graphics.Free();
            window.Dispose();
        };
    }

    /// <summary>None brings the system's font back.</summary>
    public static void UseFont(TextRasterizer? font)
    {
        Text = font ?? _systemText;
        Canvas.MarkTextsDirty();
    }

    private static void Close()
    {
        Action? close = _close;
        _close = null;
        close?.Invoke();
    }
}
