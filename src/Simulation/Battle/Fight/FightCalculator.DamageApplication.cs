using TriggerEnum = CSCommon.PassiveImpact.Data.PassiveImpactData.TriggerEnum;

namespace CSCommon.Fight;

// The only way by which damage and heals reach hit points.
public partial class FightCalculator
{
    /// <summary>Who carries it can't be harmed by bullets.</summary>
    private const byte ImmunityTrajectoryMonster = 103;

    public void TakeDamage(
        RoleData target, fix damage, RoleData? attacker, DamageType damageType, bool isCritical, bool isTrueDamage,
        OtherDamageType otherDamageType, int sourceId, BulletBase? bullet, bool maskRoleHurt) =>
        TakeDamage(TakeDamageParams.CreateDamage(target, damage, attacker)
            .WithDamageType(damageType)
            .AsCritical(isCritical)
            .AsTrueDamage(isTrueDamage)
            .WithOtherDamageType(otherDamageType)
            .WithSourceId(sourceId)
            .WithBullet(bullet)
            .WithMaskedHurt(maskRoleHurt));

    public void TakeDamage(TakeDamageParams record)
    {
        try
        {
            Apply(record);
        }
        finally
        {
            record.Release();
        }
    }

    private void Apply(TakeDamageParams record)
    {
        RoleData target = record.Target;
        RoleData? attacker = record.Attacker;
        if (_stageProxy.GameState.IsFinished || target.IsDead)
            return;
        if (attacker != null && attacker.TDDefendPointIdx != -1 && attacker.TDDefendPointIdx == target.WayIndex)
            attacker.TDDefendPointIdx = -1;
        if (IsProtected(target))
        {
            ShowRoleHurt(attacker, target, record.IsCritical, record.DamageType, fix.Zero, false);
            return;
        }
        fix damage = record.Damage;
        if (record.IsTrueDamage ? damage < fix.One : !PassShields(record, ref damage))
            return;

        if (target.Group is TroopData { FoldMode: true })
            damage *= 2;
        damage += record.FixedDamage;
        damage = LockHp(attacker, target, damage);
        damage = LockDamage(target, damage);
        if (record.OtherDamageType != OtherDamageType.AverageDamage)
            damage = SpecialDecDamage(target, damage);
        if (!record.IsTrueDamage)
            damage = FinalDecDamage(target, damage);
        LoseHp(record, damage);
        if (target.IsDead)
            Die(attacker, target, record.Bullet);
    }

    private bool IsProtected(RoleData target) =>
        target.IsInvincible || target.Group is { IsInvincible: true }
        || (GmTools.IsInvincible && !_stageProxy.IsShared && target.Group is { IsMine: true });

    /// <returns>False when nothing is left to lose hit points by.</returns>
    private bool PassShields(TakeDamageParams record, ref fix damage)
    {
        RoleData target = record.Target;
        fix absorbed = fix.Zero;
        if (!CalculateCountShield(target, ref damage))
        {
            fix rest = CalculateBuffShield(target, damage);
            absorbed = damage - rest;
            damage = rest;
            ShowShieldDamage(record.Attacker, target, absorbed);
        }
        if (record.Bullet is { Data.Skill.IgnoreTrajectoryMonster: false } && TagData.Contains(target.TagData, ImmunityTrajectoryMonster))
        {
            damage = fix.Zero;
            ShowHpChange(MEventType.DamageType.CountShield, null, target, 0);
        }
        if (damage < fix.One)
        {
            _fightProxy.Recorder.TakeDamage(record.Attacker, target, fix.FloorToInt(absorbed));
            if (absorbed != fix.Zero)
                UpdatePower(target);
            return false;
        }
        UsePendingFactors(record.Attacker, target, ref damage);
        return true;
    }

