/*
 * Keeps a behaviour's target and runs its chase. SelectTarget and CancelTarget keep Target,
 * Owner.Target and the manager's selection in step, and each call of ChaseAndFight either fights,
 * moves closer or gives up.
 */
namespace CSCommon.WildMonsterGroupAI;

public abstract partial class BehaviourBase
{
    // Seconds of chase without a fight.
    private fix _noFightTime;

    // What the group gains in speed on its way back.
    private fix _speedScale;
    /// <summary>
    /// True while the gain is applied, so GiveUp adds it once and ArriveBack takes it off once.
    /// </summary>
    private bool _isChangedSpeed;

    public GroupData? Target { get; set; }

    public void SelectTarget(GroupData target)
    {
        if (Target is { } old)
        {
            _wildMonsterProxy.ExitFightState(Owner);
            _troopsAIProxy.Manager.UnselectTarget(Owner, old);
        }
        Target = target;
        _troopsAIProxy.Manager.SelectTarget(Owner, target);
        Owner.Target = target;
    }

    public void CancelTarget()
    {
        if (Target is not { } target)
            return;
        if (Owner.IsAttacking)
            _wildMonsterProxy.ExitFightState(Owner);
        _troopsAIProxy.Manager.UnselectTarget(Owner, target);
        Target = null;
        Owner.Target = null;
    }

    public void StartFight()
    {
        _noFightTime = fix.Zero;
        _wildMonsterProxy.EnterFightState(Owner);
    }

    public void StopFight() => _wildMonsterProxy.ExitFightState(Owner);

    /// <summary>Goes after the target until it is in reach, and gives up after some time or too far away.</summary>
    public void ChaseAndFight(fix deltaTime)
    {
        // A fight starts within AttackRadius but ends only beyond ExitFightRadius. With 5 and 7, a
        // target at 6 is fought on but not yet attacked anew.
        fix reach = Owner.IsAttacking ? Owner.ExitFightRadius : Owner.AttackRadius;
        if (!Owner.IsFarAwayTarget(Target, reach))
        {
            if (!Owner.IsAttacking && Target != null)
                StartFight();
            return;
        }
        if (Owner.IsAttacking)
            StopFight();
        // Grows only while the target is out of reach; StartFight sets it back to zero.
        _noFightTime += deltaTime;
        if (_noFightTime < _exitFightTime && !Owner.IsFarAwayTarget(Target, Owner.ChaseRadius))
            MoveToTarget();
        else
            GiveUp();
    }

    private void GiveUp()
    {
        if (!_isChangedSpeed)
        {
            _isChangedSpeed = true;
            Owner.ChangeSpeed(_speedScale);
        }
        _noFightTime = fix.Zero;
        CancelTarget();
        EnterState(StateEnum.Idle);
    }

    public void MoveToTarget()
    {
        if (Target is not { } target)
            return;
        fix3 way = target.Position - Owner.Position;
        // An angle in the x-z plane, height ignored: a target straight along +z gives half of pi.
        _wildMonsterProxy.Move(Owner, fix.Atan2(way.z, way.x));
    }
}
