using TriggerEnum = CSCommon.PassiveImpact.Data.PassiveImpactData.TriggerEnum;

namespace CSCommon.Fight;

// Whom a hit reaches, in which order, and what each of them suffers besides the damage.
public partial class FightCalculator
{
    private readonly List<SkillData.RandomBuffInfoItem> _randomBuffs = [];

    // The first unit hit of each group, by rising group id: group-wide buffs come once for each group.
    private readonly List<RoleData> _buffTarget = [];
    private readonly List<RoleData> _randomBuffTarget = [];

    /// <summary>The hit of a fight or bullet at a point.</summary>
    /// <returns>Whether it reached anybody; who evades it was reached.</returns>
    public bool HitRole(FightDamage fight, RoleData attacker, SkillData skill, fix3 position, fix distance, BulletBase? bullet)
    {
        if (skill.TargetType == SkillData.TargetEnum.AverageDamage)
        {
            if (attacker.Target is { } target)
                AddTargetBuffs(attacker, target, skill);
            HitAverageDamage(attacker, skill);
            return true;
        }
        ReadDamage(fight, skill, bullet?.Data.Reduction ?? fix.One, attacker);
        return IsSingleTarget(skill, bullet)
            ? HitSingleTargetHandler(attacker, skill, position, distance, bullet)
            : HitMultiTargetHandler(attacker, skill, position, distance, bullet);
    }

    /// <summary>The hit of a fight on one unit, wherever that stands.</summary>
    public void HitSingleTarget(FightDamage fight, RoleData attacker, SkillData skill, RoleData target, fix3 hitPoint)
    {
        ReadDamage(fight, skill, fix.One, attacker);
        if (!HitRole(attacker, target, skill, null))
            return;
        KnockBack(attacker, skill, hitPoint, target);
        AddTargetBuffs(attacker, target, skill);
        AddRandomTargetBuffs(attacker, target, skill);
    }

    public void HitSingleTargetNoAddBuff(FightDamage fight, RoleData attacker, SkillData skill, RoleData target, fix3 hitPoint)
    {
        ReadDamage(fight, skill, fix.One, attacker);
        if (HitRole(attacker, target, skill, null))
            KnockBack(attacker, skill, hitPoint, target);
    }

    /// <summary>One unit is hit, with the numbers that were read last.</summary>
    /// <returns>False for the dead, and for whom the bullet has hit before.</returns>
    public bool HitRole(RoleData attacker, RoleData? target, SkillData skill, BulletBase? bullet)
    {
        if (target is not { IsDead: false })
            return false;
        if (bullet != null)
        {
            if (bullet.HitTargets.Contains(target))
                return false;
            bullet.HitTargets.Add(target);
            _effectProxy.AddEffect(target, bullet.Data.HitEffect);
        }
        else if (skill.HurtEffect != null)
        {
            _effectProxy.AddEffect(target, skill.HurtEffect, target.Position);
        }

        if (skill.Type == SkillData.TypeEnum.Hit)
            Hurt(attacker, target, skill, bullet);
        else if (skill.Type == SkillData.TypeEnum.Heal)
            Heal(attacker, target, skill, bullet);
        return true;
    }

    /// <summary>Refills the list with the units that the skill would reach; nobody leaves it as it is.</summary>
    public void TestHit(RoleData attacker, SkillData skill, fix3 position, fix distance, List<RoleData> result)
    {
        if (!FindUnits(skill.Type == SkillData.TypeEnum.Heal, attacker, skill, position, distance, null, false, FindAllType.None))
            return;
        result.Clear();
        for (int i = 0; i < _queryList.Count; i++)
            result.Add(_queryList[i].Role);
    }

    /// <summary>The units that the skill would reach, until the next search.</summary>
    public ObjectPool<NearestRole> GetTargetHandler(
        RoleData attacker, SkillData skill, fix3 position, fix distance, BulletBase? bullet)
    {
        if (!FindUnits(skill.Type == SkillData.TypeEnum.Heal, attacker, skill, position, distance, bullet?.HitTargets, false, FindAllType.None))
            _queryList.Clear();
        return _queryList;
    }

    // Straight and parabolic bullets strike whom they meet.
    private static bool IsSingleTarget(SkillData skill, BulletBase? bullet)
    {
        if (skill.SkillType == SkillData.SkillFightType.electrictRing)
            return true;
        return skill.TargetCount == 1 && !skill.CircleTarget
            && bullet?.Data.Trajectory is not (BulletData.TrajectoryEnum.StraightLine or BulletData.TrajectoryEnum.ParabolaLine);
    }

    private bool HitSingleTargetHandler(RoleData attacker, SkillData skill, fix3 position, fix distance, BulletBase? bullet)
    {
        RoleData? target = bullet != null ? bullet.Data.Target : attacker.Target;
        if (target is not { IsDead: false } || (distance > fix.Zero && FightMath.IsOutOfRange(position, target, distance)))
        {
            ShowFreeEffect(attacker, skill, PointAhead(attacker, skill));
            return false;
        }
        if (!HitRole(attacker, target, skill, bullet))
            return false;
        if (bullet != null)
            bullet.HitCount++;
        KnockBack(attacker, skill, position, target);
        ShowLightning(attacker, skill, target);
        AddTargetBuffs(attacker, target, skill);
        AddRandomTargetBuffs(attacker, target, skill);
        return true;
    }

