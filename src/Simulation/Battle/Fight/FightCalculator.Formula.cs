using TriggerEnum = CSCommon.PassiveImpact.Data.PassiveImpactData.TriggerEnum;

namespace CSCommon.Fight;

// From the numbers of a hit to an amount of damage. The order of the sums and products is part of the battle: they saturate.
public partial class FightCalculator
{
    // No reduction takes more than nine tenths.
    private static readonly fix LeastFactor = MathUtils.ZeroOne;

    public fix CalculateDamage(RoleData attacker, RoleData target, SkillData skill, OtherDamageType damageType)
    {
        fix inc = _incDamage;
        fix dec = Reduction(attacker, target, skill);
        if (target.IsHero)
            inc += attacker.Attribute.IncDamageToHero;
        else if (target is MonsterData { Category: MonsterData.MonsterEnum.Boss })
            inc += attacker.Attribute.IncDamageToBoss;
        GetSuppressionDecDamage(attacker, target, ref dec, out fix burn, out fix curse);
        if (damageType == OtherDamageType.Curse)
        {
            inc += attacker.Attribute.CurseIncDamage;
            dec += target.Attribute.CurseDecDamage + curse;
        }
        else if (damageType == OtherDamageType.Burn)
        {
            inc += attacker.Attribute.BurnIncDamage;
            dec += target.Attribute.BurnDecDamage + burn;
        }
        if (target.BurnBuffCount >= 1)
        {
            inc += attacker.Attribute.BeBurnIncDamage;
            inc += attacker.Attribute.BurnBuffsIncDamage * int.Min(target.BurnBuffCount, _maxBurnBuffLayers);
        }
        if (target.IsHasControllerBuff)
            inc += attacker.Attribute.ControlledIncDamage;
        SuppressionIncDamage(ref inc, attacker, target);

        fix career = _attackerCareer?.GetDamageFactor(target.Career) ?? fix.One;
        fix finalInc = attacker.Attribute.FinalIncDamage;
        ReportHurt(attacker, target, inc, finalInc, career);

        fix damage = _damage * AtLeast(LeastFactor, fix.One + inc - dec);
        damage *= AtLeast(LeastFactor, fix.One + finalInc - target.Attribute.FinalDecDamage);
        damage *= career;
        damage *= ArmorFactor(attacker, target);
        damage *= HeroAndSoldierFactor(attacker, target);
        return AgainstMonsters(attacker, target, damage);
    }

    private fix Reduction(RoleData attacker, RoleData target, SkillData skill)
    {
        Properties defence = target.Attribute;
        fix dec = defence.DecDamage;
        if (skill.IsChaseDamage)
            dec += defence.AttackDecDamage + defence.DecDamageFromChase;
        else if (skill.DamageSubType == SkillData.AttackSubType.Attack)
            dec += defence.AttackDecDamage;
        else if (skill.DamageSubType == SkillData.AttackSubType.Skill)
            dec += defence.SkillDecDamage + ExtraSkillDecDamage(target);
        dec += attacker.IsHero ? defence.DecDamageFromHero : defence.DecDamageFromSoldier;
        if (attacker.BurnBuffCount >= 1)
            dec += defence.BeBurnDecDamage;
        fix heroes = _passiveSkill.GetHeroToDecDamage(target);
        return heroes > fix.Zero ? dec + heroes : dec;
    }

    // What the attacker would do to an unprotected target. Only here the countries count. Tower defence counts what is lost.
    private void ReportHurt(RoleData attacker, RoleData target, fix inc, fix finalInc, fix career)
    {
        if (_stageProxy.IsTowerDefence)
            return;
        fix hurt = _damage * AtLeast(LeastFactor, fix.One + inc);
        hurt *= AtLeast(LeastFactor, fix.One + finalInc);
        hurt *= career;
        hurt *= _roleProxy.Manager.GetCountryRefrainDamage(target.Country);
        _fightProxy.Recorder.TakeHurt(attacker, target, fix.FloorToInt(hurt));
    }

    private fix ArmorFactor(RoleData attacker, RoleData target)
    {
        fix pierce = AtLeast(fix.Zero, attacker.Attribute.ArmorPiercing - target.Attribute.ArmorPiercingDec);
        fix armor = target.Attribute.Armor * (fix.One + _targetArmor - pierce);
        return fix.One / (fix.One + AtLeast(_armorFactor[1], armor) * _armorFactor[0]);
    }

    private static fix HeroAndSoldierFactor(RoleData attacker, RoleData target)
    {
        if (!attacker.IsHero && target is HeroData struck)
            return fix.One - struck.DecSoldierDamage;
        if (attacker is HeroData striker && target.IsSoldier)
            return fix.One + striker.IncDamageToSoldier;
        return fix.One;
    }

    private fix AgainstMonsters(RoleData attacker, RoleData target, fix damage)
    {
        if (attacker.Group is not TroopData troop || target.Group is not { Type: GroupData.TypeEnum.Monster })
            return damage;
        if (troop.HitMonsterDamage > fix.Zero)
            damage *= fix.One + troop.HitMonsterDamage;
        if (_stageProxy.Mode.StageFeature is { } feature && feature.DamageToMonster != fix.Zero)
            damage *= feature.DamageToMonster;
        return damage;
    }

    /// <summary>What passive effects of the target take off a skill's damage.</summary>
    public fix ExtraSkillDecDamage(RoleData target)
    {
        fix reduction = fix.Zero;
        List<PassiveImpactData> impacts = _impactListPool.Create();
        if (_passiveImpact.TestTrigger(target.Group, target, target, TriggerEnum.HurtFromSkill, impacts, 0)
            && _passiveImpact.FilterProperty(impacts, PassiveImpactData.TargetEnum.Trigger) is { } own)
        {
            reduction = own.SkillDecDamage;
        }
        _impactListPool.Release(impacts);
        return reduction;
    }

    /// <summary>The bonus that the target's formation has while it suppresses that of the attacker.</summary>
    public fix GetSuppressionProperty(RoleData attacker, RoleData target, Properties.Property property) =>
        SuppressionOf(target, attacker)?[property] ?? fix.Zero;

    public void GetSuppressionDecDamage(RoleData attacker, RoleData target, ref fix decDamage, out fix burn, out fix curse)
    {
        burn = fix.Zero;
        curse = fix.Zero;
        if (SuppressionOf(target, attacker) is not { } suppression)
            return;
        decDamage += suppression.DecDamage;
        burn = suppression.BurnDecDamage;
        curse = suppression.CurseDecDamage;
    }

    public void SuppressionIncDamage(ref fix incDamage, RoleData attacker, RoleData target)
    {
        if (SuppressionOf(attacker, target) is { } suppression)
            incDamage += suppression.IncDamage;
    }

    private Properties? SuppressionOf(RoleData role, RoleData other)
    {
        if (role.Group is not TroopData { FormationId: not 0 } troop || other.Group is not TroopData { FormationId: not 0 } suppressed)
            return null;
        return _troopsProxy.Manager.IsSuppression(troop.FormationId, suppressed.FormationId) ? troop.Suppression : null;
    }

    private static fix AtLeast(fix least, fix value) => value > least ? value : least;
}
