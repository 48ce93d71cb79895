namespace CSCommon.Skill;

/// <summary>Reads the skill table. It keeps one record for each row.</summary>
public class SkillFactory
{
    private readonly DesignTable<SkillData> _skillConfig;

    // Each soldier asks for its attack: a missing one is reported once.
    private readonly HashSet<int> _missing = [];

    public SkillFactory()
    {
        var emissions = new DesignTable<BulletEmission>("BulletEmission", BulletEmission.Columns, cells => new BulletEmission(cells));
        _skillConfig = new DesignTable<SkillData>("Skill", SkillData.Columns, cells => new SkillData(cells, emissions));
        emissions.Load();
        _skillConfig.Load();
    }

    public SkillData? GetSkillConfig(int skillId)
    {
        if (skillId == 0)
            return null;
        if (!_skillConfig.Contains(skillId) && _missing.Add(skillId))
            Log.Error("找不到技能配置:" + skillId);
        return _skillConfig.Get(skillId);
    }
}
