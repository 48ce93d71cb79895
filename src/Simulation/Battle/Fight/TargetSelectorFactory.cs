using CSCommon.Skill.Data;

namespace CSCommon.Fight;

public static class TargetSelectorFactory
{
    // TODO fights
    public static ITargetSelector? CreateTargetSelector(SkillData skill) => null;

    public static void RecycleTargetSelectors(ITargetSelector? selector)
    {
    }
}
