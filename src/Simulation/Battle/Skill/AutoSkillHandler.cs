using CSCommon.Skill.Data;
using CSCommon.Troops.Data;

namespace CSCommon.Skill;

/// <summary>Casts registered skills by itself.</summary>
// TODO specials
public class AutoSkillHandler(SkillProxy skillProxy)
{
    public SkillProxy SkillProxy { get; } = skillProxy;

    public void Add(SkillData? skill)
    {
    }

    public void Remove(TroopData troop, int slotIndex)
    {
    }

    public void Update(fix deltaTime)
    {
    }

    public void Clear()
    {
    }
}
