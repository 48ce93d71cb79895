/*
 * Judges whether a troop should leave the poison and leads it to a point in the safe area.
 * StayInSafeArea sets MustLeave, on which the inherited Execute then acts. Here Success means that
 * the troop may go on as it is, and Failure that it must leave. Both methods share LastCheckTime,
 * so a check in one delays the next in the other.
 */
using static NSBehaviourTree.Node;

namespace CSCommon.TroopsAI;

/// <summary>Back into the safe area, unless something is worth staying in the poison.</summary>
public class ExitPoisonHandler : ExitHazardHandler
{
    private readonly fix _stayPoisonMaxTime;
    private readonly TroopsAIProxy _troopsAIProxy;

    public ExitPoisonHandler(TroopBehaviour behaviour, TroopsProxy troopsProxy) : base(behaviour, troopsProxy)
    {
        MiscConfig.Get(138, 0, out _stayPoisonMaxTime);
        _troopsAIProxy = troopsProxy.RetrieveProxy<TroopsAIProxy>();
    }

    protected override fix CheckInterval => MathUtils.Two;

    protected override bool IsInHazard(TroopData troop) => StayInPoison(troop);

    protected override fix3 FirstDestination() => SafeArea.GetPointInSafeArea(Owner.PickUpRadius);

    protected override bool IsTrapped => Blackboard.NoWayEscape && IsWiderThanSafeArea;

    private bool IsWiderThanSafeArea =>
        SafeArea.SafeAreaShape is { } shape && (Owner.PickUpRadius >= shape.Size.x || Owner.PickUpRadius >= shape.Size.y);

    public StatusEnum StayInSafeArea(GroupData? target)
    {
        if (Blackboard.PickUpInPoison)
        {
            // A pick-up in the poison excuses the troop until PoisonTime reaches the limit; then
            // the flag is dropped and the usual check follows.
            if (!StayInPoison(Owner) || Owner.PoisonTime < _stayPoisonMaxTime)
                return StatusEnum.Success;
            Blackboard.PickUpInPoison = false;
        }
        // Between checks, or when the probability test fails, the former decision stands.
        if (Time - LastCheckTime >= CheckInterval)
        {
            LastCheckTime = Time;
            if (MayStay(target))
                MustLeave = false;
            else if (_troopsAIProxy.TestProbability(Owner, Config.ExitPoison, target))
                MustLeave = true;
        }
        return MustLeave ? StatusEnum.Failure : StatusEnum.Success;
    }

    private bool MayStay(GroupData? target)
    {
        if (!StayInPoison(Owner))
            return true;
        // This comes before the fight is looked at: only a troop too wide for the area may stay,
        // such as radius 5 in a shape of 8 by 5.
        if (Blackboard.NoWayEscape && SafeArea.SafeAreaShape != null)
            return IsWiderThanSafeArea;
        // A fight with a player who suffers too goes on.
        return Owner.IsAttacking && target is TroopData { IsControlByAI: false, IsStayPoison: true } player && player.PoisonFactor < fix.Half;
    }

    /// <summary>A resistant troop only minds the poison when half of its resistance is over.</summary>
    public bool StayInPoison(TroopData troop) =>
        troop.IsStayPoison
        && (troop.PoisonFactor < fix.Half
            || (Time - troop.PositionFactorTimestamp) / troop.PositionFactorTotalTime >= fix.Half);

    public override void MoveEnd(bool arrived, IMovable moved)
    {
        base.MoveEnd(arrived, moved);
        // If the poison still matters, MustLeave stays set and Execute starts another move.
        if (!StayInPoison(Owner))
            MustLeave = false;
    }
}
