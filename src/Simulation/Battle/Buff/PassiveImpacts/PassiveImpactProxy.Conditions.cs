/*
 * Holds the tests that decide whether a registered effect fires: the id behind the event, the unit
 * it comes from, the cooldown and the list of conditions. IncreaseRecord counts events in the
 * effect's own copy, and the counting conditions compare those counters with the number from the
 * table. An event must therefore be counted before the conditions are checked if it is to count
 * itself. ClearRecord starts the counters again. Checking SameTroop also stores the current
 * target, so the conditions are not a pure question.
 */
using ConditionEnum = CSCommon.PassiveImpact.Data.PassiveImpactData.ConditionEnum;
using TriggerEnum = CSCommon.PassiveImpact.Data.PassiveImpactData.TriggerEnum;

namespace CSCommon.PassiveImpact;

// When an effect fires.
public partial class PassiveImpactProxy
{
    private static readonly fix Hundred = 100;

    /// <param name="role">The unit that it happened to, or the effect's owner.</param>
    public bool CheckCondition(
        GroupData? group, RoleData? role, RoleData? target, BuffData? buff, PassiveImpactData impact, PassiveImpactData.ConditionInfo condition)
    {
        // What the number means depends on the type: a count, a percentage, a career, a kind of
        // buff or a buff id.
        int value = condition.Value;
        // A missing unit, buff or troop makes the condition that needs it fail, and so does an
        // unknown type. Bounds differ: with 25 and a MaxHp of 2000, HpLowerThan holds below 500,
        // TargetHpBiggerThan from 500 on. HasShield wants at least one shield in the list, while
        // HasBuffShield is content with a list that is empty. BuffOverlap wants the exact number:
        // 3 holds with three alike, not with four.
        return condition.Type switch
        {
            ConditionEnum.None => true,
            ConditionEnum.SoldierLowerThan => group is TroopData troop && role is HeroData hero && SoldierPercentage(troop, hero) <= value,
            ConditionEnum.CategoryCount => group is TroopData && group.FollowerCategory.Count >= value,
            ConditionEnum.HasShield => role != null && _buffProxy.Manager.GetShield(role.Id) is { Count: > 0 },
            ConditionEnum.AddSpecificBuff => buff != null && (int)buff.BuffType == value,
            ConditionEnum.AttackTimes => impact.AttackTimes >= value,
            ConditionEnum.SkillTimes => impact.SkillTimes >= value,
            ConditionEnum.AttackOrSkillTimes => impact.AttackOrSkillTimes >= value,
            ConditionEnum.SameTroop => IsSameTroop(group, impact, value),
            ConditionEnum.HitSpecificCareer or ConditionEnum.SpecificCareerHitMe => target != null && (int)target.Career == value,
            ConditionEnum.KillHeroCount => impact.KillHeroCount >= value,
            ConditionEnum.KillSoldierCount => impact.KillSoldierCount >= value,
            ConditionEnum.KillHeroOrSoldierCount => impact.KillHeroOrSoldierCount >= value,
            ConditionEnum.HpLowerThan => role != null && role.Hp < role.MaxHp * value / Hundred,
            ConditionEnum.HasBuffShield => role != null && _buffProxy.Manager.GetShield(role.Id) != null,
            ConditionEnum.TargetBuff => target != null && _buffProxy.Manager.IsContainBuff(target.Id, value),
            ConditionEnum.Fighting => role?.Group is TroopData { IsFightState: true },
            ConditionEnum.TargetTroop => target?.Group != null && role?.Group?.Target == target.Group,
            ConditionEnum.TargetHpBiggerThan => target != null && target.Hp >= target.MaxHp * value / Hundred,
            ConditionEnum.TargetHpLessThanMine => target != null && role != null && target.Hp / target.MaxHp < role.Hp / role.MaxHp,
            ConditionEnum.CriticalTimes => impact.CriticalTimes >= value,
            ConditionEnum.SkillDamageCriticalTimes => impact.SkillDamageCritical >= value,
            ConditionEnum.BuffOverlap => buff != null && CountAlike(buff) is > 0 and var count && count == value,
            ConditionEnum.BulletTotalTimes => impact.BulletHitTimes >= value,
            ConditionEnum.HurtTimes => impact.HurtTimes >= value,
            _ => false,
        };
    }

