using System.Diagnostics;
using Client.Common;
using CSCommon.Stage;
using Frame;
using Ombrel.Kernal;
using Protocol;

namespace Ombrel.Bench;

/// <summary>Whole battles of two robot armies, from their creation to the result: how much faster than life.</summary>
internal static class BattleBench
{
    private const int Battles = 5;
    private const string Table = "Assets/Res/Config/FightSimulateDef.txt";

    public static void Run()
    {
        foreach (int units in (int[])[50, 200, 800])
            Measure(units);
    }

    private static void Measure(int units)
    {
        // Each army has two heroes.
        int soldiers = units / 4 - 1;
        DesignDataLoader.Source = path => path == Table ? $"1|1002|180000|10000|1|1|{soldiers}|{soldiers}|1" : Ombrel.Kernal.Content.ReadText(path);
        MiscConfig.Load();
        CSCommon.Role.Data.Properties.ReadDefinitions();
        using var facade = new GameFacade();
        CsPworldEnterRes response = BattleDriver.Sample("simulation");
        var driver = new BattleDriver(facade);
        Play(facade, driver, response);

        double best = 0;
        long bytes = 0;
        int frames = 0;
        for (int i = 0; i < Battles; i++)
        {
            long allocated = GC.GetAllocatedBytesForCurrentThread();
            long start = Stopwatch.GetTimestamp();
            frames = Play(facade, driver, response);
            best = Math.Max(best, frames / Stopwatch.GetElapsedTime(start).TotalSeconds);
            bytes = (GC.GetAllocatedBytesForCurrentThread() - allocated) / frames;
        }
        Log.Info($"{units} units, {frames} frames to the end: {best:0} frames a second, {1000 / best:0.000} ms and {bytes} bytes each, "
            + $"{best * LogicFrame.FrameInterval:0} times as fast as life");
        DesignDataLoader.Source = Ombrel.Kernal.Content.ReadText;
    }

    private static int Play(GameFacade facade, BattleDriver driver, CsPworldEnterRes response)
    {
        driver.Enter(response);
        int frames = driver.Play(10_000);
        driver.Leave();
        return frames;
    }
}
