using CSCommon.Role.Data;
using CSCommon.Skill.Data;

namespace CSCommon.Rogue;

/// <summary>Where the rogue-like abilities listen to the battle.</summary>
public class RogueHooks
{
    public static RogueHooks Instance { get; } = new();

    public Action<RoleData>? OnRoleAddedToMap { get; set; }

    public Action? OnDayToNight { get; set; }
    public Action<RoleData, SkillData>? OnAddSkill { get; set; }

    /// <summary>Before it is known whether the skill can be used.</summary>
    public Action<SkillData>? OnUseSkill { get; set; }

    public Action<MEventType.BeforeFightStartClass>? OnBeforeFightStart { get; set; }
    public Action<MEventType.BeforeFightStartClass>? OnAfterPrepareDamage { get; set; }
}
