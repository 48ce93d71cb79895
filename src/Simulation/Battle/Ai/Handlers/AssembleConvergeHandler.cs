/*
 * Decides now and then whether to regroup, then walks until the captain is near.
 * NoAssembleConverge is the gate: Success means stay, Failure means a walk is due, and between
 * checks the last decision stands. Execute does the walking and clears the decision when it ends.
 */
using static NSBehaviourTree.Node;

namespace CSCommon.TroopsAI;

/// <summary>Walks back to the captain.</summary>
public class AssembleConvergeHandler(TroopBehaviour behaviour, TroopsProxy troopsProxy) : TroopHandler(behaviour, troopsProxy)
{
    private static readonly fix CheckInterval = MathUtils.Two;

    private readonly TroopsAIProxy _troopsAIProxy = troopsProxy.RetrieveProxy<TroopsAIProxy>();
    private fix _lastCheckTime;
    private bool _noConverge = true;

    public StatusEnum NoAssembleConverge()
    {
        if (Owner.IsCaptain || Owner.Captain is not { IsDead: false } captain)
            return StatusEnum.Success;
        if (Time - _lastCheckTime >= CheckInterval)
        {
            _lastCheckTime = Time;
            if (captain.IsStayPoison)
            {
                // Calls off even a walk under way. A failed roll below, in contrast, leaves the
                // decision as it was.
                _noConverge = true;
            }
            else if (_troopsAIProxy.TestProbability(Owner, Config.AssembleConverge))
            {
                Behaviour.CancelTarget();
                _noConverge = false;
            }
        }
        return _noConverge ? StatusEnum.Success : StatusEnum.Failure;
    }

    public StatusEnum Execute()
    {
        if (_noConverge)
            return StatusEnum.Failure;
        if (!Owner.IsCaptain && Owner.Captain is { IsDead: false } captain)
        {
            fix3 way = captain.Position - Owner.Position;
            fix reach = Owner.PickUpRadius + captain.PickUpWidth;
            // Squares are compared, which spares a root: with a reach of 5 the troop walks while
            // the squared distance is 25 or more.
            if (way.lengthSquared >= reach * reach)
            {
                MoveAlong(way);
                return StatusEnum.Running;
            }
            TroopsProxy.StopMove(Owner);
        }
        // Reached on arrival and also when the captain is dead or gone; only arrival stops the
        // movement.
        _noConverge = true;
        return StatusEnum.Failure;
    }
}
