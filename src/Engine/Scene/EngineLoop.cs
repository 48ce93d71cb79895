namespace Ombrel.Engine;

/// <summary>
/// One drawn frame of the whole program. The window calls it with the real seconds since the last frame, tests with
/// any step they like.
/// </summary>
public static class EngineLoop
{
    public static void Frame(float realSeconds)
    {
        Clock.Advance(realSeconds);
        RoutineRunner.Main.BeginFrame();
        FrameList.StepFrames();
        RoutineRunner.Main.StepFrame();
        FrameList.StepLateFrames();
        RoutineRunner.Main.StepEndOfFrame();
        SceneManager.DestroyDoomed();
    }
}