    private void UsePendingFactors(RoleData? attacker, RoleData target, ref fix damage)
    {
        if (target.DeBuffExtraDamageFactor > fix.Zero)
        {
            damage *= target.DeBuffExtraDamageFactor;
            target.DeBuffExtraDamageFactor = fix.Zero;
        }
        if (attacker != null && attacker.AddDamageFactor > fix.One)
        {
            damage *= attacker.AddDamageFactor;
            attacker.AddDamageFactor = fix.One;
        }
        _passiveImpact.TestTrigger(target.Group, target, null, TriggerEnum.BeforeDamage);
        if (target.DecDamageFactor != fix.One)
        {
            damage *= target.DecDamageFactor;
            target.DecDamageFactor = fix.One;
        }
    }

    private void LoseHp(TakeDamageParams record, fix damage)
    {
        RoleData target = record.Target;
        RoleData? attacker = record.Attacker;
        fix hpBefore = target.Hp;
        target.Hp = hpBefore - damage;
        UpdatePower(target);
        _passiveSkill.RoleHpChanged(target);
        _fightProxy.HurtToAnger(target, damage);

        int lost = fix.FloorToInt(hpBefore - target.Hp);
        // Attacks and skills have told already what they would do to an unprotected target.
        if (record.DamageType is DamageType.None or DamageType.Poison || _stageProxy.IsTowerDefence)
            _fightProxy.Recorder.TakeHurt(attacker, target, lost);
        target.Group?.RecordDamage(attacker?.Group, _stageProxy.Time, damage);
        _fightProxy.Recorder.TakeDamage(attacker, target, lost);
        ShowRoleHurt(attacker, target, record.IsCritical, record.DamageType, damage, record.MaskRoleHurt);
        TellHp(target);
        if (target.Group is TroopData troop)
            _roleProxy.HpRegenerator.Reset(troop);
    }

    /// <summary>Takes a sum from the units of a list, the last one first. Each pays its full share, also when less is left.</summary>
    /// <returns>What is left of the sum; it may be below 0.</returns>
    public fix TakeDamageToRoleList(RoleData attacker, List<RoleData> list, fix averageDamage, fix damageTotal, out bool isAllDead)
    {
        isAllDead = true;
        if (damageTotal < fix.One)
            return damageTotal;
        for (int i = list.Count - 1; i >= 0 && damageTotal >= fix.One; i--)
        {
            // A death may take others with it.
            if (i >= list.Count || list[i].IsDead)
                continue;
            isAllDead = false;
            RoleData role = list[i];
            fix damage = role.Hp < averageDamage ? role.Hp : averageDamage;
            TakeDamage(role, damage, attacker, DamageType.Skill, false, true, OtherDamageType.AverageDamage, 0, null, false);
            damageTotal -= damage;
        }
        return damageTotal;
    }

    /// <summary>For living units: whether the target is dead is not looked at.</summary>
    public void TakeHeal(RoleData target, fix hp, RoleData? attacker, bool forceShowText)
    {
        if (_stageProxy.GameState.IsFinished || target.Hp == target.MaxHp || target is { IsDead: true, DisableDeath: true })
            return;
        fix factor = fix.One + (attacker?.Attribute.CureInc ?? fix.Zero) + target.Attribute.BeCureInc;
        fix before = target.Hp;
        target.Hp = before + AtLeast(fix.Zero, hp * factor * (fix.One - target.Attribute.BeCureDec));
        _passiveSkill.RoleHpChanged(target);
        UpdatePower(target);
        fix gained = target.Hp - before;
        _fightProxy.Recorder.TakeHeal(attacker, target, fix.FloorToInt(gained));
        ShowRoleHeal(attacker, target, gained, forceShowText);
        TellHp(target);
    }

    private void UpdatePower(RoleData role)
    {
        if (role.Group is { } group)
            _groupAdapterProxy.UpdateGroupPower(group, false);
    }

    private void TellHp(RoleData role)
    {
        if (role.IsHero || role is MonsterData { ShowHp: true })
            _roleProxy.DispatchEvent(MEventType.UpdateHp, role);
    }
}
