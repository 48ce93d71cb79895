/*
 * Passes its class name to the base and clears nothing.
 */
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.HeroSkill;

public class HeroSkillProxy(GameFacade facade) : Proxy(facade, nameof(HeroSkillProxy))
{
    public override void Clear()
    {
    }
}
