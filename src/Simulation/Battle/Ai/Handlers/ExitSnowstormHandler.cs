using CSCommon.Building.Data;
using static NSBehaviourTree.Node;

namespace CSCommon.TroopsAI;

public class ExitSnowstormHandler(TroopBehaviour behaviour, TroopsProxy troopsProxy) : ExitBuildingHandler(behaviour, troopsProxy)
{
    protected override BuildingData.TypeEnum Type => BuildingData.TypeEnum.Snowstorm;

    protected override fix CheckInterval => MathUtils.Two;

    protected override bool IsInHazard(TroopData troop) => troop.IsStaySnowstorm;

    /// <summary>Success means that the troop must leave. It waits for a box, and goes on fighting a player in the storm.</summary>
    public StatusEnum StayInSnowstorm(GroupData? target)
    {
        bool stays = !Owner.IsStaySnowstorm || Blackboard.PickUpInSnowstorm
            || (Owner.IsAttacking ? target is TroopData { IsStaySnowstorm: true, IsControlByAI: false } : HasBox(Owner));
        MustLeave = !stays;
        return stays ? StatusEnum.Failure : StatusEnum.Success;
    }

    public bool HasBox(GroupData group) => FindBuilding(group) is BuildingSnowstorm { Box: not null };
}
