/*
 * Passes passive skills on to handlers that act over time or on events. StartHandlers builds the
 * handlers and has to run before anything else here, since the fields are null until then.
 * AddHeroSkill and AddSoldier register what a unit brings, StepHandlers drives the timed handlers,
 * and changes of health or of soldier counts reach the others as calls. RemoveHero and
 * RemoveSoldier undo registrations when a unit goes, both in the handlers and in the manager's
 * stores.
 */
namespace CSCommon.PassiveSkill;

/// <summary>What passive skills do over time and on events, each kind in a handler of its own.</summary>
public partial class PassiveSkillProxy
{
    private PassiveBuffHandler _buffHandler = null!;
    private PassiveRandomBuffHandler _randomBuffHandler = null!;
    private PassiveRecruitHandler _recruitHandler = null!;
    private PassiveRecoveryHpHandler _passiveRecoveryHpHandler = null!;
    private PassiveAuraHandler _passiveAuraHandler = null!;
    private SoldierToPropertyHandler _soldierToProperty = null!;
    private HpChangePropertyHandler _hpChangeProperty = null!;

    /// <summary>
    /// The soldier has to be in its troop's list by now, because the handler reads the count from
    /// there and not from this call.
    /// </summary>
    public void AddSoldier(SoldierData soldier)
    {
        _soldierToProperty.SoldierCountChange(soldier);
        if (soldier.Group != null)
            AddPassiveRecoveryHp(soldier.Group, soldier, soldier.PassiveSkillId);
    }

    /// <summary>The soldier has left its troop already.</summary>
    public void RemoveSoldier(SoldierData soldier)
    {
        _passiveRecoveryHpHandler.RemoveRecoveryHpInfo(soldier);
        // The soldier's Group must still name the troop it left: the handler finds the heroes
        // concerned by it, while the count comes from the troop's list, which is already one
        // shorter.
        _soldierToProperty.SoldierCountChange(soldier);
    }

    public void RemoveHero(HeroData hero)
    {
        // Impacts are stored under the group, so call this while the hero still belongs to it;
        // without a group this step is passed over.
        if (hero.Group != null)
            _passiveImpact.Manager.RemovePassiveImpact(hero.Group, hero);
        _buffHandler.RemoveBuff(hero);
        _randomBuffHandler.RemoveBuff(hero);
        _recruitHandler.RemoveRecruit(hero);
        _soldierToProperty.Remove(hero);
        RemoveAura(hero);
        Manager.RemoveSplitBullet(hero);
        Manager.RemoveEnhancedAttack(hero);
        Manager.RemoveEnhancedSkill(hero);
        Manager.RemoveBuffTime(hero);
        Manager.RemoveHeroToDamage(hero);
    }

    public void AddRecruit(HeroData hero, PassiveSkillData.RecruitInfo? recruit) => _recruitHandler.AddRecruitInfo(hero, recruit);

    public void AddHpChangeProperty(BuffData buff) => _hpChangeProperty.Add(buff);

    public void RemoveHpChangeProperty(BuffData buff) => _hpChangeProperty.Remove(buff);

    public void RoleHpChanged(RoleData role) => _hpChangeProperty.RoleHpChanged(role);

    private void AddHeroSkill(TroopData troop, HeroData hero, PassiveSkillData skill)
    {
        _buffHandler.AddBuff(hero, skill);
        _randomBuffHandler.AddBuff(hero, skill);
        _passiveAuraHandler.HandleAura(troop, hero, skill);
        AddRecruit(hero, skill.Recruit);
        _soldierToProperty.Add(hero, skill.SoldierToProperty);
        // These three are added straight to the hero, so applying the same skill twice counts it
        // twice.
        hero.IncDamageToSoldier += skill.IncDamageToSoldier;
        hero.HpRecovery += skill.HpRecovery;
        hero.SoldierUpLimit += skill.SoldierUpLimit;
    }

    private void AddPassiveRecoveryHp(GroupData group, RoleData role, List<int> skillIds)
    {
        // Works from the soldier's own id list, where heroes get their impacts through
        // AddPassiveSkill. Impacts are added whether or not the skill also restores health.
        for (int i = 0; i < skillIds.Count; i++)
        {
            PassiveSkillData? skill = Manager.GetPassiveSkill(skillIds[i]);
            if (skill == null)
                continue;
            if (skill.RecoveryHp != null)
                _passiveRecoveryHpHandler.AddRecoveryHpInfo(role, skill.RecoveryHp, Manager.HasTag(role, skill.Tag));
            _passiveImpact.Manager.AddPassiveImpact(group, role, skill.Impacts, null, null);
        }
    }

    private void RemoveAura(HeroData hero)
    {
        // The flag is read again before each skill, so the loop stops as soon as it is false, and
        // a hero without an aura costs no lookups.
        for (int i = 0; hero.IsHaveAura && i < hero.PassiveSkillId.Count; i++)
        {
            PassiveSkillData? skill = Manager.GetPassiveSkill(hero.PassiveSkillId[i]);
            if (skill != null)
                _passiveAuraHandler.RemoveAura(hero, skill);
        }
    }

    /// <summary>
    /// Needs _passiveImpact, which the recovery handler receives here and keeps, so Start has to
    /// fetch that proxy first.
    /// </summary>
    private void StartHandlers()
    {
        BuffProxy buff = RetrieveProxy<BuffProxy>();
        _buffHandler = new PassiveBuffHandler(buff);
        _randomBuffHandler = new PassiveRandomBuffHandler(buff);
        _recruitHandler = new PassiveRecruitHandler(RetrieveProxy<SoldierSpawnerProxy>());
        _passiveRecoveryHpHandler = new PassiveRecoveryHpHandler(RetrieveProxy<FightProxy>(), _passiveImpact, RetrieveProxy<EffectProxy>());
        _passiveAuraHandler = new PassiveAuraHandler(buff);
        _soldierToProperty = new SoldierToPropertyHandler(buff.PropertyHandler);
        _hpChangeProperty = new HpChangePropertyHandler(buff.PropertyHandler);
    }

    /// <summary>
    /// Only handlers that run on time are stepped. Auras and the two property handlers act when
    /// they are called, so they have no turn here. The order is part of the simulation's outcome:
    /// keep it the same for everyone who computes the battle.
    /// </summary>
    private void StepHandlers(fix deltaTime)
    {
        _buffHandler.Update(deltaTime);
        _randomBuffHandler.Update(deltaTime);
        _recruitHandler.Update(deltaTime);
        _passiveRecoveryHpHandler.Update(deltaTime);
    }

    private void ClearHandlers()
    {
        _buffHandler.Clear();
        _randomBuffHandler.Clear();
        _recruitHandler.Clear();
        _soldierToProperty.Clear();
        _hpChangeProperty.Clear();
        _passiveRecoveryHpHandler.Clear();
    }
}
