namespace ClientOnly.Fight.View;

/// <summary>
/// The attacker's other size for a part of its attack: two numbers are the size and its seconds, three have the seconds
/// before it in front.
/// </summary>
internal sealed class AttackScale : SchedulerRegister
{
    private readonly Action _ended;
    private readonly SchedulerCallback _change, _restore;
    private Role _attacker = null!;
    private float _scale, _duration, _oldScale;

    public AttackScale(Action ended)
    {
        _ended = ended;
        _change = Change;
        _restore = Restore;
    }

    public bool IsChanged => _oldScale != 0f;

    public void Begin(Role attacker, fix[]? scaleAttack)
    {
        _attacker = attacker;
        switch (scaleAttack)
        {
            case [var scale, var duration]:
                (_scale, _duration) = (scale, duration);
                if (attacker.Scale != _scale)
                    Change(0f);
                break;
            case [var delay, var scale, var duration]:
                (_scale, _duration) = (scale, duration);
                DelayCall(delay, _change);
                break;
        }
    }

    /// <summary>A change that hasn't come yet won't come any more.</summary>
    public void CancelDelay() => CancelCallback(_change);

    /// <summary>Back to the old size at once.</summary>
    public void Stop()
    {
        CancelDelay();
        if (IsChanged)
            Restore(0f);
    }

    private void Change(float elapsed)
    {
        // Another attack of the unit may have changed it already.
        _oldScale = _attacker.ScaleBeforeAttack ?? _attacker.Scale;
        _attacker.ScaleBeforeAttack = _oldScale;
        _attacker.Scale = _scale;
        DelayCall(_duration, _restore);
    }

    private void Restore(float elapsed)
    {
        CancelCallback(_restore);
        _attacker.Scale = _oldScale;
        _attacker.ScaleBeforeAttack = null;
        _oldScale = 0f;
        _ended();
    }
}
