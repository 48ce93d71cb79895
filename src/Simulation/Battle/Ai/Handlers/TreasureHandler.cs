/*
 * Leads a troop to the nearest treasure in its view rectangle, in modes that hunt treasure.
 * NoTreasure must run first, because Execute fails until that has found something; its Failure
 * means that treasure is in view.
 */
using static NSBehaviourTree.Node;

namespace CSCommon.TroopsAI;

/// <summary>Goes for treasure in view before all else, where battles are about them.</summary>
public class TreasureHandler(TroopBehaviour behaviour, TroopsProxy troopsProxy) : TroopHandler(behaviour, troopsProxy)
{
    private static readonly fix CheckInterval = MathUtils.Two;

    private readonly List<fix3> _places = [];
    private bool _hasTreasure;
    private fix _lastCheckTime;

    public StatusEnum NoTreasure()
    {
        // The interval only spaces out searches that found nothing. Once treasure is known, each
        // call looks again.
        if (!StageProxy.Mode.IsTreasureHunt || (!_hasTreasure && Time - _lastCheckTime < CheckInterval))
            return StatusEnum.Success;
        _lastCheckTime = Time;
        _hasTreasure = FindNearestTreasure(out _);
        return _hasTreasure ? StatusEnum.Failure : StatusEnum.Success;
    }

    public StatusEnum Execute()
    {
        if (!_hasTreasure)
            return StatusEnum.Failure;
        // The search is repeated, as the treasure may be gone or another may now be nearer.
        _hasTreasure = FindNearestTreasure(out fix3 destination);
        if (!_hasTreasure)
            return StatusEnum.Failure;
        // No callback is passed, so MoveEnd isn't called for this move.
        TroopsProxy.Move(Owner, destination, null);
        return StatusEnum.Running;
    }

    /// <summary>
    /// With no place in view the result is false and the destination stays zero, which callers
    /// mustn't use.
    /// </summary>
    public bool FindNearestTreasure(out fix3 destination)
    {
        destination = fix3.zero;
        _places.Clear();
        StageProxy.Mode.FindTreasure(Owner.Formation.GetViewRect(Owner.Position), _places);
        fix least = fix.MaxValue;
        foreach (fix3 place in _places)
        {
            fix distance = (place - Owner.Position).lengthSquared;
            if (distance >= least)
                continue;
            least = distance;
            destination = place;
        }
        return _places.Count > 0;
    }
}
