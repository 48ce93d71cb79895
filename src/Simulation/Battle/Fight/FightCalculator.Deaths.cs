using TriggerEnum = CSCommon.PassiveImpact.Data.PassiveImpactData.TriggerEnum;

namespace CSCommon.Fight;

public partial class FightCalculator
{
    private void Die(RoleData? attacker, RoleData target, BulletBase? bullet)
    {
        if (target.Group is { } group)
        {
            if (group is TroopData)
            {
                _passiveImpact.TestTrigger(group, target, null, TriggerEnum.HeroOrSoldierDie);
                _passiveImpact.TestTrigger(group, null, target, target.IsHero ? TriggerEnum.HeroDie : TriggerEnum.SoldierDie);
            }
            _passiveImpact.TestTrigger(group, target, attacker, TriggerEnum.Die);
            if (!target.IsDead)
                return;
        }
        if (target.DisableDeath)
            target.DoDieSkillEndCall = AfterSkill(attacker, bullet);
        else
            RoleDie(attacker, target, bullet);
    }

    // By then the bullet, or its record, may fly for somebody else.
    private Action<RoleData> AfterSkill(RoleData? attacker, BulletBase? bullet)
    {
        int? flight = bullet?.Data.Flight;
        return dying => RoleDie(attacker, dying, bullet?.Data.Flight == flight ? bullet : null);
    }

    /// <summary>What follows from a death: for the unit, for its killer, and for its troop when it was the last.</summary>
    public void RoleDie(RoleData? attacker, RoleData target, BulletBase? bullet)
    {
        // Another death, which this one has set off, may have taken the unit along.
        if (target.DeathTime != fix.Zero)
            return;
        // Read first: a unit that is removed at once has no group any more.
        var troop = target.Group as TroopData;
        _effectProxy.AddDieEffect(target);
        _groupAdapterProxy.RoleDie(target, attacker);
        _guideProxy.RoleDie(attacker, target);
        _fightProxy.Recorder.RoleDie(attacker, target);

        var killer = attacker?.Group as TroopData;
        if (killer != null)
            _passiveImpact.TestTrigger(killer, attacker, null, TriggerEnum.KillRole);
        _bulletProxy.TestTiggerImpact(bullet, TriggerEnum.BulletKilledRole);
        if (troop == null)
            return;
        if (killer is { IsDead: false })
        {
            _passiveImpact.TestTrigger(killer, attacker, null, target.IsHero ? TriggerEnum.KillHero : TriggerEnum.KillSoldier);
            if (troop.IsDead)
                KillTroop(attacker!, killer, target, troop);
        }
        else if (troop.IsDead)
        {
            _monsterSpawner.TroopDie(troop);
            TellDefeat(target, troop, null);
        }
    }

    private void KillTroop(RoleData attacker, TroopData killer, RoleData last, TroopData troop)
    {
        _soldierSpawner.SpawnDefeatedSoldier(killer, troop);
        _passiveImpact.TestTrigger(killer, attacker, null, TriggerEnum.KillTroop);
        killer.KillCount++;
        _monsterSpawner.TroopDie(troop);
        _monsterSpawner.KillTroop(killer);
        _propProxy.KillTroop(killer, troop);
        _stageProxy.KillTroop(killer, troop);
        TellDefeat(last, troop, killer);
        if (!killer.IsObserved)
            return;
        MEventType.SoundParam.Owner = killer;
        MEventType.SoundParam.SoundId = Config.KillSound;
        _roleProxy.DispatchEvent(MEventType.PlaySound, MEventType.SoundParam);
    }

    // A summoned hero has a troop of its own. It counts for its killer, but the mode has nobody less.
    private void TellDefeat(RoleData last, TroopData troop, TroopData? killer)
    {
        if (!last.IsSummoned)
            _stageProxy.TroopDie(troop);
        HostLuaBridge.TroopDie(troop, killer);
    }
}
