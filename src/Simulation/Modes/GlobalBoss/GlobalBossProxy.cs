/*
 * Runs a boss fight whose result is the damage dealt by the troops. MsgPWorldEnterRes notes the
 * kind of boss and its activity, CreateHunters puts up the line-ups and limits their ground, and
 * TakeDamage adds to the sum. GameOver then reports that sum in the message that fits the kind
 * noted at entry.
 */
using CSCommon.GlobalBoss.Data;
using Protocol;

namespace CSCommon.GlobalBoss;

/// <summary>All line-ups of the player against the boss that the whole server fights.</summary>
public class GlobalBossProxy(GameFacade facade) : MonsterHuntProxy<GlobalBossData>(facade)
{
    private readonly RestrictArea _restrictArea = new();
    private GlobalBossManager? _manager;

    /// <summary>The boss of an activity is reported with it.</summary>
    private bool _isGlobalBoss;

    private int _activityId;

    public GlobalBossManager Manager => _manager ??= new();
    public override bool KeepsStatistics => false;

    public override void Clear()
    {
        base.Clear();
        _isGlobalBoss = false;
        _activityId = 0;
    }

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody)
    {
        base.MsgPWorldEnterRes(msgBody);
        _isGlobalBoss = msgBody.Req?.Type == CsPworldType.PworldtypeGlobalBoss;
        _activityId = msgBody.GlobalBoss?.ActId ?? 0;
    }

    protected override GlobalBossData? FindConfig() => Manager.GetConfig(DungeonId);

    protected override void CreateHunters()
    {
        CreateLineups(Current!.InitialSoldiers);
        // Has to follow CreateLineups, because only troops that already exist are given the limit.
        SetPositionConstraint();
    }

    private void SetPositionConstraint()
    {
        if (Current is not { FreezeCamera: true } boss)
            return;
        _restrictArea.Set(boss.CameraPosition, boss.PositionConstraint);
        foreach (TroopData troop in TroopsProxy.Manager.Troops)
            troop.PositionConstraint = _restrictArea.Clamp;
    }

    public override void TakeDamage(RoleData? attacker, RoleData target, int damage)
    {
        // Damage dealt by a unit of a troop counts, whatever it hits; damage by monsters or
        // without an attacker doesn't.
        if (attacker?.Group is TroopData)
            AddDamage(damage);
    }

    protected override void GameOver(bool isWin)
    {
        // isWin isn't read: both messages carry the damage, and only the global boss adds its
        // activity.
        if (_isGlobalBoss)
            StageProxy.GameOver(new CsPworldLeaveGlobalBoss { Damage = Damage, ActId = _activityId });
        else
            StageProxy.GameOver(new CsPworldLeaveCSBoss { Damage = Damage });
    }
}