    /// <summary>
    /// All conditions must hold. The first that fails ends the check, so a SameTroop after it is
    /// not asked and keeps its old target.
    /// </summary>
    private bool CheckConditions(PassiveImpactData impact, GroupData group, RoleData? role, RoleData? target, BuffData? buff)
    {
        if (impact.Condition == null)
            return true;
        foreach (PassiveImpactData.ConditionInfo condition in impact.Condition)
        {
            // An event without a unit is judged by the effect's owner.
            if (!CheckCondition(group, role ?? impact.Owner, target, buff, impact, condition))
                return false;
        }
        return true;
    }

    private static bool CheckTriggerTargetId(PassiveImpactData impact, BuffData? buff, BulletData? bullet, int triggerId)
    {
        if (impact.TriggerTargetId is not { Length: > 0 })
            return true;
        // An explicit id goes before that of the buff, and the buff's before the bullet's.
        int id = triggerId != 0 ? triggerId : buff?.Id ?? bullet?.Id ?? 0;
        // An event with neither an id nor a buff or bullet behind it can't match an effect that
        // asks for ids.
        return (id != 0 || buff != null || bullet != null) && RogueUtils.MatchId(impact.TriggerTargetId, id);
    }

    private static bool CheckSource(PassiveImpactData impact, RoleData? role)
    {
        if (impact.Source == PassiveImpactData.SourceEnum.Troop)
            return true;
        // The other sources compare the unit with the owner, so both must be there.
        if (role == null || impact.Owner is not { } owner)
            return false;
        // HeroAndSoldiers includes the hero itself, Mercenary only its soldiers. A monster has
        // just itself under HeroAndSoldiers.
        return impact.Source switch
        {
            PassiveImpactData.SourceEnum.Owner => role == owner || (owner.IsSoldier && role.SerialNumber == owner.SerialNumber),
            PassiveImpactData.SourceEnum.HeroAndSoldiers => owner.IsMonster ? role == owner : IsSameSoldierType(role, owner),
            PassiveImpactData.SourceEnum.Mercenary => owner.IsHero && role.IsSoldier && IsSameSoldierType(role, owner),
            _ => false,
        };
    }

    /// <summary>
    /// Two units without a soldier type don't count as alike, because null fails the first test.
    /// </summary>
    private static bool IsSameSoldierType(RoleData role, RoleData owner) => SoldierTypeOf(role) is { } type && type == SoldierTypeOf(owner);

    // A hero counts as one of the soldiers that it leads.
    private static int? SoldierTypeOf(RoleData role) => role switch
    {
        SoldierData soldier => soldier.SoldierType,
        HeroData hero => hero.Mercenary?.SoldierType,
        _ => null,
    };

    private bool CheckCooldown(PassiveImpactData impact, RoleData? role)
    {
        // A time of zero means that the copy has not fired yet, so there is nothing to wait for.
        if (impact.LastTriggerTime <= fix.Zero || impact.Cooldown is not { } cooldown)
            return true;
        fix last = impact.LastTriggerTime;
        // TryGetValue replaces the common time with the unit's own. With a cooldown of 6 at time
        // 13, a unit that fired at 5 is ready, even if another fired at 12. A unit without an
        // entry is ready at once.
        if (cooldown.ByHeadCount && (role == null || impact.LastTriggerTimeDic == null || !impact.LastTriggerTimeDic.TryGetValue(role.Id, out last)))
            return true;
        return _stageProxy.Time - last >= cooldown.Time;
    }

