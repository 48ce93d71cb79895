using System.Numerics;

namespace ClientOnly.Fight.View;

/// <summary>Blades that grow around the caster and shrink away at the end.</summary>
public sealed class FightRotatingBladeView : FightBaseView
{
    private const float GrowTime = 0.3f;
    private const float ShrinkTime = 0.2f;

    private FightRotatingBlade? _fightRotatingBlade;
    private EffectView? _effectView;
    private TweenHandle? _tweener;
    private float _radius;

    public override void StartFight(Role attacker, FightBase fightBase)
    {
        _fightRotatingBlade = (FightRotatingBlade)fightBase;
        _radius = _fightRotatingBlade.Radius;
        int effectId = _fightRotatingBlade.EffectId;
        _effectView = effectId == 0 ? null : EffectMediator.AddEffect(attacker, effectId, attacker.Position);
        if (_effectView == null)
        {
            _fightRotatingBlade = null;
            FightMediator.FightEnd(this);
            return;
        }
        _fightRotatingBlade.OnEnded += OnEnded;
        _effectView.OnViewLoaded(ViewLoaded);
    }

    public override void StopFight()
    {
        Leave();
        EffectMediator.RemoveEffect(_effectView);
        _effectView = null;
    }

    private void ViewLoaded(EffectView view)
    {
        if (view != _effectView || !view.LoadedEffect.Alive())
            return;
        view.LoadedEffect.Transform.LocalScale = Vector3.Zero;
        _tweener = Tweens.Scale(view.LoadedEffect.Transform, new(_radius), GrowTime);
    }

    private void OnEnded()
    {
        Leave();
        if (_effectView is { } view)
            Shrink(view, EffectMediator);
        _effectView = null;
        FightMediator.FightEnd(this);
    }

    private static void Shrink(EffectView view, Effect.EffectMediator effectMediator)
    {
        int play = view.PlayNumber;
        if (view.Transform is not { } node)
            return;
        Tweens.Scale(node, Vector3.Zero, ShrinkTime).OnComplete(() =>
        {
            if (view.PlayNumber == play)
                effectMediator.RemoveEffect(view);
        });
    }

    private void Leave()
    {
        _tweener?.Kill();
        _tweener = null;
        if (_fightRotatingBlade != null)
            _fightRotatingBlade.OnEnded -= OnEnded;
        _fightRotatingBlade = null;
    }
}
