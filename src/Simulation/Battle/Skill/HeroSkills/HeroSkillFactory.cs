using CSCommon.HeroSkill.Data;

namespace CSCommon.HeroSkill;

/// <summary>Reads the two tables of hero skills.</summary>
public class HeroSkillFactory
{
    // Ids of one family differ in the last two digits.
    private const int FamilySize = 100;

    private readonly DesignTable<HeroSkillUnlockData> _unlockConfig =
        new("HeroSkillDef", HeroSkillUnlockData.Columns, cells => new HeroSkillUnlockData(cells));

    private readonly DesignTable<HeroSkillData> _heroSkillConfig =
        new("HeroSkillLevelDef", HeroSkillData.Columns, cells => new HeroSkillData(cells));

    public HeroSkillFactory()
    {
        _unlockConfig.Load();
        _heroSkillConfig.Load();
    }

    public HeroSkillData? GetHeroSkillConfig(int id) => Get(_heroSkillConfig, id);

    public HeroSkillUnlockData? GetHeroUnlockConfig(int id) => Get(_unlockConfig, id);

    /// <summary>A family without a row is open to all.</summary>
    public bool IsUnlock(int skillId, int rank, int star) => GetHeroUnlockConfig(skillId / FamilySize)?.IsUnlocked(rank, star) ?? true;

    private static T? Get<T>(DesignTable<T> table, int id) where T : class
    {
        if (id == 0)
            return null;
        if (!table.Contains(id))
            Log.Error("英雄技能表找不到技能id：" + id);
        return table.Get(id);
    }
}