    // Counts also what a cooldown or a condition then holds back.
    private static void IncreaseRecord(PassiveImpactData impact, GroupData group)
    {
        // The effect's own trigger picks the counter; triggers that aren't listed count nothing.
        // Attack and Skill also carry on the row of attacks on one group, AttackOrSkill doesn't.
        switch (impact.Trigger)
        {
            case TriggerEnum.Attack:
                impact.AttackTimes++;
                CountSameTroop(impact, group);
                break;
            case TriggerEnum.Skill:
                impact.SkillTimes++;
                CountSameTroop(impact, group);
                break;
            case TriggerEnum.AttackOrSkill:
                impact.AttackOrSkillTimes++;
                break;
            case TriggerEnum.Hurt:
                impact.HurtTimes++;
                break;
            case TriggerEnum.KillSoldier:
                impact.KillSoldierCount++;
                break;
            case TriggerEnum.KillHero:
                impact.KillHeroCount++;
                break;
            case TriggerEnum.KillRole:
                impact.KillHeroOrSoldierCount++;
                break;
            case TriggerEnum.SkillDamageCritical:
                impact.SkillDamageCritical++;
                break;
            case TriggerEnum.Critical:
                impact.CriticalTimes++;
                break;
            case TriggerEnum.SkillBulletHit:
                impact.BulletHitTimes++;
                break;
        }
    }

    /// <summary>
    /// The first attack on a new target gives 0, not 1. With the condition checked after each
    /// attack, a row on one group counts 0, 1, 2, so a SameTroop of 2 holds from the third attack
    /// on. The target itself is stored by IsSameTroop, not here.
    /// </summary>
    private static void CountSameTroop(PassiveImpactData impact, GroupData group) =>
        impact.HitSameTroopTimes = group.Target == impact.HitTarget ? impact.HitSameTroopTimes + 1 : 0;

    // An effect has one trigger, so no more than one of these ever counts. Attacks in a row go on counting.
    private static void ClearRecord(PassiveImpactData impact)
    {
        // Afterwards an AttackTimes condition of 3 needs three new attacks.
        impact.AttackTimes = impact.SkillTimes = impact.AttackOrSkillTimes = impact.HurtTimes = 0;
        impact.KillSoldierCount = impact.KillHeroCount = impact.KillHeroOrSoldierCount = 0;
        impact.SkillDamageCritical = impact.CriticalTimes = impact.BulletHitTimes = 0;
    }

    private static bool IsSameTroop(GroupData? group, PassiveImpactData impact, int times)
    {
        // The old target is read before it is overwritten. A second check for the same event would
        // compare the new target with itself, so the answer right after a change of target could
        // differ.
        GroupData? before = impact.HitTarget;
        impact.HitTarget = group?.Target;
        return impact.HitSameTroopTimes >= times && before == impact.HitTarget;
    }

    private static fix SoldierPercentage(TroopData troop, HeroData hero)
    {
        // A hero without a Mercenary, or with no entry for its type, counts as having 0 soldiers,
        // which meets a SoldierLowerThan of 0 or more.
        int count = hero.Mercenary != null && troop.SoldierType.TryGetValue(hero.Mercenary.SoldierType, out List<RoleData>? soldiers)
            ? soldiers.Count
            : 0;
        // Dividing as fix keeps the fraction: 10 soldiers with a limit of 40 give 0.25 and so 25
        // percent.
        return (fix)count / hero.SoldierUpLimit * Hundred;
    }

    /// <summary>
    /// Counts the owner's buffs with the same id and level, the given one included if it is in the
    /// list. No list gives 0, which BuffOverlap never accepts.
    /// </summary>
    private int CountAlike(BuffData buff)
    {
        List<BuffData>? buffs = _buffProxy.Manager.GetBuff(buff.Owner);
        int count = 0;
        for (int i = 0; i < buffs?.Count; i++)
        {
            if (buffs[i].Id == buff.Id && buffs[i].Level == buff.Level)
                count++;
        }
        return count;
    }
}
