namespace Ombrel.Engine;

/// <summary>
/// One drawn frame of the whole program. The window calls it with the real seconds since the last frame, tests with
/// any step they like.
/// </summary>
public static class EngineLoop
{
    /// <summary>What stands behind all cameras.</summary>
    public static Color Background { get; set; } = Color.Black;

    /// <summary>Draws over the scene and the canvases.</summary>
    public static event Action? Overlay;

    /// <summary>Everything of a frame is drawn, and it isn't shown yet: the moment for pictures of it.</summary>
    public static event Action? Drawn;

    public static void Frame(float realSeconds)
    {
        Platform.Window.Poll();
        Platform.Input.NextFrame();
        Clock.Advance(realSeconds);
        MainLoop.Drain();
        Forgotten.Release();
        RoutineRunner.Main.BeginFrame();
        PointerEvents.Step();
        FrameList.StepFrames();
        RoutineRunner.Main.StepFrame();
        FrameList.StepAnimations();
        Tweens.Step();
        FrameList.StepLateFrames();
        Canvas.UpdateAll();
        Platform.Audio.Update();
        Draw();
        SceneManager.DestroyDoomed();
    }

    private static void Draw()
    {
        IGraphics graphics = Platform.Graphics;
        graphics.BeginFrame(Background);
        WorldPainter.DrawCameras(graphics);
        Canvas.DrawOverlays(graphics);
        Overlay?.Invoke();
        DevPanels.Draw(graphics);
        Drawn?.Invoke();
        RoutineRunner.Main.StepEndOfFrame(); // before the frame is shown, so that it can still be read
        graphics.EndFrame();
    }
}
