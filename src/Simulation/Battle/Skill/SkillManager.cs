using CSCommon.Skill.Data;

namespace CSCommon.Skill;

public class SkillManager
{
    public SkillData? GetSkillConfig(int skillId) => null;
}
