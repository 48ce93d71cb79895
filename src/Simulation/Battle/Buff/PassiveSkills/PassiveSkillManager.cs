/*
 * Gathers what passive skills change and answers the battle's lookups from dictionaries keyed by
 * role or by group. AddPassiveSkill resolves each id through the factory and passes the skill to
 * the Add methods, which store only what it carries. The Get methods read these stores and, where
 * nothing fits, return the value the caller passed in, or null or zero. Entries stay until the
 * matching Remove method or Clear takes them out, so whoever takes a hero or troop out of the
 * battle has to call those.
 */
namespace CSCommon.PassiveSkill;

/// <summary>What the passive skills of a battle come to: attributes for whole troops, and what stands in for attacks and skills of single heroes.</summary>
public partial class PassiveSkillManager
{
    private readonly PassiveSkillFactory _factory = new();
    private readonly List<PassiveSkillData> _tmpList = [];
    private readonly Dictionary<RoleData, PassiveSkillData.SplitBulletInfo> _splitBulletDic = [];
    /// <summary>
    /// By group, then by career. The array holds attack ids, and GetEnhancedSoldierAttack picks one
    /// by the soldier's track type.
    /// </summary>
    private readonly Dictionary<GroupData, Dictionary<CareerData.CareerEnum, int[]>> _enhancedSoldierAttack = [];
    private readonly Dictionary<RoleData, int> _enhancedAttack = [];
    /// <summary>
    /// The replacement ids by skill level: index 0 serves level 1.
    /// </summary>
    private readonly Dictionary<RoleData, int[]> _enhancedSkill = [];
    private readonly Dictionary<RoleData, PassiveSkillData.BuffTimeInfo> _buffTime = [];
    /// <summary>
    /// The reduction for each further leader in the group, not the final figure; GetHeroToDecDamage
    /// multiplies it when asked.
    /// </summary>
    private readonly Dictionary<RoleData, fix> _heroToDecDamage = [];

    /// <summary>
    /// Also empties the list that AddPassiveSkill handed out last. The factory is kept, so
    /// GetPassiveSkill goes on answering.
    /// </summary>
    public void Clear()
    {
        _tmpList.Clear();
        ClearProperties();
        _splitBulletDic.Clear();
        _enhancedSoldierAttack.Clear();
        _enhancedAttack.Clear();
        _enhancedSkill.Clear();
        _buffTime.Clear();
        _heroToDecDamage.Clear();
    }

    public PassiveSkillData? GetPassiveSkill(int skillId) => _factory.GetPassiveSkillConfig(skillId);

    /// <summary>The skills that the table knows. The list is good until the next call.</summary>
    public List<PassiveSkillData>? AddPassiveSkill(TroopData troop, RoleData role, IReadOnlyList<int>? passiveSkillIds)
    {
        // Null and empty input both give null, while ids that are all unknown give an empty list;
        // callers have to expect either.
        if (passiveSkillIds is not { Count: > 0 })
            return null;
        _tmpList.Clear();
        for (int i = 0; i < passiveSkillIds.Count; i++)
        {
            PassiveSkillData? skill = GetPassiveSkill(passiveSkillIds[i]);
            // Unknown ids are passed over, so the result may be shorter than the input and its
            // indexes need not match those of the ids.
            if (skill == null)
                continue;
            _tmpList.Add(skill);
            AddSplitBullet(role, skill.SplitBullet);
            AddEnhancedSoldierAttack(troop, skill.EnhancedSoldierAttack);
            AddEnhancedAttack(role, skill.EnhancedAttack);
            AddEnhancedSkill(role, skill.EnhancedSkill);
            AddBuffTime(role, skill.BuffTime);
            AddHeroToDecDamage(role, skill);
            AddSkillProperties(troop, role, skill);
        }
        return _tmpList;
    }

    // ---- single additions; where two skills differ, some go by the first and some by the last

    public void AddSplitBullet(RoleData role, PassiveSkillData.SplitBulletInfo? info)
    {
        // The last skill wins. Roles that are not heroes are passed over without a log, so a
        // mercenary's skill can go through AddPassiveSkill and store nothing here.
        if (info != null && role.IsHero)
            _splitBulletDic[role] = info;
    }

    public void AddEnhancedSoldierAttack(GroupData troop, PassiveSkillData.EnhancedSoldierAttackInfo? info)
    {
        if (info == null)
            return;
        if (!_enhancedSoldierAttack.TryGetValue(troop, out Dictionary<CareerData.CareerEnum, int[]>? attacks))
        {
            attacks = [];
            _enhancedSoldierAttack.Add(troop, attacks);
        }
        // The first skill wins for each career: if one gives archers [11, 12] and a later one [21,
        // 22], the first pair stays. Other careers of the same troop are not affected.
        attacks.TryAdd(info.Career, info.AttackId);
    }

    public void AddEnhancedAttack(RoleData role, int attackId)
    {
        // An id of 0 means that the skill replaces no attack. Otherwise the last skill wins.
        if (attackId != 0 && role.IsHero)
            _enhancedAttack[role] = attackId;
    }

