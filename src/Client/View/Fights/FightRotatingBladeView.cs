using System.Numerics;

namespace ClientOnly.Fight.View;

/// <summary>Blades that grow around the caster and shrink away at the end.</summary>
public sealed class FightRotatingBladeView : FightBaseView
{
    private const float GrowTime = 0.3f;
    private const float ShrinkTime = 0.2f;

    private FightRotatingBlade? _fightRotatingBlade;
    private EffectPlay _effect;
    private TweenHandle? _tweener;
    private float _radius;

    public override void StartFight(Role attacker, FightBase fightBase)
    {
        _fightRotatingBlade = (FightRotatingBlade)fightBase;
        _radius = _fightRotatingBlade.Radius;
        int effectId = _fightRotatingBlade.EffectId;
        if (effectId == 0 || EffectMediator.AddEffect(attacker, effectId, attacker.Position) is not { } view)
        {
            _fightRotatingBlade = null;
            FightMediator.FightEnd(this);
            return;
        }
        _fightRotatingBlade.OnEnded += OnEnded;
        _effect = new(view);
        view.OnViewLoaded(ViewLoaded);
    }

    public override void StopFight()
    {
        Leave();
        EffectMediator.RemoveEffect(_effect.View);
        _effect = default;
    }

    private void ViewLoaded(EffectView view)
    {
        if (view != _effect.View || !view.LoadedEffect.Alive())
            return;
        view.LoadedEffect.Transform.LocalScale = Vector3.Zero;
        _tweener = Tweens.Scale(view.LoadedEffect.Transform, new(_radius), GrowTime);
    }

    private void OnEnded()
    {
        Leave();
        Shrink(_effect, EffectMediator);
        _effect = default;
        FightMediator.FightEnd(this);
    }

    private static void Shrink(EffectPlay effect, Effect.EffectMediator effectMediator)
    {
        if (effect.View?.Transform is { } node)
            Tweens.Scale(node, Vector3.Zero, ShrinkTime).OnComplete(() => effectMediator.RemoveEffect(effect.View));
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
