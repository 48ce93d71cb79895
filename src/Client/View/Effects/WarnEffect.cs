namespace ClientOnly.Effect.View;

/// <summary>Plays a warning's animation so that it ends when the hit falls, however late its template arrives.</summary>
public sealed class WarnEffect : SchedulerRegister
{
    /// <summary>The animation of every warning; it lasts one second.</summary>
    private const string State = "state";

    private readonly List<Animator> _animators = [];
    private EffectMediator _effectMediator = null!;
    private EffectPlay _effect;
    private float _speed, _angle, _elapse;

    /// <param name="speed">Parts of the animation a second.</param>
    /// <param name="angle">Half of a sector's opening in radians; 0 for other shapes.</param>
    public void Init(EffectMediator effectMediator, EffectView effectView, float speed, float angle)
    {
        _effectMediator = effectMediator;
        _effect = new(effectView);
        _speed = speed;
        _angle = angle;
        _elapse = 0f;
        DelayCall(1f / speed, TimeOver);
        RepeatCall(0f, Tick);
        Tick(0f);
    }

    public void Stop()
    {
        CancelCallback(Tick);
        CancelCallback(TimeOver);
        _angle = _elapse = 0f;
        _effect = default;
        _animators.Clear();
    }

    private void Tick(float elapsed)
    {
        _elapse += elapsed;
        _effect.View?.Transform?.SceneObject.GetComponentsInChildren(_animators);
        if (_animators.Count == 0)
            return;
        CancelCallback(Tick);
        _animators[0].Speed = _speed;
        _animators[0].Play(State, _elapse * _speed);
        if (_angle == 0f || _animators.Count < 2)
            return;
        _animators[1].Speed = 0f;
        _animators[1].Play(State, 1f - 2f * _angle / MathF.PI);
    }

    private void TimeOver(float elapsed)
    {
        _effect.View?.Stop();
        Stop();
        _effectMediator.RemoveWarnEffect(this);
    }
}
