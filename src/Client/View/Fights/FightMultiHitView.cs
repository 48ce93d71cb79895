namespace ClientOnly.Fight.View;

/// <summary>A dash, then a strike with an effect that follows it.</summary>
public sealed class FightMultiHitView : FightBaseView
{
    private const float StrikeDelay = 0.1f;
    private const float FollowUpDelay = 0.4f;

    // The skill's animations and other effects, by what they are for.
    private const int Dash = 0, Strike = 1, FollowUp = 1, Beginning = 2;

    private readonly AttackScale _scale;
    private readonly Action<string> _strikeEnd;
    private AttackEffects _effects = null!;
    private bool _isStopped;
    private bool _isStrikeOver, _isFollowUpOver;
    private FightMultiHit? _fight;

    public FightMultiHitView()
    {
        _scale = new AttackScale(FightEnd);
        _strikeEnd = MoveHitAnimationEndCall;
    }

    public override void Init(FightMediator fightMediator)
    {
        base.Init(fightMediator);
        _effects = new AttackEffects(fightMediator);
    }

    public override void StartFight(Role attacker, FightBase fightBase)
    {
        _fight = fightBase as FightMultiHit;
        _isStopped = false;
        // An early end of the other size must not end the attack before its strike.
        _isStrikeOver = _isFollowUpOver = Skill.HitTime == null;
        _scale.Begin(attacker, Skill.ScaleAttack);
        TurnAttacker();
        if (Skill.HitTime is not { } hit)
            return;
        PlayAnimation(Dash, null);
        AddOtherEffect(Dash);
        DelayCall(hit.StartTime + StrikeDelay, MoveHitAnimationEnd);
        AddOtherEffect(Beginning);
    }

    public override void StopFight()
    {
        _isStopped = true;
        Attacker.CancelAnimationEndCallback();
        _scale.Stop();
        EffectMediator.RemoveEffect(Attacker, Skill.OtherEffects);
        CancelCallback(MoveHitAnimationEnd);
        CancelCallback(MoveHitEffect1);
        Attacker.Any(false);
        _effects.Remove(Attacker, Skill);
    }

    private void MoveHitAnimationEnd(float elapsed)
    {
        if (Skill.OtherEffects is [var dashEffect, ..])
            EffectMediator.RemoveEffect(Attacker, dashEffect);
        if (_fight != null)
            _effects.Add(Attacker, Skill, _fight.AttackPoint.ToFloatVec(), 0f);
        PlaySound(Skill.AttackSound);
        DelayCall(FollowUpDelay, MoveHitEffect1);
        bool isPlaying = PlayAnimation(Strike, _strikeEnd);
        if (isPlaying && Attacker.IsPlaying)
            return;
        if (isPlaying)
            Attacker.CancelAnimationEndCallback(); // out of sight nobody tells of the end
        // Outside a fight nothing else ends the run of a dash without a strike.
        if (Attacker.IsWalking && !AttackerData.IsMoving)
            Attacker.Any(false);
        _isStrikeOver = true;
    }

    private void MoveHitEffect1(float elapsed)
    {
        AddOtherEffect(FollowUp);
        _isFollowUpOver = true;
        FightEnd();
    }

    private void MoveHitAnimationEndCall(string name)
    {
        _isStrikeOver = true;
        FightEnd();
    }

    private void FightEnd()
    {
        if (_isStopped || !_isStrikeOver || !_isFollowUpOver)
            return;
        if (Attacker.IsFighting)
            Attacker.Any(false);
        if (_scale.IsChanged)
            return;
        _scale.CancelDelay();
        FightMediator.FightEnd(this);
    }

    /// <returns>Whether the skill has it, and the attacker could play it.</returns>
    private bool PlayAnimation(int index, Action<string>? ended) =>
        Skill.AttackAnimation is { } animations && index < animations.Length
        && Attacker.PlayAnimation(animations[index].Name!, ended, SpeedOf(animations[index]), false, true);

    private void AddOtherEffect(int index)
    {
        if (Skill.OtherEffects is { } effects && index < effects.Length && effects[index] != 0)
            EffectMediator.AddEffect(Attacker, effects[index]);
    }
}
