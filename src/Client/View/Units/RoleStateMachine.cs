namespace ClientOnly.RoleModule;

/// <summary>Which animation a unit plays, and what follows it. The same table as in the battle allows the changes.</summary>
public sealed class RoleStateMachine : SchedulerRegister
{
    internal const float RunSpeed = 1.3f;
    internal const int RunAction = (int)RoleActionDefine.NormalAction.Run;

    private static readonly string[] JumpAction = ["10133", "10137"];
    private static readonly string[] JumpMoveAction = ["10134", "10138"];

    private readonly Role _role;
    private readonly IRoleModel _model;
    private readonly SchedulerCallback _onHitBackEnd, _stunEnd;
    private StateEnum _state = StateEnum.Stand;
    private int _moveAction;
    private float _moveSpeed;
    private bool _isHitBackTimeEnd;
    private GeneralParams _general;

    public RoleStateMachine(Role role, IRoleModel model)
    {
        (_role, _model) = (role, model);
        (_onHitBackEnd, _stunEnd) = (OnHitBackEnd, StunEnd);
    }

    private record struct GeneralParams(string? Name, float Speed, bool StandAfterEnd, Action<string>? AnimationEnd);

    public StateEnum State => _state;
    public bool IsStanding => _state == StateEnum.Stand;
    public bool IsWalking => _state == StateEnum.Move;
    public bool IsDead => _state == StateEnum.Death;
    public bool IsFighting => _state == StateEnum.Attack;

    /// <summary>Back to standing; or parked, with the last animation still in view.</summary>
    public bool Any(bool dontAnimation)
    {
        if (_state == StateEnum.Any)
            return true;
        Leave();
        _state = StateEnum.Any;
        if (!dontAnimation)
            Stand(false);
        return true;
    }

    public bool Stand(bool noPlayAnima)
    {
        if (noPlayAnima || _state == StateEnum.Stand)
            return true;
        if (!Change(StateEnum.Stand))
            return false;
        _model.PlayAnimation("idle", 1f);
        return true;
    }

    public bool Move(int action, float speed)
    {
        if (_state == StateEnum.Jump || (_state == StateEnum.Move && _moveAction == action))
            return true;
        if (!Change(StateEnum.Move))
            return false;
        (_moveAction, _moveSpeed) = (action, speed);
        _model.PlayAnimation("run", speed);
        return true;
    }

    /// <param name="time">Seconds of being thrown back.</param>
    public bool Hurt(float time)
    {
        if (!Change(StateEnum.Hurt))
            return false;
        _isHitBackTimeEnd = time == 0f;
        _model.PlayAnimation("hit", 1f);
        if (_isHitBackTimeEnd)
            Update(); // pictures without animations have no end to wait for
        else
            DelayCall(time, _onHitBackEnd);
        return true;
    }

    private void OnHitBackEnd(float elapsed)
    {
        _isHitBackTimeEnd = true;
        Update();
    }

    public bool Freeze()
    {
        if (!Change(StateEnum.Freeze))
            return false;
        _role.ChangeActionSpeed(float.MaxValue, 0f);
        return true;
    }

    public bool Death(string? action)
    {
        if (IsDead)
            return true;
        if (!Change(StateEnum.Death))
            return false;
        _model.PlayAnimation(action ?? "die", 1f);
        return true;
    }

    /// <summary>A moving unit has an attack of its own, where the skill names one.</summary>
    public bool Attack(string? normalAction, string? moveAction, float speed)
    {
        if (!Change(StateEnum.Attack))
            return false;
        string? action = string.IsNullOrEmpty(moveAction) || _role.IsStatic ? normalAction : moveAction;
        if (!string.IsNullOrEmpty(action))
            _model.PlayAnimation(action, speed);
        return true;
    }

    public bool General(string name, float speed, bool useTransition, bool standAfterEnd, Action<string>? animationEnd)
    {
        if (!Change(StateEnum.General))
            return false;
        _general = new(name, speed, standAfterEnd, animationEnd);
        _model.PlayAnimation(name, speed);
        return true;
    }

    public void CancelGeneralStateCallback()
    {
        if (_state == StateEnum.General)
            _general.AnimationEnd = null;
    }

    public bool Stun(float duration)
    {
        if (!Change(StateEnum.Stun))
            return false;
        _model.PlayAnimation(RoleActionDefine.CombineAction(_role.Pose, RoleActionDefine.ActionType.Normal, 0), 1f);
        DelayCall(duration, _stunEnd);
        return true;
    }

    private void StunEnd(float elapsed) => _role.Any(false);

    public bool Jump(uint index)
    {
        if (!Change(StateEnum.Jump))
            return false;
        string[] actions = _role.IsStatic ? JumpAction : JumpMoveAction;
        _model.PlayAnimation(actions[index < actions.Length ? (int)index : 0], 1f);
        return true;
    }

    public bool Born() => Change(StateEnum.Born);

    /// <summary>An animation is over, or the unit has a new body: goes on with what the state wants.</summary>
    public void Update()
    {
        switch (_state)
        {
            case StateEnum.Stand:
                _model.PlayAnimation("idle", 1f);
                break;
            case StateEnum.Move:
                _model.PlayAnimation("run", _moveSpeed);
                break;
            case StateEnum.Hurt when !_model.IsPlaying && _isHitBackTimeEnd:
                Any(true);
                if (_role.IsStatic)
                    Stand(false);
                else
                    Move(RunAction, RunSpeed);
                break;
            case StateEnum.General when !_model.IsPlaying:
                (string? name, Action<string>? ended) = (_general.Name, _general.AnimationEnd);
                _general.AnimationEnd = null;
                if (_general.StandAfterEnd)
                    Stand(false);
                ended?.Invoke(name!);
                break;
            case StateEnum.Jump when !_model.IsPlaying:
                _role.Any(false);
                if (!_role.IsStatic)
                    Move(RunAction, RunSpeed);
                break;
            case StateEnum.Born when !_model.IsPlaying:
                Stand(false);
                break;
        }
    }

    /// <summary>The unit goes out of view.</summary>
    public void Exit() => Leave();

    private bool Change(StateEnum state)
    {
        if (!StateMachine.CanTransition(_state, state))
            return false;
        Leave();
        _state = state;
        return true;
    }

    // What a state has scheduled or changed ends with it.
    private void Leave()
    {
        switch (_state)
        {
            case StateEnum.Hurt when !_isHitBackTimeEnd:
                _isHitBackTimeEnd = true;
                CancelCallback(_onHitBackEnd);
                break;
            case StateEnum.Stun:
                CancelCallback(_stunEnd);
                break;
            case StateEnum.Freeze:
                _role.ResetActionSpeed();
                break;
            case StateEnum.General when _model.IsPlaying && _general.AnimationEnd is { } ended:
                _general.AnimationEnd = null;
                ended(_general.Name!);
                break;
        }
    }
}
