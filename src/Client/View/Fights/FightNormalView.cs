namespace ClientOnly.Fight.View;

/// <summary>
/// A strike: charging, if the skill wants it, then the animation with its effects. It is done when the animation, the
/// hits and a change of size are over.
/// </summary>
public sealed class FightNormalView : FightAnimatedView
{
    private readonly AttackScale _scale;
    private readonly SchedulerCallback _hitEnd, _startAnimationEnd;
    private AttackEffects _effects = null!;
    private FightNormal? _fightNormal;
    private bool _isHitEnd;

    public FightNormalView()
    {
        _scale = new AttackScale(ScaleEnd);
        _hitEnd = HitEnd;
        _startAnimationEnd = StartAnimationEnd;
    }

    public override void Init(FightMediator fightMediator)
    {
        base.Init(fightMediator);
        _effects = new AttackEffects(fightMediator);
        IsStopped = true;
        fightMediator.AddEventListener(MEventType.FightEnded, OnFightEnded, 0);
    }

    public override void StartFight(Role attacker, FightBase fightBase)
    {
        _fightNormal = fightBase as FightNormal;
        IsStopped = false;
        _isHitEnd = Skill.RemoveEffect == null || Skill.HitTime == null;
        if (!_isHitEnd)
            DelayCall(Skill.HitTime!.Duration, _hitEnd);
        _scale.Begin(attacker, Skill.ScaleAttack);
        TurnAttacker();
        if (Skill.HitTime is { HitType: SkillData.HitEnum.Charged } hit)
        {
            attacker.PlayAnimation(Skill.ChargedName, null, 1f, false, true);
            DelayCall(hit.StartTime, _startAnimationEnd);
        }
        else
        {
            StartAnimation();
        }
    }

    public override void StopFight()
    {
        IsStopped = true;
        _isHitEnd = true;
        CancelCallback(_hitEnd);
        CancelCallback(_startAnimationEnd);
        _scale.Stop();
        EffectMediator.RemoveEffect(Attacker, Skill.OtherEffects);
        ReleaseAttacker();
        _effects.Remove(Attacker, Skill);
    }

    public override void Destroy() => FightMediator.RemoveEventListener(MEventType.FightEnded, OnFightEnded);

    protected override void AddEffect()
    {
        if (_fightNormal != null)
            _effects.Add(Attacker, Skill, _fightNormal.AttackPoint.ToFloatVec(), _fightNormal.AttackRadius);
    }

    protected override void FightEnd()
    {
        if (IsStopped || !_isHitEnd)
            return;
        ReleaseIdle();
        if (_scale.IsChanged)
            return;
        CancelCallback(_startAnimationEnd);
        _scale.CancelDelay();
        FightMediator.FightEnd(this);
    }

    private void StartAnimationEnd(float elapsed) => StartAnimation();

    private void HitEnd(float elapsed)
    {
        CancelCallback(_startAnimationEnd);
        ReleaseAttacker();
        _isHitEnd = true;
        EffectMediator.RemoveEffect(Attacker, Skill.RemoveEffect);
        FightEnd();
    }

    private void ScaleEnd()
    {
        if (_isHitEnd)
            FightEnd();
    }

    // Releases those who were left in their fighting stance, also long after the attack.
    private void OnFightEnded(MEventArgs args)
    {
        if (!IsStopped && Attacker.ActiveSelf)
            ReleaseIdle();
    }

    private void ReleaseIdle()
    {
        if (!Attacker.IsPlaying && Attacker.IsFighting)
            Attacker.Any(false);
    }
}
