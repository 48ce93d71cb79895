/*
 * Fights the same scripted battle several times for three army sizes and logs how far the
 * computation outruns the clock. For each size, Measure swaps a made-up stage row into the static
 * DesignDataLoader.Source, loads the definitions, and then has Play run the battle frame by frame
 * through a BattleDriver. The tables are read through that loader, so it has to be set before they
 * load, and it is put back at the end.
 */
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
    private const int MostFrames = 10_000;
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
        // This battle's times are dropped, so one-time costs such as compiling stay out of the
        // figures.
        Play(facade, driver, response);

        // The best of each frame: other programs only ever slow it down.
        double[] times = [];
        long bytes = 0;
        int frames = 0;
        for (int i = 0; i < Battles; i++)
        {
            long allocated = GC.GetAllocatedBytesForCurrentThread();
            List<double> battle = Play(facade, driver, response);
            frames = battle.Count;
            // Frame n is compared with frame n of the earlier battles. The first battle is copied,
            // because zipping with the empty list would leave nothing, and Zip cuts to the shorter
            // battle.
            times = i == 0 ? [.. battle] : [.. times.Zip(battle, Math.Min)];
            bytes = (GC.GetAllocatedBytesForCurrentThread() - allocated) / frames;
        }
        double usual = times.Average();
        Log.Info($"{units} units, {frames} frames to the end: {usual:0.000} ms and {bytes} bytes each, the slowest {times.Max():0.0} ms, "
            + $"{1000 * LogicFrame.FrameInterval / usual:0} times as fast as life");
        DesignDataLoader.Source = Ombrel.Kernal.Content.ReadText;
    }

    private static List<double> Play(GameFacade facade, BattleDriver driver, CsPworldEnterRes response)
    {
        driver.Enter(response);
        List<double> times = [];
        while (!driver.IsFinished && times.Count < MostFrames)
        {
            long start = Stopwatch.GetTimestamp();
            // A call that plays no frame adds no time, so the averages cover frames that really
            // ran.
            if (driver.Play(1) > 0)
                times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        driver.Leave();
        return times;
    }
}
