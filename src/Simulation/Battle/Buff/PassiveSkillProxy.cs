using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.PassiveSkill;

public class PassiveSkillProxy(GameFacade facade) : Proxy(facade, nameof(PassiveSkillProxy))
{
    public override void Clear()
    {
    }
}
