using CSCommon.Skill.Data;
using CSCommon.Troops.Data;

namespace CSCommon.Skill;

/// <summary>Folds the soldiers of a troop into a few strong ones, and unfolds them.</summary>
// TODO specials
public class FoldSoldierHandler(SkillProxy skillProxy)
{
    public SkillProxy SkillProxy { get; } = skillProxy;

    public void SwitchFoldMode(TroopData troop, SkillData skill)
    {
    }

    public void Update(fix dt)
    {
    }

    public void Clear()
    {
    }
}
