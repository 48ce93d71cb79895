using System.Diagnostics;
using Client.Common;
using CSCommon.Role.Data;
using CSCommon.Stage;
using CSCommon.Troops;
using Frame;
using Ombrel.Kernal;
using Protocol;

namespace Ombrel.Bench;

/// <summary>Ten armies that all think for themselves, from the first frame to the result.</summary>
internal static class SeasonBench
{
    private const int LargeStage = 3;

    /// <summary>A hundred times as fast as it is played.</summary>
    private static readonly double Limit = 1000 * LogicFrame.FrameInterval / 100;

    /// <summary>The frame's message and its record, and the records of the units that come: each has its own.</summary>
    private const long BytesPerFrame = 3500;

    public static void Run()
    {
        MiscConfig.Load();
        Properties.ReadDefinitions();
        var facade = new GameFacade();
        // The first battle also compiles the code.
        Play(facade, 1);
        (double frame, long allocated, int frames) = Play(facade, 2);
        Report.Line(
            $"a season battle of ten robot armies, {frames} frames, one frame", frame, Limit, "ms", allocated, BytesPerFrame);
    }

    private static (double Milliseconds, long Bytes, int Frames) Play(GameFacade facade, int seed)
    {
        var driver = new BattleDriver(facade);
        CsPworldEnterRes response = BattleDriver.Sample("season");
        response.Req.DefId = LargeStage;
        response.Seed = seed;
        driver.Enter(response);
        TroopsProxy troops = facade.RetrieveProxy<TroopsProxy>();
        troops.SwitchAutoState(troops.Manager.MyTroop!);

        long allocated = GC.GetAllocatedBytesForCurrentThread();
        long start = Stopwatch.GetTimestamp();
        int frames = driver.Play(int.MaxValue);
        double milliseconds = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
        driver.Leave();
        return (milliseconds / frames, allocated / frames, frames);
    }
}
