/*
 * Times and casts a fighting unit's skills, apart from its normal attack. Init fills the clocked
 * sets and the slots of hit point skills; Update then asks TryToSkill and TryToHpSkill, while
 * RoleHpChange runs out of turn, as soon as a monster is hurt. Both kinds cast through _skill, the
 * one pending choice. Times in the lists count in _fightTime, so they are converted from stage
 * time when a fight begins and back to it in Stop.
 */
namespace CSCommon.WildMonsterAI;

// Skills that come by the clock, and those that lost hit points call for. Between fights the unit itself keeps when its
// skills are due, in the battle's time; 0 stands for those that are ready.
public partial class WildMonsterAI
{
    private readonly ObjectPool<SkillInfo> _skillList = new();
    private readonly ObjectPool<HpSkillInfo> _hpSkillInfos = new();
    private MonsterData.HpSkillInfo?[] _hpSkillList = [];

    /// <summary>Skills of which the unit casts one each time.</summary>
    private sealed class SkillInfo
    {
        public readonly List<SkillData> Skill = [];
        /// <summary>
        /// Unless a kept time replaces it, x is the wait before the first choice of a fight; y is
        /// the wait after each choice. With (3, 8) a set is due at 3 and, if taken then, again at
        /// 11.
        /// </summary>
        public fix2 Interval;
        public fix NextSkillTime;
        public SkillData? NextSkill;
    }

    private sealed class HpSkillInfo
    {
        public MonsterData.HpSkillInfo? Info;
        public fix NextSkillTime;
    }

    private void FillSkill(RoleData role)
    {
        _hpSkillList = (role as MonsterData)?.HpSkills ?? [];
        List<fix>? kept = (role as AnimalData)?.NextSkillTimeList;
        foreach (RoleData.SkillInfo? skills in role.Skill ?? [])
        {
            if (skills == null)
                continue;
            SkillInfo info = _skillList.Add();
            info.Interval = skills.Interval;
            info.NextSkill = null;
            info.Skill.Clear();
            foreach (int id in skills.Skill)
            {
                if (_skillProxy.Manager.GetSkillConfig(id) is { } skill)
                    info.Skill.Add(skill);
            }
            SetNextSkill(info);
            // SetNextSkill has just written the later wait, so the first one must be set after it.
            // The index counts only the sets that were stored, the order in which KeepSkillTimes
            // wrote them.
            int index = _skillList.Count - 1;
            info.NextSkillTime = index < kept?.Count ? ToFightTime(kept[index]) : _fightTime + info.Interval.x;
        }
        // KeepSkillTimes appends, so old times left here would push the new ones to wrong places.
        kept?.Clear();
    }

    private void InitHpSkillInfo(MonsterData monster)
    {
        for (int i = 0; i < monster.NextHpSkillTimeList?.Count; i++)
        {
            fix due = monster.NextHpSkillTimeList[i];
            bool isKept = due != fix.Zero && i < _hpSkillList.Length;
            HpSkillInfo slot = _hpSkillInfos.Add();
            slot.Info = isKept ? _hpSkillList[i] : null;
            slot.NextSkillTime = isKept ? ToFightTime(due) : fix.Zero;
        }
    }

    private void KeepSkillTimes(AnimalData animal)
    {
        animal.NextSkillTimeList ??= [];
        foreach (SkillInfo info in _skillList)
            animal.NextSkillTimeList.Add(info.NextSkillTime > _fightTime ? ToStageTime(info.NextSkillTime) : fix.Zero);
    }

    private void KeepHpSkillTimes(MonsterData monster)
    {
        if (_hpSkillInfos.Count == 0)
            return;
        List<fix> kept = monster.NextHpSkillTimeList ??= [];
        for (int i = 0; i < _hpSkillInfos.Count; i++)
        {
            if (i == kept.Count)
                kept.Add(fix.Zero);
            if (_hpSkillInfos[i].Info != null && _hpSkillInfos[i].NextSkillTime > _fightTime)
                kept[i] = ToStageTime(_hpSkillInfos[i].NextSkillTime);
        }
    }

