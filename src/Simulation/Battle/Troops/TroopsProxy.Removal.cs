namespace CSCommon.Troops;

public partial class TroopsProxy
{
    private const int BeastSkillSlot = 4;
    private const int AllSkillSlots = -1;

    /// <param name="keepAlive">The unit only leaves its troop.</param>
    /// <param name="removeImmediate">The body doesn't stay for its death to be shown. Heroes always stay.</param>
    public void RoleDie(RoleData role, bool keepAlive, bool removeImmediate)
    {
        if (role.Hp != fix.Zero)
        {
            Log.Error("角色死亡时生命不为0");
            role.Hp = fix.Zero;
        }
        _buffProxy.RemoveBuff(role.Id);
        switch (role)
        {
            case SoldierData soldier:
                SoldierDie(soldier, keepAlive, removeImmediate);
                break;
            case PetData pet:
                PetDie(pet, keepAlive, removeImmediate);
                break;
            case HeroData hero:
                HeroDie(hero, false);
                break;
            case BeastData beast:
                BeastDie(beast, keepAlive, removeImmediate);
                break;
        }
    }

    public void SoldierDie(SoldierData soldier, bool keepAlive, bool removeImmediate)
    {
        var troop = (TroopData)soldier.Group!;
        FormationData before = troop.Formation;
        _manager.RemoveSoldier(soldier);
        _passiveSkill.RemoveSoldier(soldier);
        TellFormationChange(troop, before);
        _unitsAIProxy.StopFight(soldier);
        _towerDefenceAIProxy.RemoveRoleAI(soldier);
        if (!keepAlive)
            _roleProxy.RoleDie(soldier, removeImmediate);
        if (troop.Soldiers.Count == 0)
            _passiveImpact.TestTrigger(troop, soldier, null, PassiveImpactData.TriggerEnum.AllSoldierDead);
    }

    public void PetDie(PetData pet, bool keepAlive, bool removeImmediate)
    {
        var troop = (TroopData)pet.Group!;
        FormationData before = troop.Formation;
        _manager.RemovePet(pet);
        TellFormationChange(troop, before);
        _wildMonsterAI.StopFight(pet);
        if (!keepAlive)
            _roleProxy.RoleDie(pet, removeImmediate);
    }

    public void BeastDie(BeastData beast, bool keepAlive, bool removeImmediate)
    {
        if (beast.Group is TroopData troop)
            _skillProxy.RemoveSkill(troop, BeastSkillSlot);
        _manager.RemoveBeast(beast);
        _unitsAIProxy.StopFight(beast);
        if (!keepAlive)
            _roleProxy.RoleDie(beast, removeImmediate);
    }

    /// <summary>With its last hero the whole troop dies.</summary>
    public void HeroDie(HeroData hero, bool removeImmediate)
    {
        var troop = (TroopData)hero.Group!;
        FormationData before = troop.Formation;
        _roleProxy.AngerReleaser.Remove(hero);
        _passiveSkill.RemoveHero(hero);
        _skillProxy.RemoveSkill(troop, hero.SkillSlotIndex);
        _buildingProxy.HeroDie(hero);
        _stageProxy.Mode.HeroDie(hero);
        _towerDefenceAIProxy.RemoveRoleAI(hero);

        RoleData? oldMain = troop.MainLeader;
        _manager.RemoveHero(troop, hero);
        if (troop.Leaders.Count > 0)
        {
            if (troop.MainLeader != oldMain && !troop.CanMove && !troop.IsStatic)
                StopMove(troop);
            DispatchEvent(MEventType.HeroDie, hero);
        }
        _unitsAIProxy.StopFight(hero);
        _roleProxy.RoleDie(hero, removeImmediate);
        TellFormationChange(troop, before);

        if (troop.IsDead && troop.DeathTime == fix.Zero)
            Die(troop, removeImmediate);
    }

    private void Die(TroopData troop, bool removeImmediate)
    {
        StopMove(troop);
        RemoveBeast(troop, removeImmediate);
        RemoveAllFollowers(troop, removeImmediate);
        if (troop.IsMine)
            DispatchEvent(MEventType.RemoveNearbyEnemyHead);
        troop.DeathTime = _stageProxy.Time;
        _soldierSpawner.TroopDie(troop);
    }

    public void RemoveBeast(TroopData troop, bool removeImmediate)
    {
        if (troop.Beast is not { } beast)
            return;
        beast.Hp = fix.Zero;
        RoleDie(beast, false, removeImmediate);
    }

    public void RemoveAllFollowers(TroopData troop, bool removeImmediate)
    {
        for (int i = troop.Followers.Count - 1; i >= 0; i--)
        {
            RoleData follower = troop.Followers[i];
            follower.Hp = fix.Zero;
            RoleDie(follower, false, removeImmediate);
        }
    }

    /// <summary>Kills up to so many followers, from those in front.</summary>
    public void RemoveSoldierForTowerDefence(TroopData troop, int num)
    {
        for (int i = int.Min(num, troop.Followers.Count) - 1; i >= 0; i--)
        {
            // One death may have brought others.
            if (i >= troop.Followers.Count)
                continue;
            _fightProxy.Calculator.TakeDamage(
                troop.Followers[i], fix.MaxValue, null, FightCalculator.DamageType.Skill, false, true,
                OtherDamageType.None, 0, null, false);
        }
    }

    /// <summary>Takes a troop out of every module.</summary>
    public void RemoveTroop(TroopData troop)
    {
        if (!_manager.HasTroop(troop))
        {
            Log.Error("Remove a troop that does not exist");
            return;
        }
        foreach (HeroData hero in troop.MercenaryDic.Values)
            _roleProxy.RemoveLeader(hero);
        for (int i = troop.Teammate.Count - 1; i >= 0; i--)
        {
            TroopData teammate = troop.Teammate[i];
            teammate.Teammate.Remove(troop);
            if (teammate.Captain == troop)
                teammate.Captain = null;
        }

        _groupAdapterProxy.RemoveGroup(troop);
        _unitsAIProxy.RemoveGroup(troop);
        _wildMonsterAI.RemoveGroup(troop);
        _passiveSkill.RemoveTroop(troop);
        _skillProxy.RemoveSkill(troop, AllSkillSlots);
        _buffProxy.RemoveBuff(troop);
        _safeArea.RemoveGroup(troop);
        _roleProxy.HpRegenerator.RemoveTroop(troop);
        _roleProxy.AngerRegenerator.RemoveTroop(troop);

        ExitFightState(troop);
        StopMove(troop);
        StopChasing(troop);
        _troopsAI.RemoveAI(troop);
        _manager.RemoveTroop(troop);
    }

    public void RemoveAliveTroop(TroopData troop)
    {
        for (int i = troop.Leaders.Count - 1; i >= 0; i--)
        {
            var hero = (HeroData)troop.Leaders[i];
            hero.Hp = fix.Zero;
            HeroDie(hero, true);
        }
        RemoveTroop(troop);
    }

    public void RemoveAllAliveTroops()
    {
        _fightProxy.StopFight(null);
        for (int i = _manager.Troops.Count - 1; i >= 0; i--)
            RemoveAliveTroop(_manager.Troops[i]);
    }
}
