using CSCommon.Role.Data;
using CSCommon.Skill.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Fight;

public class FightProxy(GameFacade facade) : Proxy(facade, nameof(FightProxy))
{
    public FightCalculator Calculator { get; } = new();

    // TODO fights
    public void StartFight(RoleData role, SkillData skill, bool isDoubleHit, Action<RoleData>? endSkillCallback)
    {
    }

    /// <summary>Breaks off the unit's attacks, or all attacks.</summary>
    public void StopFight(RoleData? role)
    {
    }

    public void AttackTimesToAnger(RoleData role, SkillData skill)
    {
    }

    public override void Clear()
    {
    }
}
