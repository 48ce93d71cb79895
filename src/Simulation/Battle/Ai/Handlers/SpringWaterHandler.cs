/*
 * Sends a hurt troop to the nearest spring and holds it there until its hit points are full. The
 * chosen spring is remembered between calls, so Execute searches only when it has none. Failure
 * means there is nothing to heal or no suitable spring, and Running that the troop is approaching
 * or healing.
 */
using static NSBehaviourTree.Node;

namespace CSCommon.TroopsAI;

/// <summary>Heals in a spring.</summary>
public class SpringWaterHandler(TroopBehaviour behaviour, TroopsProxy troopsProxy) : TroopHandler(behaviour, troopsProxy)
{
    private static readonly fix CheckInterval = MathUtils.Two;

    /// <summary>Above this share of its hit points a troop has no need: the single-precision 0.8.</summary>
    private static readonly fix EnterThreshold = fix.FromRaw(3435973888);

    private readonly BuildingProxy _buildingProxy = troopsProxy.RetrieveProxy<BuildingProxy>();
    private readonly SafeAreaProxy _safeAreaProxy = troopsProxy.RetrieveProxy<SafeAreaProxy>();
    private BuildingSpringWater? _springWater;
    private bool _isApproaching;
    private fix _lastCheckTime;

    public bool IsStayInSpringWater => _springWater != null && _springWater.Contains(Owner);

    public StatusEnum Execute()
    {
        // Leaving takes full hit points, while entering takes 0.8 or less: a troop at 75 of 100
        // sets out and stays past 80.
        if (Owner.Hp == Owner.MaxHp)
        {
            _springWater = null;
            _isApproaching = false;
            return StatusEnum.Failure;
        }
        if (_springWater == null)
        {
            _isApproaching = false;
            _springWater = FindSpring();
            if (_springWater == null)
                return StatusEnum.Failure;
        }
        if (_springWater.Contains(Owner))
        {
            _isApproaching = false;
            TroopsProxy.StopMove(Owner);
        }
        else if (!_isApproaching)
        {
            // If the troop can't set out, the flag stays false and the next call tries again.
            _isApproaching = Move(_springWater.Position);
        }
        return StatusEnum.Running;
    }

    private BuildingSpringWater? FindSpring()
    {
        if (Time - _lastCheckTime < CheckInterval)
            return null;
        _lastCheckTime = Time;
        if (Owner.Hp / Owner.MaxHp > EnterThreshold || _buildingProxy.FindNearestSpringWater(Owner) is not { } spring)
            return null;
        // The spring's inner radius goes into the test, not just its centre.
        return _safeAreaProxy.IsInSafeArea(spring.Position, spring.Data.InnerRadius, false) ? spring : null;
    }

    public override void MoveEnd(bool arrived, IMovable moved)
    {
        // Forgetting the spring makes the next Execute search again, once the interval has passed.
        _springWater = null;
        _isApproaching = false;
    }
}
