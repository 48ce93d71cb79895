namespace ClientOnly.RoleModule;

// What a unit does, and who waits for the end of it.
public sealed partial class Role
{
    private string? _animationName;
    private string? _otherAnimationName;
    private Action<string>? _animationEndCallback;
    private Action<string>? _animationEnterCallback;

    public bool IsWalking => _stateMachine.IsWalking;
    public bool IsFighting => _stateMachine.IsFighting;
    public bool IsStanding => _stateMachine.IsStanding;
    public bool IsPlaying => _model.IsPlaying;

    public RoleActionDefine.Pose Pose
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            _stateMachine.Update();
        }
    } = RoleActionDefine.Pose.None;

    public bool Any(bool dontAnimation)
    {
        _animationEndCallback = null;
        return _stateMachine.Any(dontAnimation);
    }

    public bool Stand(bool noPlayAnima) => _stateMachine.Stand(noPlayAnima);

    public bool Walk(int action, float speed) => _stateMachine.Move(action, speed);

    public bool Born() => _stateMachine.Born();

    public bool Hurt(float time) => _stateMachine.Hurt(time);

    public bool Freeze() => _stateMachine.Freeze();

    public bool Stun(float duration) => _stateMachine.Stun(duration);

    public bool Jump(uint index) => Data.IsHero && _stateMachine.Jump(index);

    public void Revive()
    {
        if (!_stateMachine.IsDead)
            return;
        StopFade();
        _stateMachine.Any(false);
    }

    public bool PlayAnimation(string animation, Action<string>? animationEnd, float speed, bool useTransition, bool standAfterEnd) =>
        _stateMachine.General(animation, speed, useTransition, standAfterEnd, animationEnd);

    /// <summary>Whoever waits for the attack before is told with an empty name.</summary>
    public bool Attack(
        string? actionName, string? moveActionName, Action<string>? animationEnterCallback, Action<string>? animationEndCallback, float speed)
    {
        _animationName = actionName;
        _otherAnimationName = moveActionName;
        _animationEnterCallback = animationEnterCallback;
        if (!_stateMachine.Attack(actionName, moveActionName, speed))
        {
            _animationEnterCallback = null;
            return false;
        }
        Action<string>? before = _animationEndCallback;
        _animationEndCallback = null;
        before?.Invoke("");
        _animationEndCallback = animationEndCallback;
        return true;
    }

    public void CancelAnimationEndCallback()
    {
        _animationEndCallback = null;
        _stateMachine.CancelGeneralStateCallback();
    }

    public void CancelAnimationEnterCallback() => _animationEnterCallback = null;

    public void AnimationEnter(string name)
    {
        Action<string>? entered = _animationEnterCallback;
        _animationEnterCallback = null;
        entered?.Invoke(name);
    }

    public void AnimationEnd(string name)
    {
        if (!ActiveSelf)
            return;
        _stateMachine.Update();
        if (_animationEndCallback == null || (name != _animationName && name != _otherAnimationName))
            return;
        AnimationEnter(name);
        Action<string>? ended = _animationEndCallback;
        _animationEndCallback = null;
        ended?.Invoke(name);
    }

    /// <summary>The dead fall and fade.</summary>
    public void Death(string? action)
    {
        if (_stateMachine.IsDead)
            return;
        _model.SetPause(false);
        _stateMachine.Death(action);
        // The dead lie below the living.
        Transform.LocalPosition = Transform.LocalPosition with { Y = 0f };
        DeathCallback?.Invoke(this);
        StartFade();
    }

    public void ChangeActionSpeed(float time, float speed) => _model.ChangeActionSpeed(time, speed);

    public void ResetActionSpeed() => _model.ResetActionSpeed();
}
