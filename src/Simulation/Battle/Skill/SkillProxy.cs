using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Skill;

public class SkillProxy(GameFacade facade) : Proxy(facade, nameof(SkillProxy))
{
    public override void Clear()
    {
    }
}
