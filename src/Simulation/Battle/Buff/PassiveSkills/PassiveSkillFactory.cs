/*
 * Finds passive skill records by id in a design table that builds them from its rows.
 */
namespace CSCommon.PassiveSkill;

public class PassiveSkillFactory
{
    private readonly DesignTable<PassiveSkillData> _skills =
        new("PassiveSkill", PassiveSkillData.Columns, cells => new PassiveSkillData(cells));

    public PassiveSkillData? GetPassiveSkillConfig(int skillId) => _skills.Find(skillId, "找不到 被动技能 配置， id：");
}
