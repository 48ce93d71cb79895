using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.ClanWarRound2;

public class ClanWarRound2Proxy(GameFacade facade) : Proxy(facade, nameof(ClanWarRound2Proxy))
{
    /// <summary>The mode runs the current battle.</summary>
    public bool IsEnabled => false;

    /// <summary>The share of players that are out.</summary>
    public fix NormalizedTime => fix.Zero;

    public bool IsCrystal(GroupData group) => false;

    public void MonsterDie(MonsterData monster, RoleData? attacker)
    {
    }

    public override void Clear()
    {
    }
}
