using Protocol;

namespace CSCommon.Skill;

/// <summary>Casts the registered skills of players once a second, when their troops fight.</summary>
public class AutoSkillHandler(SkillProxy skillProxy)
{
    private readonly List<SkillData> _skills = [];
    private fix _elapse;

    /// <summary>Robots decide for themselves: their skills are left out.</summary>
    public void Add(SkillData? skill)
    {
        if (skill is { Troop: { IsRobot: false, OnlineState: not PworldPlayerState.PpsRobot } })
            _skills.Add(skill);
    }

    public void Remove(TroopData troop, int slotIndex)
    {
        if (_skills.Count > 0 && skillProxy.Manager.GetSkill(troop, slotIndex) is { } skill)
            _skills.Remove(skill);
    }

    public void Remove(SkillData skill) => _skills.Remove(skill);

    public void Update(fix deltaTime)
    {
        if (_skills.Count == 0)
            return;
        _elapse += deltaTime;
        if (_elapse < fix.One)
            return;
        _elapse -= fix.One;
        for (int i = 0; i < _skills.Count; i++)
        {
            SkillData skill = _skills[i];
            if (skill.Troop is { IsDead: false, IsControlByAI: false, IsAttacking: true } troop && !skillProxy.HasCd(skill))
                skillProxy.UseSkill(troop, skill.SlotIndex, true);
        }
    }

    public void Clear()
    {
        _elapse = fix.Zero;
        _skills.Clear();
    }
}
