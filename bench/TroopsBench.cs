using System.Diagnostics;
using Client.Common;
using CSCommon.GameState;
using CSCommon.GroupAdapter.Data;
using CSCommon.Map;
using CSCommon.Role;
using CSCommon.Role.Data;
using CSCommon.Troops;
using CSCommon.Troops.Data;
using Frame;
using Ombrel.Kernal;
using Protocol;

namespace Ombrel.Bench;

/// <summary>What a logic frame costs while whole armies march, and whether they allocate once they stand.</summary>
internal static class TroopsBench
{
    private const int Troops = 20;
    private const int UnitsPerTroop = 40;
    private const int MapWidth = 200;
    private const int MapDepth = 200;
    private const int Frames = 200;
    private const int FramesToArrive = 600;
    private const int Rounds = 5;

    public static void Run()
    {
        MiscConfig.Load();
        double once = double.MaxValue, twice = double.MaxValue;
        long standing = 0;
        for (int i = 0; i < Rounds; i++)
        {
            (double frame, standing) = March(Troops);
            once = Math.Min(once, frame);
            twice = Math.Min(twice, March(2 * Troops).Frame);
        }
        Report.Line($"{Troops} troops of {UnitsPerTroop} units on the march, one frame", once, 1, "ms", 0);
        Report.Line($"{2 * Troops} troops, times as much", twice / once, 2.3, "", 0);
        Report.Line($"{Troops} troops that stand, {Frames} frames", standing, 1, "bytes", standing);
    }

    private static (double Frame, long AllocatedStanding) March(int count)
    {
        var facade = new GameFacade();
        facade.LogicFrame.SetRandomSeed(1);
        facade.RetrieveProxy<MapProxy>().Manager.SetCurrentMapData(new MapData(
            new(["1", "bench", $"{MapWidth}000,{MapDepth}000", "1000", "", "0,0", "0", "0", "", "10000,10000", "", "", "", ""]), null));
        facade.RetrieveProxy<GroupAdapterProxy>().UpdateMapSize(new fix2(MapWidth, MapDepth));
        facade.RetrieveProxy<GameStateProxy>().GameStart(0);

        TroopsProxy troops = facade.RetrieveProxy<TroopsProxy>();
        int attributes = facade.RetrieveProxy<RoleProxy>().Manager.SaveCsAttribute(
            [new CsAttrAtom { Id = (int)Properties.Property.MaxHp, Value = 100 }]);
        List<TroopData> armies = [];
        for (int i = 0; i < count; i++)
            armies.Add(MakeTroop(troops, (uint)(100000 + i), PlaceOf(i, fix.Zero), attributes));

        // Everybody has the same long way to go, so all are on the march while the clock runs.
        for (int i = 0; i < count; i++)
            troops.Move(armies[i], PlaceOf(i, 100), null);
        Step(facade, 20);
        double[] frames = new double[Frames];
        for (int i = 0; i < Frames; i++)
        {
            long start = Stopwatch.GetTimestamp();
            Step(facade, 1);
            frames[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        // Other programs only ever slow a frame down: the quick ones tell what it costs.
        Array.Sort(frames);
        double frame = frames[Frames / 10];
        if (armies.Exists(troop => troop.IsStatic))
            Log.Error("troops: some stand before the measurement ends");

        Step(facade, FramesToArrive);
        if (armies.Exists(troop => !troop.IsStatic))
            Log.Error("troops: some are still on their way");
        long allocated = GC.GetAllocatedBytesForCurrentThread();
        Step(facade, Frames);
        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
        facade.ClearProxy();
        return (frame, allocated);
    }

    private static fix3 PlaceOf(int index, fix way) => new(10 + index % 10 * 20, 0, 10 + index / 10 * 20 + way);

    private static TroopData MakeTroop(TroopsProxy troops, uint id, fix3 place, int attributes)
    {
        TroopData troop = troops.AddTroop(false, id, "", null, null, 1, place, fix.Zero);
        troop.SkipMakeFormation = true;
        troops.AddHero(troop, 1001, attributes, 1, 1, 0, 2001, 1, attributes, null, 0, null, null);
        for (int i = 1; i < UnitsPerTroop; i++)
            troops.AddSoldier(troop, attributes, 2001, 1, place, fix.Zero);
        troop.SkipMakeFormation = false;
        troop.UpdateFormation();
        return troop;
    }

    private static readonly CsFrame Frame = new();

    private static void Step(GameFacade facade, int frames)
    {
        for (int i = 0; i < frames; i++)
            facade.EnterFrame(LogicFrame.FrameIntervalF, Frame);
    }
}
