/*
 * Keeps a troop running while its target is locked on to it, and offers the same escape step to
 * ThreatHandler. Each step prefers a pick-up away from the threat and otherwise takes a safe
 * point. Execute reports Success once the target is dead or no longer locked on.
 */
using static NSBehaviourTree.Node;

namespace CSCommon.TroopsAI;

/// <summary>Runs from the target that hunts the troop.</summary>
public class FleeHandler(TroopBehaviour behaviour, TroopsProxy troopsProxy) : TroopHandler(behaviour, troopsProxy)
{
    private readonly TroopsAIProxy _troopsAIProxy = troopsProxy.RetrieveProxy<TroopsAIProxy>();
    private readonly SkillProxy _skillProxy = troopsProxy.RetrieveProxy<SkillProxy>();
    private readonly PropProxy _propProxy = troopsProxy.RetrieveProxy<PropProxy>();
    private readonly SafeAreaProxy _safeAreaProxy = troopsProxy.RetrieveProxy<SafeAreaProxy>();
    private bool _waitRandomMoveEnd;

    public StatusEnum Execute(GroupData? target)
    {
        if (target is not { IsDead: false } || !_troopsAIProxy.Manager.IsTargetLockMe(Owner, target))
            return StatusEnum.Success;
        _propProxy.UseShortcut(Owner, DropData.UsageEnum.ChasingOrEscape);
        _skillProxy.UseSkill(Owner, SkillKinds.Escape);
        EscapeAndPickup(DirectionTo(target), Owner.PickUpWidth);
        return StatusEnum.Running;
    }

    /// <summary>Towards something to pick up, if that isn't where the danger is, else to a safe point.</summary>
    public void EscapeAndPickup(fix3 threatDirection, fix fleeDistance)
    {
        Blackboard.PickUpInPoison = false;
        IPickUpAble? pickUp = Blackboard.FindNearestPickUpAble(Owner, threatDirection, out _);
        // A run to a safe point is left to finish; otherwise each call would choose a new one. A
        // pick-up interrupts it, and a troop that stands still chooses again.
        if (pickUp == null && _waitRandomMoveEnd && !Owner.IsStatic)
            return;
        fix3 destination = pickUp?.Position ?? Blackboard.GetSafePoint(Owner, threatDirection, fleeDistance);
        bool started = Move(destination);
        // The flags are written after Move, so a MoveEnd raised within that call can't undo them.
        // Only a run to a safe point counts as waiting.
        _waitRandomMoveEnd = started && pickUp == null;
        if (pickUp != null)
            Blackboard.PickUpInPoison = !_safeAreaProxy.IsInSafeArea(pickUp.Position, fix.One, false);
    }

    public override void MoveEnd(bool arrived, IMovable moved)
    {
        Blackboard.PickUpInPoison = false;
        _waitRandomMoveEnd = false;
    }
}
