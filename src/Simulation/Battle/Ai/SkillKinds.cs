using static CSCommon.Skill.Data.SkillData;

namespace CSCommon.TroopsAI;

/// <summary>Which skills the troop AI uses for what.</summary>
public static class SkillKinds
{
    public static readonly SubTypeEnum[] Heal = [SubTypeEnum.Heal];
    public static readonly SubTypeEnum[] Escape = [SubTypeEnum.IncSpeed];
    public static readonly SubTypeEnum[] Chase = [SubTypeEnum.IncSpeed, SubTypeEnum.DecSpeed];
    public static readonly SubTypeEnum[] Fight = [SubTypeEnum.Damage, SubTypeEnum.IncProperty, SubTypeEnum.DecProperty];

    /// <summary>Against a last leader who is nearly beaten.</summary>
    public static readonly SubTypeEnum[] Finish = [SubTypeEnum.Decapitate, .. Fight];
}
