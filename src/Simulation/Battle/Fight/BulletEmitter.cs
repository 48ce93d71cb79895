using CSCommon.Role.Data;
using CSCommon.Skill.Data;

namespace CSCommon.Fight;

/// <summary>Times the volleys of one fight.</summary>
// TODO bullets
public class BulletEmitter(RoleData attacker, SkillData skill, Action<int, bool> emitCallback)
{
    public RoleData Attacker { get; } = attacker;
    public SkillData Skill { get; } = skill;
    public Action<int, bool> EmitCallback { get; } = emitCallback;

    /// <summary>Extra volleys, and extra bullets in each.</summary>
    public int TimesAdd { get; set; }

    public int EmmitCountAdd { get; set; }

    /// <summary>Share by which the interval is shorter, and seconds by which it is longer.</summary>
    public fix CdDecMul { get; set; }

    public fix IntervalAdd { get; set; }

    /// <returns>Whether no volley is left.</returns>
    public bool Update(fix dt) => true;
}
