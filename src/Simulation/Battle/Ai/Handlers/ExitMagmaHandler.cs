/*
 * Decides whether a troop must leave magma; StayInMagma has to run before the inherited Execute,
 * which fails unless MustLeave is set.
 */
using CSCommon.Building.Data;
using static NSBehaviourTree.Node;

namespace CSCommon.TroopsAI;

public class ExitMagmaHandler(TroopBehaviour behaviour, TroopsProxy troopsProxy) : ExitBuildingHandler(behaviour, troopsProxy)
{
    protected override BuildingData.TypeEnum Type => BuildingData.TypeEnum.Magma;

    protected override fix CheckInterval => MathUtils.Two;

    protected override bool IsInHazard(TroopData troop) => troop.IsStayMagma;

    /// <summary>Success means that the troop must leave. Unless it fights, it waits for a box.</summary>
    public StatusEnum StayInMagma(GroupData? target)
    {
        // PickUpHandler sets PickUpInMagma when it heads for a box, which keeps the troop here
        // even in a fight.
        MustLeave = Owner.IsStayMagma && !Blackboard.PickUpInMagma && (Owner.IsAttacking || !HasBox(Owner));
        return MustLeave ? StatusEnum.Success : StatusEnum.Failure;
    }

    public bool HasBox(GroupData group) => FindBuilding(group) is BuildingMagma { Box: not null };
}
