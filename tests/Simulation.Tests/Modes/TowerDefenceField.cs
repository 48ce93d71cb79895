using CSCommon.TowerDefence.Data;

namespace Ombrel.Simulation.Tests.Modes;

/// <summary>
/// A night on open ground, far from the player's troop: runners of 100 hit points that walk 2 a second from (10, 50) to
/// (20, 50), and a main city of 1000.
/// </summary>
public sealed class TowerDefenceField : IDisposable
{
    private const int Stage = 90;

    public TowerDefenceField(string waves, CsPworldType kind = CsPworldType.PworldtypeNewPve, string rounds = "90|1|90|90|0|0|")
    {
        Game = new TestGame(
            ("Map", "90|Pond|60000,60000|1000||1000,1000|0|0||50000,8000||||20000,30000,40000"),
            ("TowerDefenceDef", "90|600000|90|8|8|8|1000|0|0|||0||0|1000|0"),
            ("TowerDefenceStageDef", rounds),
            ("TowerDefenceWayPointDef", "90|10000,50000,20000,50000|10000,55000,20000,55000||||0|0|0|0|0|0|0|0|0|0"),
            ("TowerDefenceMonsterGroupDef", waves),
            ("MonsterGroup", "90|0||||1|0|0|0|0|90000,0,0,0||0|0||0|0|||0|3000|5000|4000|5000|0|0\n"
                + "91|0||||0|0|2000|0|0|91000,0,0,0||0|0||0|0|||0|500|500|500|500|0|0\n"
                + "92|0||||0|0|2000|0|0|92000,0,0,0||0|0||0|0|||0|500|500|500|500|0|0"),
            ("Monster", Monster(90, 1000) + "\n" + Monster(91, 100) + "\n" + Monster(92, 100, category: 3)));
        Game.Facade.AddEventListener(MEventType.TowerDefenceSpawnMonster, _ => SpawnFrames.Add(Frame), 0);
        HostLuaBridge.Functions = Scripts;
        Driver = new BattleDriver(Game.Facade);
        CsPworldEnterRes response = BattleDriver.Sample("tower-defence");
        (response.Req.Type, response.Req.DefId) = (kind, Stage);
        response.PworldRoom.RoomInfo.Day = 1;
        response.PworldRoom.RoomInfo.RoomType = kind;
        response.PworldRoom.RoomInfo.Rooms[0].Builds.Clear();
        Driver.Enter(response);
        WildMonsterManager groups = Game.Get<WildMonsterProxy>().Manager;
        City = Game.Get<WildMonsterProxy>().AddMonsterGroup(groups.GetMonsterGroupConfig(90)![0], new(20, 0, 50), 0, 0)!;
        Mode.SetMainCity(City);
    }

    public TestGame Game { get; }
    public BattleDriver Driver { get; }
    public HeardScripts Scripts { get; } = new();
    public MonsterGroupData City { get; }
    public TowerDefenceProxy Mode => Game.Get<StageProxy>().TowerDefenceProxy;

    /// <summary>The frames in which a way's monsters came.</summary>
    public List<int> SpawnFrames { get; } = [];

    public int Frame => Game.Facade.LogicFrame.Current?.Index ?? -1;

    public IEnumerable<MonsterGroupData> Runners =>
        Game.Get<WildMonsterProxy>().Manager.Groups.Where(group => group is { DamageExt: not null, IsDead: false });

    /// <param name="damage">Numbers in thousandths: 1 for a share of the city's hit points, the value.</param>
    public static string Wave(int wave, int time, string groups, string damage = "0,50000", string way1 = "", int dies = 1) =>
        $"90|{wave}|30000|{time}|{damage}|1|0|0||{groups}|{way1}||||{dies}";

    public void Play(int frames) => Driver.Play(frames);

    public void Dispose() => Game.Dispose();

    private static string Monster(int id, int hp, int category = 0) =>
        $"{id}|0|Monster/wolf|0|0|900,900|450|500|1|1000|1000|100|{category}|0|0|0||||0,0|0,{hp}000|||0||0|wolf|1|10000|0|||||0|0|0|0";
}
