using CSCommon.WeeklyCycle.Data;
using Protocol;

namespace CSCommon.WeeklyCycle;

/// <summary>The challenge of the week: all line-ups of the player against monsters.</summary>
public class WeeklyCycleProxy(GameFacade facade) : MonsterHuntProxy<WeeklyCycleData>(facade)
{
    private readonly HeroRecorder _statistics = new();
    private readonly Dictionary<GroupData, CsWeekLoopDamage> _damageRecorder = [];
    private WeeklyCycleManager? _manager;
    private CsPworldLeaveWeekLoop _leaveReq = new();

    public WeeklyCycleManager Manager => _manager ??= new();

    public override void Clear()
    {
        base.Clear();
        _statistics.Clear();
        _damageRecorder.Clear();
    }

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody)
    {
        base.MsgPWorldEnterRes(msgBody);
        _leaveReq = new();
    }

    protected override WeeklyCycleData? FindConfig() => Manager.GetConfig(DungeonId);

    protected override void CreateHunters() => CreateLineups(Current!.InitialSoldiers);

    protected override void LineupCreated(TroopData troop, int lineup)
    {
        var report = new CsWeekLoopDamage { Type = CsFormationType.FormationTypeWeekloop1 + lineup };
        _statistics.Add(troop);
        _statistics.FillReport(unit => unit.Group == troop && unit is HeroData, report.Report);
        _leaveReq.DamgeReport.Add(report);
        _damageRecorder.Add(troop, report);
    }

    public override void TakeDamage(RoleData? attacker, RoleData target, int damage)
    {
        if (attacker?.Group is not TroopData troop)
            return;
        if (_damageRecorder.TryGetValue(troop, out CsWeekLoopDamage? report))
            report.MaxDamge += damage;
        _statistics.TakeDamage(attacker, target, damage);
        AddDamage(damage);
    }

    public override void TakeHurt(RoleData? attacker, RoleData target, int damage) => _statistics.TakeHurt(target, damage);

    public override void TakeHeal(RoleData? attacker, RoleData target, int hp) => _statistics.TakeHeal(attacker, hp);

    /// <summary>There is nothing to win but the damage.</summary>
    protected override void GameOver(bool isWin)
    {
        _leaveReq.Damage = Damage;
        StageProxy.GameOver(_leaveReq);
    }
}
