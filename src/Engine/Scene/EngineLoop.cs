namespace Ombrel.Engine;

/// <summary>
/// One drawn frame of the whole program. The window calls it with the real seconds since the last frame, tests with
/// any step they like.
/// </summary>
public static class EngineLoop
{
    /// <summary>What stands behind all cameras.</summary>
    public static Color Background { get; set; } = Color.Black;

    /// <summary>After the scene and the canvases of a frame are drawn, before it is shown.</summary>
    public static event Action? Drawn;

    public static void Frame(float realSeconds)
    {
        Platform.Window.Poll();
        Platform.Input.NextFrame();
        Clock.Advance(realSeconds);
        MainLoop.Drain();
        RoutineRunner.Main.BeginFrame();
        FrameList.StepFrames();
        RoutineRunner.Main.StepFrame();
        FrameList.StepAnimations();
        Tweens.Step();
        FrameList.StepLateFrames();
        Platform.Audio.Update();
        Draw();
        RoutineRunner.Main.StepEndOfFrame();
        SceneManager.DestroyDoomed();
    }

    private static void Draw()
    {
        var graphics = Platform.Graphics;
        graphics.BeginFrame(Background);
        WorldPainter.DrawCameras(graphics);
        DevPanels.Draw(graphics);
        Drawn?.Invoke();
        graphics.EndFrame();
    }
}
