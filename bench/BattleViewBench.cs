/*
 * Starts the real client in a window, brings it into a large duel and times whole frames of it.
 * Run waits for the battle the scripts open with, leaves it, enters the duel through LocalServer
 * and then calls Measure. Waiting means running frames, since loading proceeds only while
 * EngineLoop.Frame is called. The pieces share static state (the loader, the clock, the window
 * loop and the bridge's facade), so the order of the steps in Run matters.
 */
using System.Diagnostics;
using System.Numerics;
using Client.Common;
using ClientOnly.App;
using ClientOnly.Map;
using ClientOnly.RoleModule;
using CSCommon.Loading;
using CSCommon.Stage;
using Ombrel.Kernal;
using Content = Ombrel.Kernal.Content;

namespace Ombrel.Bench;

/// <summary>The whole program at work: two large armies fight in the picture, and everything of it is drawn.</summary>
internal static class BattleViewBench
{
    private const string MiscTable = "Assets/Res/Config/Misc.txt";
    private const string SoldiersOfAHero = "100|15000|", ManySoldiers = "100|74000|";
    private const int Seconds = 12, FramesPerSecond = 60;
    private const int AsFastAsItGoes = 10_000;
    private const double MostMs = 16.6;
    private const long MostBytes = 1024;

    /// <summary>
    /// Looked up anew at each use, since it is null until the started program has set the bridge's
    /// facade.
    /// </summary>
    private static GameFacade? Facade => HostLuaBridge.Facade as GameFacade;

    public static void Run()
    {
        if (!Display.Available())
        {
            Log.Warning("view: no display, skipped (start it with xvfb-run)");
            return;
        }
        // Has to stand before the launcher starts, so that the program reads the changed table.
        // Replace leaves a text without the searched entry as it is, and the battle then has its
        // ordinary number of soldiers.
        DesignDataLoader.Source = path =>
            path == MiscTable ? Content.ReadText(path)?.Replace(SoldiersOfAHero, ManySoldiers) : Content.ReadText(path);
        MainLoop.Install();
        Platform.OpenWindow("bench", 540, 960);
        WindowLoop.IsRunning = true;
        Launcher.Start();
        FramesUntil(IsBattleThere);
        StageProxy stage = Facade!.RetrieveProxy<StageProxy>();
        stage.ExitStage(); // the one that the scripts begin with
        // Without this wait the old map would still count as loaded, and the later wait for the
        // duel would end at once.
        FramesUntil(() => !IsBattleThere());
        LocalServer.Enter("duel");
        stage.EnterStage();
        Facade.RetrieveProxy<LoadingProxy>().UpdateLuaLoading(100);
        FramesUntil(IsBattleThere);
        Measure();
        WindowLoop.IsRunning = false;
        SceneManager.Reset();
        Platform.UseHeadless();
        DesignDataLoader.Destroy();
    }

    // What units and effects need for the first time is made then and kept: the usual frame makes nothing.
    private static void Measure()
    {
        Clock.TargetFrameRate = AsFastAsItGoes;
        var frames = new List<double>();
        // The first second goes into the list of frame times only, not into the bytes or the
        // slowest second: 780 times stand beside 720 byte counts.
        for (int i = 0; i < FramesPerSecond; i++)
            frames.Add(Frame());
        int units = UnitsInView();
        double slowest = 0, all = 0;
        var bytes = new List<long>();
        for (int second = 0; second < Seconds; second++)
        {
            double time = 0;
            for (int i = 0; i < FramesPerSecond; i++)
            {
                long before = GC.GetAllocatedBytesForCurrentThread();
                frames.Add(Frame());
                time += frames[^1];
                // The growth of the list of times is counted too, but it happens in so few frames
                // that the median does not show it.
                bytes.Add(GC.GetAllocatedBytesForCurrentThread() - before);
            }
            // A second's average is compared, so one long frame among sixty weighs little here; it
            // shows up as the worst frame below.
            slowest = Math.Max(slowest, time / FramesPerSecond);
            all += time;
        }
        bytes.Sort();
        Report.Line(
            $"view: {units} units in view, {UnitsInView()} at the end, {all / Seconds / FramesPerSecond:0.0} ms a frame, in the slowest second",
            slowest, MostMs, "ms", bytes[bytes.Count / 2], MostBytes);
        // The place of the worst frame has to be found before the sort destroys the order. Index
        // 130 gives 130 / 60 + 1 = second 3, with the warm-up as second 1.
        double worst = frames.Max();
        int when = frames.IndexOf(worst) / FramesPerSecond + 1;
        frames.Sort();
        Log.Info($"view: {frames[frames.Count / 2]:0.0} ms the usual frame, {worst:0.0} ms the slowest one, in second {when} of the battle");
        Log.Info($"view: {bytes.Count(size => size > MostBytes)} of {bytes.Count} frames made something new");
    }

    private static double Frame()
    {
        long start = Stopwatch.GetTimestamp();
        EngineLoop.Frame(1f / FramesPerSecond);
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    private static int UnitsInView()
    {
        Camera camera = Camera.Main!;
        // Both are half extents, measured from the camera to the edge of the picture, which is why
        // they are compared with absolute distances. A unit counts by its centre alone.
        float height = camera.OrthographicSize, width = height * camera.Aspect;
        int count = 0;
        foreach (Role role in Facade!.RetrieveMediator<RoleMediator>()!.RoleDic.Values)
        {
            Vector3 way = role.Position - camera.Transform.Position;
            if (!role.Data.IsDead && float.Abs(way.X) < width && float.Abs(way.Z) < height)
                count++;
        }
        return count;
    }

    /// <summary>
    /// A missing facade or mediator fails the pattern as well, so this can be asked before anything
    /// has started.
    /// </summary>
    private static bool IsBattleThere() => Facade?.RetrieveMediator<MapMediator>() is { IsLoadSceneDone: true };

    private static void FramesUntil(Func<bool> condition)
    {
        // The condition is tested before each frame, so none runs if it already holds. After 1000
        // frames, about 17 seconds of game time, the wait ends without an error.
        for (int i = 0; i < 1000 && !condition(); i++)
            EngineLoop.Frame(1f / 60);
    }
}
