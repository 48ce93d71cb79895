using CSCommon.FightSimulate.Data;
using Protocol;

namespace CSCommon.FightSimulate;

/// <summary>
/// Two robot troops against each other, for balancing. Whoever starts the battles keeps the figures of a series here;
/// no result leaves the client.
/// </summary>
public class FightSimulateProxy(GameFacade facade) : AutoBattleProxy<FightSimulateData>(facade)
{
    private readonly Dictionary<uint, fix> _maxHpDic = [];
    private int _dungeonId;
    private FightSimulateManager? _manager;

    public int BlueCampWinCount;

    /// <summary>Simulated seconds of the series.</summary>
    public fix TotalTimes;

    /// <summary>By the hero's serial number; only heroes that have an entry are counted.</summary>
    public Dictionary<int, HeroFightInfo> BlueHeroFightInfoDic { get; } = [];
    public Dictionary<int, HeroFightInfo> RedHeroFightInfoDic { get; } = [];

    public struct HeroFightInfo
    {
        public fix Damage;
        public fix BeDamage;
        public fix Heal;
        public fix RemainingHp;
        public fix Shield;
        public fix HealForRevive;
    }

    public FightSimulateManager Manager => _manager ??= new();
    public override bool KeepsStatistics => false;
    public override long Power => Current?.Power ?? 0;
    protected override string ReentryText => "请先退出当前副本， 当前副本Id: " + Current?.Id;

    /// <summary>Begins a new series.</summary>
    public void Reset()
    {
        BlueCampWinCount = 0;
        TotalTimes = fix.Zero;
        BlueHeroFightInfoDic.Clear();
        RedHeroFightInfoDic.Clear();
        _maxHpDic.Clear();
    }

    public override void Clear()
    {
        base.Clear();
        _maxHpDic.Clear();
    }

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody) => _dungeonId = msgBody.Req?.DefId ?? 0;

    protected override FightSimulateData? FindConfig() => Manager.GetDungeonConfig(_dungeonId);

    protected override void CreateTroops()
    {
        FightSimulateData battle = Current!;
        AddRobot(MyTroops, Config.BlueCamp, battle.RobotId, 0, NorthwardRotation, battle.Robot1Num);
        AddRobot(EnemyTroops, Config.RedCamp, battle.RobotId1, 1, fix.Pi + fix.PiOver2, battle.Robot2Num);
    }

    private void AddRobot(List<TroopData> side, int camp, int robotId, int spawnPoint, fix rotation, int soldiers)
    {
        if (CreateRobot(StageProxy.AllocRobotName(), camp, robotId, Current!.Power, spawnPoint, rotation, soldiers) is { } troop)
            side.Add(troop);
    }

    /// <summary>No script waits for these troops.</summary>
    protected override void TroopsCreated()
    {
        foreach (TroopData troop in TroopsProxy.Manager.Troops)
        {
            foreach (HeroData hero in troop.Heroes)
                _maxHpDic[hero.Id] = SquadHp(troop, hero, unit => unit.MaxHp);
        }
    }

    /// <summary>Of a hero and the soldiers he leads.</summary>
    private static fix SquadHp(TroopData troop, HeroData hero, Func<RoleData, fix> hpOf)
    {
        fix sum = hpOf(hero);
        if (hero.Mercenary == null || !troop.SoldierType.TryGetValue(hero.Mercenary.SoldierType, out List<RoleData>? soldiers))
            return sum;
        foreach (RoleData soldier in soldiers)
            sum += hpOf(soldier);
        return sum;
    }

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        TotalTimes += deltaTime;
        base.EnterFrame(deltaTime, frame);
    }

    public override void TroopDie(TroopData troop) => GameOver(MyTroopLives);

    public override void TimeUp()
    {
        GameOver(false);
        foreach (TroopData troop in MyTroops)
            RecordRemainingHp(troop, BlueHeroFightInfoDic);
        foreach (TroopData troop in EnemyTroops)
            RecordRemainingHp(troop, RedHeroFightInfoDic);
    }

    private void RecordRemainingHp(TroopData troop, Dictionary<int, HeroFightInfo> infos)
    {
        foreach (HeroData hero in troop.Heroes)
        {
            if (!infos.TryGetValue(hero.SerialNumber, out HeroFightInfo info) || !_maxHpDic.TryGetValue(hero.Id, out fix maxHp))
                continue;
            info.RemainingHp += SquadHp(troop, hero, unit => unit.Hp) / maxHp;
            infos[hero.SerialNumber] = info;
        }
    }

    protected override void GameOver(bool isWin) => StageProxy.GameOver(new CsPworldLeaveTower { Star = isWin ? 1 : 0 });
}
