using CSCommon.GroupAdapter.Data;
using CSCommon.Role.Data;
using CSCommon.Troops.Data;
using CSCommon.TroopsAI.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.TroopsAI;

public class TroopsAIProxy(GameFacade facade) : Proxy(facade, nameof(TroopsAIProxy))
{
    public TroopsAIManager Manager { get; } = new();

    public void AddAI(TroopData troop, int aiId)
    {
    }

    public void RemoveAI(TroopData troop)
    {
    }

    public void HitTroop(TroopData attacker, RoleData target)
    {
    }

    /// <summary>Turns a troop that an AI leads on a group.</summary>
    public void SelectTarget(TroopData troop, GroupData target)
    {
    }

    public override void Clear() => Manager.Clear();
}
