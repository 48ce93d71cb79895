namespace Ombrel.Engine;

/// <summary>The life of a program with a window, on the thread that calls it: the main one.</summary>
public static class WindowLoop
{
    private const int DefaultPictureFrame = 60;

    /// <summary>Seconds. After a longer stop, as of a computer that slept, the game goes on where it was.</summary>
    private const double LongestFrame = 1.0 / 3;

    /// <summary>Frames come at the clock's pace. Where nothing is true of that, as in tests, frames are counted.</summary>
    public static bool IsRunning { get; internal set; }

    /// <summary>Opens the window, calls <paramref name="start"/>, draws frames until it closes. Returns the program's exit code.</summary>
    public static int Run(string title, WindowOptions options, Action start)
    {
        if (!Display.Available())
        {
            Console.Error.WriteLine($"""
                {title} needs a display, and there is none here.
                Start it from a desktop session, or give it a virtual screen:
                  xvfb-run -a -s "-screen 0 1080x1920x24 -noreset" ./play --frames 120 --screenshot picture.png
                (Debian, Ubuntu: apt-get install xvfb xauth)
                """);
            return 3;
        }
        MainLoop.Install();
        Platform.OpenWindow(title, options.Width, options.Height);
        IsRunning = true;
        try
        {
            start();
            return DrawFrames(options) ? 0 : 1;
        }
        finally
        {
            IsRunning = false;
            SceneManager.Reset(); // components take down what they have opened
            Platform.UseHeadless();
            Preferences.Save();
        }
    }

    private static bool DrawFrames(WindowOptions options)
    {
        int pictureFrame = options.Screenshot == null ? -1 : options.Frames > 0 ? options.Frames : DefaultPictureFrame;
        int frame = 0;
        bool fine = true;
        void TakePicture()
        {
            if (frame != pictureFrame)
                return;
            Picture picture = Platform.Graphics.Capture();
            fine = picture.Save(options.Screenshot!);
            Log.Info($"screenshot: {picture.CountColors()} colours");
        }
        EngineLoop.Drawn += TakePicture;
        double last = Clock.RealTime;
        while (!Platform.Window.Closing && (options.Frames == 0 || frame < options.Frames))
        {
            frame++;
            double now = Clock.RealTime;
            EngineLoop.Frame((float)double.Min(now - last, LongestFrame));
            last = now;
        }
        EngineLoop.Drawn -= TakePicture;
        return fine;
    }
}
