/*
 * Runs a battle that is measured by damage. The enter message picks the dungeon and opens a new
 * leave message, and CreateTroops makes the player's troop, one helper for each further line-up,
 * and the monsters. Record links each troop to its own report inside the leave message, so
 * TakeDamage can raise that report and the total together. GameOver writes the total into the same
 * message and hands it to the stage.
 */
using CSCommon.GroupAdapter.Data;
using CSCommon.Role.Data;
using CSCommon.Troops.Data;
using CSCommon.WeeklyCycle.Data;
using Ombrel.Kernal;
using Protocol;

namespace CSCommon.WeeklyCycle;

/// <summary>
/// All line-ups of the player against monsters: he steers the first, the others play by themselves. What counts is the
/// damage until the last has fallen or the time is up.
/// </summary>
public class WeeklyCycleProxy(GameFacade facade) : BattleModeProxy<WeeklyCycleData>(facade, nameof(WeeklyCycleProxy))
{
    private readonly HeroRecorder _statistics = new();
    /// <summary>
    /// The reports are the same objects that the leave message holds, so a change here shows up
    /// there.
    /// </summary>
    private readonly Dictionary<GroupData, CsWeekLoopDamage> _damageRecorder = [];
    private WildMonsterSpawnerProxy _monsterSpawner = null!;
    private WeeklyCycleManager? _manager;
    private CsPworldLeaveWeekLoop _leaveReq = new();
    private int _dungeonId;
    private long _damage;

    public WeeklyCycleManager Manager => _manager ??= new();
    public override long Power => Current?.Power ?? 0;
    public override int RobotId => Current?.RobotId ?? 0;
    protected override string ReentryText => "请先退出当前副本， 当前副本Id: " + Current?.Id;

    public override void Start()
    {
        base.Start();
        _monsterSpawner = RetrieveProxy<WildMonsterSpawnerProxy>();
    }

    public override void Clear()
    {
        base.Clear();
        _statistics.Clear();
        _damageRecorder.Clear();
        _dungeonId = 0;
        _damage = 0;
    }

    /// <summary>
    /// Must run before CreateTroops, since FindConfig needs the id and Record adds its reports to
    /// the new message.
    /// </summary>
    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody)
    {
        _dungeonId = msgBody.Req?.DefId ?? 0;
        _leaveReq = new();
    }

    protected override WeeklyCycleData? FindConfig() => Manager.GetConfig(_dungeonId);

    protected override void CreateTroops()
    {
        StageProxy.CreatePlayer(SoldiersOf(0), false, false);
        // Creates line-up 0, which is why the helpers start at 1.
        if (TroopsProxy.Manager.Troops is [var first, ..])
            Record(first, 0);
        if (StageProxy.CsPlayers is [var player, ..])
        {
            // Without player info the count is null, the comparison is false and no helper is
            // made.
            for (int i = 1; i < player.Info?.Formation.Count; i++)
                Record(CreateHelper(player, i), i);
        }
        _monsterSpawner.AddMonsterGroup(Current!.MonsterGroups);
    }

    /// <summary>
    /// Starts over when there are more line-ups than entries: with {10, 20} line-up 2 gets 10
    /// again. A null or empty array gives 0.
    /// </summary>
    private int SoldiersOf(int lineup) => Current!.InitialSoldiers is { Length: > 0 } soldiers ? soldiers[lineup % soldiers.Length] : 0;

    /// <summary>A line-up that plays by itself.</summary>
    private TroopData CreateHelper(CsPworldPlayer player, int lineup)
    {
        // The helper is a copy with an id of its own, so it stays distinct from the player's troop
        // and the player's data is not changed.
        var helper = new CsPworldPlayer(player) { Uin = StageProxy.AllocMemoryId() };
        // At least 1, so the remainder below never divides by zero. With 3 points, line-up 4
        // shares point 1.
        int points = int.Max(MapProxy.Manager.Current.SpawnPoint?.Length ?? 0, 1);
        fix3 position = StageProxy.SpawnPointAt(lineup % points);
        TroopData troop = StageProxy.CreatePlayer(
            helper, position, StageProxy.FacingCentre(position), Config.BlueCamp, SoldiersOf(lineup), lineup, oneHero: false);
        StageProxy.AddTroopInfo(troop, helper);
        // A player who is away has no troop that waits for him.
        if (!troop.IsAutomatic)
            TroopsProxy.SwitchAutoState(troop);
        return troop;
    }

    private void Record(TroopData troop, int lineup)
    {
        // Counts up from the first weekly type, so line-up 0 has that type and line-up 1 the next
        // value.
        var report = new CsWeekLoopDamage { Type = CsFormationType.FormationTypeWeekloop1 + lineup };
        _statistics.Add(troop);
        // Only heroes of this troop belong in its report; its soldiers are left out.
        _statistics.FillReport(unit => unit.Group == troop && unit is HeroData, report.Report);
        _leaveReq.DamgeReport.Add(report);
        // Add throws on a known key, so a troop may be recorded only once.
        _damageRecorder.Add(troop, report);
    }

    public override void TakeDamage(RoleData? attacker, RoleData target, int damage)
    {
        // Damage without an attacker, or from a group that is not a troop, does not count.
        if (attacker?.Group is not TroopData troop)
            return;
        _damage += damage;
        // A troop without a report still adds to the total.
        if (_damageRecorder.TryGetValue(troop, out CsWeekLoopDamage? report))
            report.MaxDamge += damage;
        _statistics.TakeDamage(attacker, target, damage);
        HostLuaBridge.UpdateDamage(_damage);
    }

    public override void TakeHurt(RoleData? attacker, RoleData target, int damage) => _statistics.TakeHurt(target, damage);

    public override void TakeHeal(RoleData? attacker, RoleData target, int hp) => _statistics.TakeHeal(attacker, hp);

    public override void TroopDie(TroopData troop)
    {
        // One fallen troop does not end the battle while others live.
        if (DuelPlusProxy.IsAllDie(TroopsProxy.Manager.Troops))
            GameOver(false);
    }

    /// <summary>There is nothing to win but the damage.</summary>
    protected override void GameOver(bool isWin)
    {
        _leaveReq.Damage = _damage;
        StageProxy.GameOver(_leaveReq);
    }

    public override void FillPlayerState(ObjectPool<CsPlayerState> list)
    {
        // All troops write into a single state, as they belong to one player.
        CsPlayerState state = list.Add();
        foreach (TroopData troop in TroopsProxy.Manager.Troops)
            troop.FillState(state);
    }
}
