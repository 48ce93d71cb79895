namespace CSCommon.Rogue.Effects;

// What each attribute means for what it belongs to.
public sealed partial class ChangeRogueAttributeEffect
{
    private void ApplyBulletEmitter(FightBase fight, int count)
    {
        if (fight.BulletEmitter is not { } emitter || fight.Attacker != _attached || !RogueUtils.MatchId(_matchIds, fight.Skill.Id))
            return;
        fix amount = _value * count;
        switch (_attribute)
        {
            case RogueAttribute.BulletEmitter_TimesAdd:
                emitter.TimesAdd += fix.FloorToInt(amount);
                break;
            case RogueAttribute.BulletEmitter_EmmitCountAdd:
                emitter.EmmitCountAdd += fix.FloorToInt(amount);
                break;
            case RogueAttribute.BulletEmitter_CdDecMul:
                emitter.CdDecMul += amount;
                break;
            case RogueAttribute.BulletEmitter_IntervalAdd:
                emitter.IntervalAdd += amount;
                break;
        }
    }

    private void ApplyBullet(BulletBase bullet, int count)
    {
        BulletData data = bullet.Data;
        if (data.Owner != _attached || !RogueUtils.MatchId(_matchIds, data.SerialNumber))
            return;
        fix amount = _value * count;
        switch (_attribute)
        {
            case RogueAttribute.BulletBase_RadiusIncMul:
                bullet.RadiusIncMul += amount;
                break;
            case RogueAttribute.BulletBase_IncDamage:
                bullet.IncDamage += amount;
                break;
            case RogueAttribute.BulletBase_LifetimeIncMul:
                bullet.LifetimeIncMul += amount;
                break;
            case RogueAttribute.BulletData_SpeedIncMul:
                data.SpeedIncMul += amount;
                break;
            case RogueAttribute.BulletData_ChangePassiveImpacts:
                ChangePassiveImpacts(data);
                break;
            case RogueAttribute.BulletData_ExtParamsAdd:
                AddExtParams(data);
                break;
        }
    }

    /// <summary>Ids to add, and below zero those to take away.</summary>
    private void ChangePassiveImpacts(BulletData data)
    {
        if (!StringUtils.Parse(_stringValue, out int[]? changes, ','))
            return;
        List<int> impacts = [.. data.PassiveImpacts ?? []];
        foreach (int id in changes!)
        {
            if (id < 0)
                impacts.Remove(-id);
            else if (id > 0 && !impacts.Contains(id))
                impacts.Add(id);
        }
        data.PassiveImpactsOverride = [.. impacts];
    }

    private void AddExtParams(BulletData data)
    {
        fix[] added = RogueUtils.ConfigToFixArray(_stringValue, ',');
        if (data.ExtParamsAdd is { } present)
        {
            if (present.Length != added.Length)
                return;
            for (int i = 0; i < added.Length; i++)
                added[i] += present[i];
        }
        data.ExtParamsAdd = added;
    }

    private void ApplyBuff(BuffData buff, int count)
    {
        uint? source = _aimTarget == TargetEnum.They ? buff.SourceRole : buff.OwnerRole?.Id;
        if (_attached == null || source != _attached.Id || !RogueUtils.MatchId(_matchIds, buff.Id))
            return;
        fix amount = _value * count;
        switch (_attribute)
        {
            case RogueAttribute.BuffData_DamageAdd:
                buff.ValueAdd += amount;
                break;
            case RogueAttribute.BuffData_DamageIncMul:
                buff.ValueIncAdd += amount;
                break;
            case RogueAttribute.BuffData_DurationIncMul:
                buff.DurationIncMul += amount;
                buff.LifeTime *= fix.One + amount;
                break;
            case RogueAttribute.BuffData_ReplaceEffectIdForRole:
                buff.EffectsForRoleOverride = [fix.FloorToInt(_value)];
                break;
            case RogueAttribute.BuffData_PropertyIncMul:
                buff.PropertyIncMul = fix.FloorToInt(amount);
                break;
        }
    }

