using CSCommon.Building.Data;
using static NSBehaviourTree.Node;

namespace CSCommon.TroopsAI;

public class ExitVolcanoHandler(TroopBehaviour behaviour, TroopsProxy troopsProxy) : ExitBuildingHandler(behaviour, troopsProxy)
{
    protected override BuildingData.TypeEnum Type => BuildingData.TypeEnum.Volcano;

    protected override fix CheckInterval => fix.One;

    protected override bool IsInHazard(TroopData troop) => troop.IsStayVolcano;

    /// <summary>Success means that the troop must leave. A quiet volcano is no reason, unless the troop fights there.</summary>
    public StatusEnum StayInVolcano(GroupData? target)
    {
        MustLeave = Owner.IsStayVolcano && GetCurrentVolcano(Owner) is { } volcano && (Owner.IsAttacking || volcano.IsActive);
        return MustLeave ? StatusEnum.Success : StatusEnum.Failure;
    }

    public BuildingVolcano? GetCurrentVolcano(GroupData group) => FindBuilding(group) as BuildingVolcano;
}