    /// <summary>
    /// With the fight at 0 and the stage at 100, a due time of 103 becomes 3, while a kept 0
    /// becomes -100 and so is overdue at once.
    /// </summary>
    private fix ToFightTime(fix stageTime) => _fightTime + stageTime - _stageProxy.Time;

    private fix ToStageTime(fix fightTime) => fightTime - _fightTime + _stageProxy.Time;

    private void SetNextSkill(SkillInfo info)
    {
        if (info.Skill.Count == 0)
            return;
        info.NextSkillTime = _fightTime + info.Interval.y;
        info.NextSkill = info.Skill[info.Skill.Count > 1 ? _stageProxy.Random.NextInt(0, info.Skill.Count) : 0];
    }

    // The first that is due.
    private SkillData? GetNextSkill()
    {
        foreach (SkillInfo info in _skillList)
        {
            if (info.NextSkillTime > _fightTime)
                continue;
            SkillData? skill = info.NextSkill;
            // The next wait runs from the choice, not from the cast: time spent chasing the target
            // comes off it.
            SetNextSkill(info);
            return skill;
        }
        return null;
    }

    private bool TryToSkill(RoleData role)
    {
        if (role.DisableSkill)
            return false;
        // The choice is held over frames until it is cast. The result is true even if the unit
        // only moved, which keeps it from its normal attack meanwhile.
        _skill ??= GetNextSkill();
        if (_skill == null)
            return false;
        ChaseAndFight(role, _skill);
        return true;
    }

    private bool TryToHpSkill(RoleData role)
    {
        if (_role != role || role.DisableSkill)
            return false;
        foreach (HpSkillInfo slot in _hpSkillInfos)
        {
            if (slot.Info == null || slot.NextSkillTime > _fightTime)
                continue;
            slot.NextSkillTime = _fightTime + slot.Info.Interval;
            CastHpSkill(role, slot.Info);
            return true;
        }
        return false;
    }

    // Whoever hurts the unit calls this in the middle of his own attack.
    private void RoleHpChange()
    {
        if (_role is not MonsterData { IsDead: false } monster)
            return;
        for (int slotIndex = 0; slotIndex < _hpSkillList.Length; slotIndex++)
        {
            // The lowest threshold, the last in the table, has the first slot.
            MonsterData.HpSkillInfo? info = _hpSkillList[_hpSkillList.Length - 1 - slotIndex];
            HpSkillInfo slot = SlotAt(slotIndex);
            // A slot that already has this skill is left to TryToHpSkill, which repeats it by its
            // interval. The threshold is a percentage and must be undershot: for 30 and a MaxHp of
            // 2000, 600 does nothing and 599 calls.
            if (info == null || slot.Info == info || monster.Hp >= info.Hp * MathUtils.ZeroZeroOne * monster.MaxHp)
                continue;
            slot.Info ??= info;
            if (slotIndex < monster.NextHpSkillTimeList?.Count)
            {
                slot.NextSkillTime = ToFightTime(monster.NextHpSkillTimeList[slotIndex]);
                // A kept time above zero only fills the slot; TryToHpSkill casts when it is due.
                if (slot.NextSkillTime > fix.Zero)
                    continue;
            }
            slot.NextSkillTime = _fightTime + slot.Info.Interval;
            if (!monster.DisableSkill)
                CastHpSkill(monster, slot.Info);
            if (_role != monster)
                return;
        }
    }

    private HpSkillInfo SlotAt(int index)
    {
        if (index < _hpSkillInfos.Count)
            return _hpSkillInfos[index];
        HpSkillInfo slot = _hpSkillInfos.Add();
        slot.Info = null;
        slot.NextSkillTime = fix.Zero;
        return slot;
    }

    private void CastHpSkill(RoleData role, MonsterData.HpSkillInfo info)
    {
        // This replaces a skill that was chosen but not cast, and no range is checked as in
        // ChaseAndFight. DoFight is given _skill itself and so takes the skill path.
        _skill = _skillProxy.Manager.GetSkillConfig(info.Skill);
        DoFight(role, _skill);
    }
}
