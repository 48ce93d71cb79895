/*
 * Seeks a barracks, walks to it and stands there while it is the troop's own and not empty. The
 * choice is kept in _barracks between calls; once it is lost or used up, Execute goes back to
 * searching at intervals.
 */
using static NSBehaviourTree.Node;

namespace CSCommon.TroopsAI;

/// <summary>Holds a barracks until it has no soldiers left to give.</summary>
public class BarracksHandler(TroopBehaviour behaviour, TroopsProxy troopsProxy) : TroopHandler(behaviour, troopsProxy)
{
    private static readonly fix CheckInterval = MathUtils.Two;

    private readonly BuildingProxy _buildingProxy = troopsProxy.RetrieveProxy<BuildingProxy>();
    private BuildingBarracks? _barracks;
    private fix _lastCheckTime;

    public StatusEnum Execute()
    {
        if (_barracks is { LeftCount: not 0 } held && held.Owner == Owner)
        {
            TroopsProxy.StopMove(Owner);
            return StatusEnum.Running;
        }
        // Holding is tested on each call, but searching and the order to move are limited to one
        // in two seconds.
        if (Time - _lastCheckTime < CheckInterval)
            return StatusEnum.Failure;
        _lastCheckTime = Time;
        _barracks = _buildingProxy.FindNearestBarracks(Owner);
        if (_barracks == null)
            return StatusEnum.Failure;
        // Accepts a barracks that is free or already the troop's own, provided soldiers are left.
        if ((_barracks.Owner != null && _barracks.Owner != Owner) || _barracks.LeftCount == 0)
        {
            _barracks = null;
            return StatusEnum.Failure;
        }
        if (_barracks.Owner == Owner)
            TroopsProxy.StopMove(Owner);
        else
            TroopsProxy.Move(Owner, _barracks.Position, null);
        return StatusEnum.Running;
    }
}
