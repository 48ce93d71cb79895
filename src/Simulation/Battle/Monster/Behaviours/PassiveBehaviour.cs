/*
 * Waits until SomeBoydHitMe takes an attacker as target, which needs a group with no target that
 * is not on its way back. Update then carries on the chase at intervals.
 */
namespace CSCommon.WildMonsterGroupAI;

/// <summary>Strikes back at troops that attack from near enough.</summary>
public class PassiveBehaviour(WildMonsterGroupAIProxy proxy) : BehaviourBase(proxy)
{
    private static readonly fix CheckInterval = fix.One;

    private fix _elapse;

    public override void Clear()
    {
        base.Clear();
        _elapse = fix.Zero;
    }

    public override void SomeBoydHitMe(GroupData attacker)
    {
        if (IsTurnBack || Target != null || Owner.IsFarAwayTarget(attacker, Owner.ChaseRadius))
            return;
        SelectTarget(attacker);
        EnterState(StateEnum.Fight);
        _elapse = fix.Zero;
        // Starts the chase at once, adding no time to it.
        ChaseAndFight(fix.Zero);
    }

    public override void Update(fix deltaTime)
    {
        base.Update(deltaTime);
        if (Target == null || State == StateEnum.Idle || IsTurnBack)
            return;
        _elapse += deltaTime;
        if (_elapse < CheckInterval)
            return;
        _elapse -= CheckInterval;
        // Passes the whole interval, so the chase time keeps pace with the time between checks.
        ChaseAndFight(CheckInterval);
    }
}
