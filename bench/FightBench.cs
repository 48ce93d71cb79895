using System.Diagnostics;
using Client.Common;
using CSCommon.GameState;
using CSCommon.GroupAdapter.Data;
using CSCommon.Map;
using CSCommon.PassiveSkill;
using CSCommon.Role;
using CSCommon.Role.Data;
using CSCommon.Skill;
using CSCommon.Stage;
using CSCommon.Troops;
using CSCommon.Troops.Data;
using Frame;
using Ombrel.Kernal;
using Protocol;

namespace Ombrel.Bench;

/// <summary>What a logic frame costs while everybody fights, and whether it allocates.</summary>
internal static class FightBench
{
    private const int Pairs = 5;
    private const int UnitsPerTroop = 40;
    private const int MapSide = 200;

    // They meet in ten seconds; the rest is for pools to reach their size.
    private const int FramesToMeet = 3600;
    private const int Runs = 40;

    private const long PoolsStillGrow = 100_000;

    // Everybody strikes once in that time.
    private const int FramesPerRun = 25;

    private static readonly CsFrame Frame = new();

    // Troops of one hero each; the rich battle has a hero of its own way of fighting in each.
    // Their skills are cast whenever they are ready. The one that costs soldiers is left out, and so are stones that fly for
    // random times: the pool of bullets would grow for long.
    private static readonly (int Hero, int Soldier, int[] PassiveSkills, int[] Skills)[] RichArmies =
    [
        (1001, 2001, [101, 111], [6001]), (1002, 2002, [112], [6002]), (1003, 2003, [113], [6003, 6013]),
        (1004, 2004, [114], [6004, 6014]), (1005, 2005, [103, 115], [6005, 6015]), (1006, 2001, [102, 116], [6101]),
    ];

    public static void Run()
    {
        double large = Measure(4 * UnitsPerTroop, false, 3.2, PoolsStillGrow);
        double plain = Measure(UnitsPerTroop, false, 0.8);
        double rich = Measure(UnitsPerTroop, true, 1.6);
        Report.Line("the same with skills, bullets, effects and buffs, times as much", rich / plain, 2, "", 0);
        // Larger troops stand closer, so each unit has more others to push.
        Report.Line("troops of four times the units, times as much", large / plain, 6, "", 0);
    }

    private static double Measure(int unitsPerTroop, bool isRich, double limit, long mayAllocate = 0)
    {
        MiscConfig.Load();
        Properties.ReadDefinitions();
        var facade = new GameFacade();
        facade.LogicFrame.SetRandomSeed(1);
        facade.RetrieveProxy<MapProxy>().Manager.SetCurrentMapData(new MapData(
            new(["1", "bench", $"{MapSide}000,{MapSide}000", "1000", "", "0,0", "0", "0", "", "10000,10000", "", "", "", ""]), null));
        facade.RetrieveProxy<GroupAdapterProxy>().UpdateMapSize(new fix2(MapSide, MapSide));
        facade.RetrieveProxy<GameStateProxy>().IsFinished = false;

        // So many hit points that nobody dies, and not so many that a troop's sum overflows: the same ones fight all the time.
        int attributes = facade.RetrieveProxy<RoleProxy>().Manager.SaveCsAttribute(
        [
            new CsAttrAtom { Id = (int)Properties.Property.MaxHp, Value = 10_000_000 },
            new CsAttrAtom { Id = (int)Properties.Property.Damage, Value = 10 },
        ]);
        List<TroopData> troops = [];
        for (int i = 0; i < Pairs; i++)
        {
            int depth = 20 + i * (MapSide - 40) / (Pairs - 1);
            troops.Add(MakeTroop(facade, (uint)(100001 + 2 * i), 1, new fix3(90, 0, depth), attributes, unitsPerTroop, isRich));
            troops.Add(MakeTroop(facade, (uint)(100002 + 2 * i), 2, new fix3(98, 0, depth), attributes, unitsPerTroop, isRich));
        }
        // The runtime compiles busy methods again, and well, while it has nothing new to compile.
        Step(facade, FramesToMeet / 2);
        Thread.Sleep(500);
        Step(facade, FramesToMeet / 2);
        int fighting = troops.Sum(troop => troop.IsAttacking ? troop.GetAllRoles().Count : 0);

        long allocated = GC.GetAllocatedBytesForCurrentThread();
        // The best of many runs: other programs only ever slow it down.
        double frame = double.MaxValue;
        for (int i = 0; i < Runs; i++)
        {
            long start = Stopwatch.GetTimestamp();
            Step(facade, FramesPerRun);
            frame = Math.Min(frame, Stopwatch.GetElapsedTime(start).TotalMilliseconds / FramesPerRun);
        }
        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
        string skills = isRich ? " with all they can" : "";
        Report.Line($"{fighting} units in {troops.Count} troops that fight{skills}, one frame", frame, limit, "ms", allocated, mayAllocate);
        facade.ClearProxy();
        return frame;
    }

    private static TroopData MakeTroop(GameFacade facade, uint id, int camp, fix3 place, int attributes, int units, bool isRich)
    {
        (int heroId, int soldierId, int[] passiveSkills, int[] heroSkills) =
            isRich ? RichArmies[id % RichArmies.Length] : (1001, 2001, [], []);
        TroopsProxy troops = facade.RetrieveProxy<TroopsProxy>();
        SkillProxy skills = facade.RetrieveProxy<SkillProxy>();
        TroopData troop = troops.AddTroop(false, id, "", null, null, camp, place, fix.Zero);
        troop.SkipMakeFormation = true;
        troops.AddHero(troop, heroId, attributes, 1, 1, 0, soldierId, 1, attributes, null, 0, null, null);
        for (int i = 1; i < units; i++)
            troops.AddSoldier(troop, attributes, soldierId, 1, place, fix.Zero);
        troop.SkipMakeFormation = false;
        troop.UpdateFormation();
        facade.RetrieveProxy<GroupAdapterProxy>().SyncPositionAndRotation(troop);
        foreach (HeroData hero in troop.Heroes)
        {
            skills.AddHeroAttack(hero, 0, false);
            hero.Attribute.Copy(hero.BaseAttribute);
            hero.Hp = hero.MaxHp;
            facade.RetrieveProxy<PassiveSkillProxy>().AddPassiveSkill(troop, hero, passiveSkills);
            foreach (int skill in heroSkills)
                skills.AddHeroNormalSkill(hero, skill);
        }
        return troop;
    }

    private static void Step(GameFacade facade, int frames)
    {
        StageProxy stage = facade.RetrieveProxy<StageProxy>();
        for (int i = 0; i < frames; i++)
        {
            stage.Time += LogicFrame.FrameIntervalF;
            facade.EnterFrame(LogicFrame.FrameIntervalF, Frame);
        }
    }
}