    private void ApplySkillData(RoleData? role, SkillData skill, int count)
    {
        if (_attached == null || role != _attached || !RogueUtils.MatchId(_matchIds, skill.Id))
            return;
        fix amount = _value * count;
        switch (_attribute)
        {
            case RogueAttribute.SkillData_FinalCdDecMul:
                skill.CdDecMul += amount;
                break;
            case RogueAttribute.SkillData_DamageFactorIncMul:
                skill.DamageFactorIncMul += amount;
                break;
            case RogueAttribute.SkillData_GuideTimeIncMul:
                skill.GuideTimeIncMul += amount;
                break;
            case RogueAttribute.SkillData_HitTimeIncMul:
                AddHitTime(skill);
                break;
            case RogueAttribute.SkillData_AttackRangeAdd:
                AddAttackRange(skill);
                break;
            case RogueAttribute.SkillData_ReplaceAtkEffect:
                skill.AttackEffectOverride = EffectArgs.ListOfInts(_stringValue);
                break;
            case RogueAttribute.SkillData_AttackAnimTimesIncMul:
                skill.AttackAnimTimesIncMul = fix.FloorToInt(_value);
                break;
            case RogueAttribute.SkillData_AddSelfBuff:
                skill.SelfBuffExtra = ParseBuffs();
                break;
            case RogueAttribute.SkillData_AddTargetBuff:
                skill.TargetBuffExtra = ParseBuffs();
                break;
            case RogueAttribute.SkillData_IncSummonTime:
                skill.IncSummonTime += amount;
                break;
            case RogueAttribute.SkillData_TargetCountAdd:
                skill.TargetCountAdd += fix.FloorToInt(amount);
                break;
            case RogueAttribute.SkillData_IncSummonCount:
                skill.IncSummonCount += fix.FloorToInt(amount);
                break;
            // The skill keeps these two in single precision; the sum is made in fixed-point numbers.
            case RogueAttribute.SkillData_IncAngle:
                skill.AngleIncMul = (fix)skill.AngleIncMul + amount;
                break;
            case RogueAttribute.SkillData_IncInitAngle:
                skill.InitAngleIncMul = (fix)skill.InitAngleIncMul + amount;
                break;
        }
    }

    private void AddHitTime(SkillData skill)
    {
        if (!SkillData.ParseHitInfo(RogueUtils.ConfigToFixArray(_stringValue, ','), out SkillData.HitInfo? added, skill.HitTime?.HitType))
            return;
        if (skill.HitTimeIncMul is { } present)
        {
            added!.StartTime += present.StartTime;
            added.Duration += present.Duration;
            added.Time += present.Time;
        }
        skill.HitTimeIncMul = added;
    }

    private void AddAttackRange(SkillData skill)
    {
        fix[] values = RogueUtils.ConfigToFixArray(_stringValue, ',');
        if (!SkillData.ParseAttackRangeInfo(values, out SkillData.AttackRangeInfo? added, skill.RangeType))
            return;
        if (skill.AttackRangeIncMul is { } present)
        {
            added!.Radius += present.Radius;
            added.Radians += present.Radians;
            added.Width += present.Width;
            added.Height += present.Height;
        }
        skill.AttackRangeIncMul = added;
    }

    private List<SkillData.BuffInfo>? ParseBuffs()
    {
        if (!SkillData.TryParseBuffInfo(EffectArgs.ListOfInts(_stringValue), out List<SkillData.BuffInfo>? buffs))
            Log.Error("failed to parse buff info: " + _stringValue);
        return buffs;
    }

    private void ApplyRole(RoleData role, int count)
    {
        if (_attribute == RogueAttribute.RoleData_AddExtraCaseTime && role is HeroData hero && RogueUtils.MatchId(_matchIds, role.SerialNumber))
            hero.ExtraNormalAtkCastTimes += fix.FloorToInt(_value * count);
    }
}