    private bool HitMultiTargetHandler(RoleData attacker, SkillData skill, fix3 position, fix distance, BulletBase? bullet)
    {
        bool isFindAlly = skill.Type == SkillData.TypeEnum.Heal
            || skill.TargetType is SkillData.TargetEnum.Ally or SkillData.TargetEnum.AllyHeroes or SkillData.TargetEnum.AllySolideres;
        FindAllType kind = skill.TargetType switch
        {
            SkillData.TargetEnum.AllyHeroes => FindAllType.Hero,
            SkillData.TargetEnum.AllySolideres => FindAllType.Solider,
            _ => FindAllType.None,
        };
        if (!FindUnits(isFindAlly, attacker, skill, position, distance, bullet?.HitTargets, true, kind))
        {
            bool isParabola = bullet?.Data.Trajectory == BulletData.TrajectoryEnum.ParabolaLine;
            ShowFreeEffect(attacker, skill, isParabola ? position : PointAhead(attacker, skill));
            return false;
        }
        if (skill.Type == SkillData.TypeEnum.None)
            ShowFreeEffect(attacker, skill, position);
        _buffTarget.Clear();
        _randomBuffTarget.Clear();
        skill.GetTargetRandomBuffInfoItem(_buffProxy, _randomBuffs);

        bool isReached = false;
        for (int i = 0; i < _queryList.Count; i++)
        {
            if (bullet != null && bullet.HitTargets.Count >= skill.TargetCount)
                break;
            RoleData target = _queryList[i].Role;
            skill.TargetCountDeclineNum++;
            if (HitRole(attacker, target, skill, bullet))
            {
                isReached = true;
                if (bullet != null)
                    bullet.HitCount++;
            }
            KnockBack(attacker, skill, position, target);
            ShowLightning(attacker, skill, target);
            AddOwnBuffs(attacker, target, skill);
        }
        AddGroupBuffs(attacker, skill);
        return isReached;
    }

    private bool FindUnits(
        bool isFindAlly, RoleData attacker, SkillData skill, fix3 position, fix distance, List<RoleData>? ignored, bool ignoreStealth, FindAllType kind) =>
        attacker.Group != null && _groupAdapterProxy.FindNearestUnits(
            isFindAlly, attacker.Group, skill.TargetCount, position, distance, _queryList, ignored, skill, null, ignoreStealth, kind);

    private void Hurt(RoleData attacker, RoleData target, SkillData skill, BulletBase? bullet)
    {
        target.Attacker = attacker;
        if (!TestHitRate(attacker, target, skill))
        {
            ShowRoleMiss(attacker, target);
            return;
        }
        fix bulletDamage = bullet?.Data.GetDamage(attacker) ?? fix.Zero;
        TriggerEnum reach = skill.DamageType == SkillData.AttackType.Range ? TriggerEnum.Range : TriggerEnum.Melee;
        _passiveImpact.TestTrigger(target.Group, target, null, reach);
        if (bulletDamage > fix.Zero)
        {
            _passiveImpact.TestTrigger(target.Group, target, null, TriggerEnum.TrueDamage);
            TakeDamage(TakeDamageParams.CreateDamage(target, bulletDamage, attacker)
                .WithDamageType(skill.IsNormalAttack ? DamageType.NormalAttack : DamageType.Skill)
                .WithSourceId(skill.Id)
                .WithBullet(bullet)
                .WithFixedDamage(skill.FixedDamage));
        }
        else
        {
            TakeDamage(attacker, target, skill, OtherDamageType.None, bullet, false);
        }
        if (IsFlashSeen(attacker, target))
            _roleProxy.DispatchEvent(MEventType.RoleFlash, target);
        _groupAdapterProxy.HitGroup(attacker.Group, target);
        if (target.Group is { IsDead: true })
            CountFinishedGroup(attacker, skill);
    }

    private bool IsFlashSeen(RoleData attacker, RoleData target) =>
        attacker.Group is { IsObserved: true } || target.Group is { IsObserved: true }
        || (_stageProxy.IsTowerDefence && attacker.Group != null && attacker.Group.Camp == _roleProxy.Manager.MyRole?.Group?.Camp);

    private void Heal(RoleData attacker, RoleData target, SkillData skill, BulletBase? bullet)
    {
        fix factor = bullet != null && bullet.Data.DamageFactor != fix.Zero ? bullet.Data.DamageFactor : skill.DamageFactor;
        fix heal = factor * attacker.Attribute.Damage;
        if (target.Attribute.EnhanceSkillHeal > fix.Zero)
            heal *= fix.One + target.Attribute.EnhanceSkillHeal;
        TakeHeal(target, heal, attacker, false);
    }

    /// <summary>Spreads a share of what the target group has lost over those of it who still live.</summary>
    private void HitAverageDamage(RoleData attacker, SkillData skill)
    {
        if (attacker.Group?.Target is not { } group)
            return;
        fix total = (group.HistoryMaxHp - group.Hp) * _averageDamageFactor;
        bool areFollowersDead = false;
        bool areLeadersDead = false;
        while (!areFollowersDead && !areLeadersDead && total >= fix.One)
        {
            int count = group.Leaders.Count + group.Followers.Count;
            if (count == 0)
                return;
            fix each = fix.Ceiling(total / count);
            total = TakeDamageToRoleList(attacker, group.Followers, each, total, out areFollowersDead);
            total = TakeDamageToRoleList(attacker, group.Leaders, each, total, out areLeadersDead);
        }
        if (attacker.Group.Target is not { IsDead: false })
            CountFinishedGroup(attacker, skill);
    }

    private void CountFinishedGroup(RoleData attacker, SkillData skill)
    {
        if (skill.IsFinishSkill && attacker.Group is { IsMine: true })
            _stageProxy.Statistics.FinishingSkillKill++;
    }
}
