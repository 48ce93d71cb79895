/*
 * Decides on each call whether a troop fights, closes in on or drops its target. Success ends the
 * chase, because the target is gone, in reach or given up, while Running means the troop is still
 * on its way. Execute tests reach first, then every two seconds whether to give up, and only then
 * moves.
 */
using static NSBehaviourTree.Node;

namespace CSCommon.TroopsAI;

/// <summary>Brings the troop within reach of its target, or lets it go.</summary>
public class ChasingHandler(TroopBehaviour behaviour, TroopsProxy troopsProxy) : TroopHandler(behaviour, troopsProxy)
{
    private static readonly fix CheckInterval = MathUtils.Two;
    private readonly SkillProxy _skillProxy = troopsProxy.RetrieveProxy<SkillProxy>();
    private readonly TroopsAIProxy _troopsAIProxy = troopsProxy.RetrieveProxy<TroopsAIProxy>();
    private readonly PropProxy _propProxy = troopsProxy.RetrieveProxy<PropProxy>();
    private fix _lastCheckTime;

    public StatusEnum Execute(GroupData? target)
    {
        if (target is not { IsDead: false })
            return StatusEnum.Success;
        // A fighting troop is measured against ExitFightRadius, others against AttackRadius, so a
        // wider exit radius keeps a target at the edge from toggling the fight.
        if (!Owner.IsFarAwayTarget(target, Owner.IsAttacking ? Owner.ExitFightRadius : Owner.AttackRadius))
        {
            if (!Owner.IsAttacking)
                TroopsProxy.EnterFightState(Owner);
            return StatusEnum.Success;
        }
        if (Owner.IsAttacking)
            TroopsProxy.ExitFightState(Owner);
        // With NoWayEscape set, even a target beyond ChaseRadius is still followed.
        if (Time - _lastCheckTime >= CheckInterval && !Blackboard.NoWayEscape)
        {
            _lastCheckTime = Time;
            if (GivesUp(target))
            {
                Behaviour.CancelTarget();
                return StatusEnum.Success;
            }
        }
        MoveToTarget(target);
        if (!target.IsStatic && target.Type == GroupData.TypeEnum.Troop)
        {
            _propProxy.UseShortcut(Owner, DropData.UsageEnum.ChasingOrEscape);
            _skillProxy.UseSkill(Owner, SkillKinds.Chase);
        }
        return StatusEnum.Running;
    }

    /// <summary>
    /// The probability is tested last, only if distance and blackboard haven't already ended the
    /// chase.
    /// </summary>
    private bool GivesUp(GroupData target) =>
        Owner.IsFarAwayTarget(target, Owner.ChaseRadius) || Blackboard.DontChase(Owner)
        || _troopsAIProxy.TestProbability(Owner, Config.Comprehensive, Config.StopChasing, target, false);
}
