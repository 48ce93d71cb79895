using CSCommon.Skill.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Skill;

public class SkillProxy(GameFacade facade) : Proxy(facade, nameof(SkillProxy))
{
    public SkillManager Manager { get; } = new();

    public void AddAnger(HeroData hero, fix amount, bool fromWine)
    {
    }

    public List<SkillData> GetSkills(RoleData role) => [];

    public void SetSkillElapsed(RoleData role, SkillData skill, fix share)
    {
    }

    public override void Clear()
    {
    }
}
