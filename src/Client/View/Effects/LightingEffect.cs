namespace ClientOnly.Effect.View;

/// <summary>Lightning whose far end stays on its target. It ends with its effect, or when an end is gone.</summary>
public sealed class LightingEffect : SchedulerRegister
{
    private EffectMediator _effectMediator = null!;
    private IView? _target;
    private LinkEffect? _le;
    private EffectPlay _effect;

    /// <summary>None once it plays for somebody else.</summary>
    public EffectView? Ev => _effect.View;

    public void Init(IView target, EffectView ev, EffectMediator effectMediator)
    {
        _target = target;
        _effect = new(ev);
        _effectMediator = effectMediator;
        _le = null;
        RepeatCall(0f, OnTick);
        OnTick(0f);
    }

    public void Stop()
    {
        CancelCallback(OnTick);
        _le = null;
    }

    private void OnTick(float elapsed)
    {
        if (Ev?.Transform is not { } node || _target == null)
        {
            End();
            return;
        }
        if (!_le.Alive())
        {
            _le = node.SceneObject.GetComponentInChildren<LinkEffect>();
            // Without a link there is nothing to wait for once the effect is over.
            if (_le == null && !Ev.IsUsing)
                End();
            return;
        }
        Transform? target = _target.Transform;
        if (!_le.Point2.Alive() || !target.Alive())
        {
            End();
            return;
        }
        _le.Point2.Position = target.Position;
        if (!Ev.IsUsing)
            End();
    }

    private void End()
    {
        Stop();
        _effectMediator.RemoveLightingEffect(this);
    }
}
