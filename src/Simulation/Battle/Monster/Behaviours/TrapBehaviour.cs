/*
 * Drives a trap round a cycle of Idle, Run and Attack, one step per call of Work. Idle lasts until
 * the item is ready, Run until targets are found, and Attack until its animation time is over,
 * when the cooldown starts anew. Derived traps supply only the effect on the groups touched. Each
 * change of state goes through Enter, which keeps state and animation together.
 */
namespace CSCommon.WildMonsterGroupAI;

/// <summary>A placed item that makes itself ready, waits for somebody to touch it, strikes, and rests.</summary>
public abstract class TrapBehaviour(WildMonsterGroupAIProxy proxy) : PlacedItemBehaviour(proxy)
{
    protected const int TrapEffect = 1569;

    private static readonly fix ReadyDuration = (fix)3 / 4;
    private static readonly fix AttackDuration = (fix)7 / 8;

    private TrapState _currentState;
    private bool _isPlayingReady;
    private fix _readyTimer;
    private fix _attackTimer;

    private enum TrapState { Idle, Run, Attack }

    public override void Init(MonsterGroupData owner)
    {
        base.Init(owner);
        if (owner.MainLeader is { } item)
            item.NotSelectable = true;
        Enter(TrapState.Idle, "idle");
    }

    /// <summary>
    /// The ready timer needs no reset here, because entering Run zeroes it.
    /// </summary>
    public override void Clear()
    {
        base.Clear();
        _currentState = TrapState.Idle;
        _isPlayingReady = false;
        _attackTimer = fix.Zero;
    }

    protected override void Work(fix deltaTime)
    {
        switch (_currentState)
        {
            case TrapState.Idle when IsReady:
                Enter(TrapState.Run, "ready");
                _isPlayingReady = true;
                _readyTimer = fix.Zero;
                break;
            case TrapState.Run:
                GetReady(deltaTime);
                if (!FindTargets())
                    return;
                // A strike may cut the ready animation short; without this the flag would outlive
                // the state that it belongs to.
                _isPlayingReady = false;
                Enter(TrapState.Attack, "attack");
                Use();
                _attackTimer = fix.Zero;
                break;
            case TrapState.Attack:
                _attackTimer += deltaTime;
                // The trap rests for this time plus the cooldown, which restarts only afterwards.
                // With steps of 0.25 the fourth update reaches 1 and ends the attack.
                if (_attackTimer < AttackDuration)
                    return;
                Enter(TrapState.Idle, "idle");
                _attackTimer = fix.Zero;
                RestartCooldown();
                break;
        }
    }

    // Only for the eye: the trap strikes from the first moment.
    private void GetReady(fix deltaTime)
    {
        // The flag lets the switch to the run animation happen once per cycle.
        if (!_isPlayingReady)
            return;
        _readyTimer += deltaTime;
        if (_readyTimer < ReadyDuration)
            return;
        _isPlayingReady = false;
        PlayAnimation(Owner.MainLeader, "run");
    }

    private void Enter(TrapState state, string animation)
    {
        _currentState = state;
        PlayAnimation(Owner.MainLeader, animation);
    }
}
