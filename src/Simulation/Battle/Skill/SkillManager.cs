namespace CSCommon.Skill;

/// <summary>The skills that troops hold in their slots through one battle.</summary>
public class SkillManager
{
    /// <summary>Every slot.</summary>
    public const int AllSlots = -1;

    private int _handedOut;

    private readonly SkillFactory _factory = new();
    private readonly RecordPool<int, SkillData> _pool = new(skill => skill.Id);
    private readonly ListPool<SkillData> _listPool = new();
    private readonly Dictionary<GroupData, List<SkillData>> _skillDic = [];

    /// <summary>The one record that everybody shares who asks for it; asking resets what its users left on it.</summary>
    public SkillData? GetSkillConfig(int skillId)
    {
        SkillData? skill = _factory.GetSkillConfig(skillId);
        if (skill == null)
            return null;
        skill.Wid = _handedOut++;
        skill.Clear();
        return skill;
    }

    /// <summary>
    /// A record for one user. One that served before keeps what it had then, and shots that are still in the air change it:
    /// every client computes it so.
    /// </summary>
    public SkillData? GetSkillClone(int skillId) => _pool.Take(skillId) ?? GetSkillConfig(skillId)?.Clone();

    public SkillData? CreateSkill(int skillId) => GetSkillClone(skillId);

    public SkillData? AddSkill(TroopData troop, int slotIndex, int skillId)
    {
        SkillData? skill = CreateSkill(skillId);
        if (skill == null)
            return null;
        skill.Clear();
        if (!_skillDic.TryGetValue(troop, out List<SkillData>? skills))
            _skillDic.Add(troop, skills = _listPool.Create());
        skill.Troop = troop;
        skill.SlotIndex = slotIndex;
        skills.Add(skill);
        return skill;
    }

    /// <summary>The first skill in the slot, of the troop itself or else of its child troops.</summary>
    public SkillData? GetSkill(GroupData troop, int slotIndex)
    {
        if (Find(troop, slotIndex) is { } own)
            return own;
        if (troop is not TroopData { ChildTroopData: { } children })
            return null;
        for (int i = 0; i < children.Count; i++)
        {
            if (Find(children[i], slotIndex) is { } skill)
                return skill;
        }
        return null;
    }

    /// <summary>None for a troop without skills.</summary>
    public List<SkillData>? GetSkill(GroupData troop) => _skillDic.GetValueOrDefault(troop);

    public void RemoveSkill(TroopData troop, int slotIndex)
    {
        if (!_skillDic.TryGetValue(troop, out List<SkillData>? skills))
            return;
        if (slotIndex != AllSlots)
        {
            if (Find(troop, slotIndex) is { } skill)
                RemoveSkill(troop, skill);
            return;
        }
        foreach (SkillData skill in skills)
            _pool.End(skill);
        _pool.FreeEnded();
        skills.Clear();
        ReleaseIfEmpty(troop, skills);
    }

    public void RemoveSkill(TroopData troop, SkillData skill)
    {
        if (!_skillDic.TryGetValue(troop, out List<SkillData>? skills) || !skills.Remove(skill))
            return;
        _pool.End(skill);
        _pool.FreeEnded();
        ReleaseIfEmpty(troop, skills);
    }

    private void ReleaseIfEmpty(TroopData troop, List<SkillData> skills)
    {
        if (skills.Count > 0)
            return;
        _listPool.Release(skills);
        _skillDic.Remove(troop);
    }

    public void Clear()
    {
        _handedOut = 0;
        _pool.Clear();
        _skillDic.Clear();
        _listPool.Reset();
    }

    private SkillData? Find(GroupData troop, int slotIndex)
    {
        if (!_skillDic.TryGetValue(troop, out List<SkillData>? skills))
            return null;
        for (int i = 0; i < skills.Count; i++)
        {
            if (skills[i].SlotIndex == slotIndex)
                return skills[i];
        }
        return null;
    }
}
