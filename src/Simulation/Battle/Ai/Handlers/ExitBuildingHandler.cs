/*
 * Gives handlers for harmful buildings their way out: four pick-up radii onward along the line
 * from the building's centre through the group. A subclass names the building type, and the
 * inherited Execute asks for this point whenever no move is under way.
 */
using CSCommon.Building.Data;

namespace CSCommon.TroopsAI;

/// <summary>Out of a building that hurts, straight away from its middle.</summary>
public abstract class ExitBuildingHandler(TroopBehaviour behaviour, TroopsProxy troopsProxy) : ExitHazardHandler(behaviour, troopsProxy)
{
    private readonly BuildingProxy _buildingProxy = troopsProxy.RetrieveProxy<BuildingProxy>();

    protected abstract BuildingData.TypeEnum Type { get; }

    protected override fix3 FirstDestination() => GetEscapePosition(Owner);

    /// <summary>The first building of the kind that the group stands in.</summary>
    protected BuildingBase? FindBuilding(GroupData group)
    {
        List<BuildingBase>? buildings = _buildingProxy.GetBuilding(Type);
        for (int i = 0; i < buildings?.Count; i++)
        {
            if (buildings[i].Contains(group))
                return buildings[i];
        }
        return null;
    }

    public fix3 GetEscapePosition(GroupData group)
    {
        fix3 position = group.Position;
        // Without a building the origin serves as centre. With a centre at (10, 0, 10), a group at
        // (13, 0, 14) and a radius of 1, the point is (15.4, 0, 17.2).
        fix3 way = position - (FindBuilding(group)?.Position ?? fix3.zero);
        fix heading = fix.FastAtan2(way.z, way.x);
        fix distance = group.PickUpRadius * MathUtils.Four;
        var point = new fix3(
            position.x + distance * fixMath.cos(heading), position.y, position.z + distance * fixMath.sin(heading));
        return SafeArea.IsInSafeArea(point, group.PickUpRadius, false) ? point : SafeArea.GetPointInSafeArea(group.PickUpRadius);
    }
}
