/*
 * Reports that no sand table fight is running and that there are no records of robot heroes; a
 * hero's death is ignored and Clear has nothing to reset.
 */
using CSCommon.Role.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.SandTableFight;

public class SandTableFightProxy(GameFacade facade) : Proxy(facade, nameof(SandTableFightProxy))
{
    public void HeroDie(HeroData hero)
    {
    }

    public bool IsEnabled => false;

    /// <summary>What earlier fights left of the robots' heroes.</summary>
    public Google.Protobuf.Collections.RepeatedField<Protocol.CsPworldClanCityHero>? RobotHeroRecorders => null;

    public override void Clear()
    {
    }
}