    public void AddEnhancedSkill(RoleData role, int[]? skillIds)
    {
        if (skillIds != null && role.IsHero)
            _enhancedSkill[role] = skillIds;
    }

    public void AddBuffTime(RoleData role, PassiveSkillData.BuffTimeInfo? info)
    {
        // The first skill wins, and the key is the role alone: once an info is stored, a later one
        // is not taken, whatever its category.
        if (info != null && role.IsHero)
            _buffTime.TryAdd(role, info);
    }

    public void AddHeroToDecDamage(RoleData? role, PassiveSkillData skill)
    {
        // Zero is tested before the role, so the error below is logged only for a skill that
        // really carries a reduction.
        if (skill.HeroToDecDamage == fix.Zero)
            return;
        if (role is not { IsHero: true })
        {
            Log.Error("英雄数量转减伤 被动只能英雄持有");
            return;
        }
        // A hero without an entry gives zero here, so the sum starts by itself. Unlike the
        // replacements above, reductions add up: 0.05 and 0.03 are kept as 0.08.
        _heroToDecDamage.TryGetValue(role, out fix reduction);
        _heroToDecDamage[role] = reduction + skill.HeroToDecDamage;
    }

    // ---- questions of the battle

    public PassiveSkillData.SplitBulletInfo? GetSplitBullet(RoleData hero) => _splitBulletDic.GetValueOrDefault(hero);

    /// <summary>How long a buff of a category lasts on the unit.</summary>
    public fix GetBuffLifeTime(RoleData role, int category, fix lifeTime) =>
        _buffTime.TryGetValue(role, out PassiveSkillData.BuffTimeInfo? info) && info.Category == category
            ? lifeTime * (fix.One + info.Factor)
            : lifeTime;

    /// <summary>
    /// Falls back to the given attack when the soldier has no group, when its troop has no
    /// replacement, or when there is none for its career.
    /// </summary>
    public int GetEnhancedSoldierAttack(SoldierData soldier, int attackId)
    {
        if (soldier.Group == null || !_enhancedSoldierAttack.TryGetValue(soldier.Group, out Dictionary<CareerData.CareerEnum, int[]>? attacks)
            || !attacks.TryGetValue(soldier.Career, out int[]? ids))
        {
            return attackId;
        }
        // Track types 0 and 1 use the first id, those from 2 on the second. With a single id in
        // the array, a soldier of track type 2 keeps its own attack.
        int index = soldier.TrackType < 2 ? 0 : 1;
        return index < ids.Length ? ids[index] : attackId;
    }

    public int GetEnhancedAttack(RoleData hero, int attackId) => _enhancedAttack.GetValueOrDefault(hero, attackId);

    /// <summary>
    /// Levels count from 1: with three ids, level 3 takes ids[2], while levels 0 and 4 keep the
    /// given skill.
    /// </summary>
    public int GetEnhancedSkill(RoleData hero, int skillId, int skillLevel) =>
        _enhancedSkill.TryGetValue(hero, out int[]? ids) && skillLevel >= 1 && skillLevel <= ids.Length ? ids[skillLevel - 1] : skillId;

    /// <summary>Soldiers share the reduction of the hero that leads them.</summary>
    public fix GetHeroToDecDamage(RoleData role)
    {
        // A role without a leader answers for itself; the test below then turns away those that
        // are not heroes.
        RoleData hero = role.Leader ?? role;
        if (!hero.IsHero || hero.Group is not { Leaders.Count: > 1 } group || !_heroToDecDamage.TryGetValue(hero, out fix reduction))
            return fix.Zero;
        // Counts the leaders besides this hero at the time of the call, so the result follows as
        // they come and go. With 0.05 stored, four leaders give 0.15 and a lone one gives zero.
        return reduction * (group.Leaders.Count - 1);
    }

    /// <summary>Whether one of the unit's own passive skills has the tag.</summary>
    public bool HasTag(RoleData? role, int tag)
    {
        // Reads the ids that the unit itself carries, not the stores above, so the answer does not
        // depend on AddPassiveSkill having run. Other kinds of roles, and null, have no tags.
        List<int>? ids = role switch
        {
            HeroData hero => hero.PassiveSkillId,
            SoldierData soldier => soldier.PassiveSkillId,
            _ => null,
        };
        for (int i = 0; ids != null && i < ids.Count; i++)
        {
            // An id that the factory does not know yields null, which equals no tag.
            if (GetPassiveSkill(ids[i])?.Tag == tag)
                return true;
        }
        return false;
    }

    public void RemoveSplitBullet(RoleData hero) => _splitBulletDic.Remove(hero);

    public void RemoveEnhancedSoldierAttack(GroupData troop) => _enhancedSoldierAttack.Remove(troop);

    public void RemoveEnhancedAttack(RoleData hero) => _enhancedAttack.Remove(hero);

    public void RemoveEnhancedSkill(RoleData hero) => _enhancedSkill.Remove(hero);

    public void RemoveBuffTime(RoleData hero) => _buffTime.Remove(hero);

    public void RemoveHeroToDamage(RoleData hero) => _heroToDecDamage.Remove(hero);
}
