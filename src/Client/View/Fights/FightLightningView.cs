namespace ClientOnly.Fight.View;

/// <summary>Who calls lightning down: two effects stay at the caster until the last bolt.</summary>
public sealed class FightLightningView : FightAnimatedView
{
    private const int CasterEffects = 2;

    private FightLightning? _fightLightning;
    private bool _isHitEnd;

    public override void StartFight(Role attacker, FightBase fightBase)
    {
        _fightLightning = fightBase as FightLightning;
        IsStopped = false;
        _isHitEnd = true;
        TurnAttacker();
        if (Skill.HitTime is not { } hit)
            return;
        _isHitEnd = false;
        DelayCall(hit.Duration, HitEnd);
        StartAnimation();
        for (int i = 0; i < CasterEffects && i < Skill.OtherEffects?.Length; i++)
        {
            if (Skill.OtherEffects[i] != 0)
                EffectMediator.AddEffect(attacker, Skill.OtherEffects[i]);
        }
    }

    public override void StopFight()
    {
        IsStopped = true;
        _isHitEnd = true;
        CancelCallback(HitEnd);
        EffectMediator.RemoveEffect(Attacker, Skill.OtherEffects);
        ReleaseAttacker();
        EffectMediator.RemoveEffect(Attacker, Skill.AttackEffect);
        EffectMediator.RemoveEffect(Attacker, Skill.RemoveEffect);
    }

    protected override void AddEffect()
    {
        if (_fightLightning != null)
            EffectMediator.AddEffect(Attacker, Skill.AttackEffect, _fightLightning.AttackPoint.ToFloatVec());
    }

    protected override void FightEnd()
    {
        if (IsStopped || !_isHitEnd)
            return;
        if (Attacker.IsFighting)
            ReleaseAttacker();
        FightMediator.FightEnd(this);
    }

    private void HitEnd(float elapsed)
    {
        _isHitEnd = true;
        EffectMediator.RemoveEffect(Attacker, Skill.RemoveEffect);
        for (int i = 0; i < CasterEffects && i < Skill.OtherEffects?.Length; i++)
            EffectMediator.RemoveEffect(Attacker, Skill.OtherEffects[i]);
        FightEnd();
    }
}
