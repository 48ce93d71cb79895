namespace ClientOnly.Fight.View;

/// <summary>An attack that plays the first of the skill's animations, as often as the skill wants it.</summary>
public abstract class FightAnimatedView : FightBaseView
{
    private readonly Action<string> _animationEnd;
    private int _animationTimes;
    private bool _isAnimating;

    protected FightAnimatedView() => _animationEnd = AnimationEnd;

    protected bool IsStopped { get; set; }

    /// <summary>Called at the end of each part of the attack; the view is done when none is left.</summary>
    protected abstract void FightEnd();

    /// <summary>The first time with effects and sound. An attack without animation has come to its end already.</summary>
    protected void StartAnimation()
    {
        _animationTimes = 0;
        AddEffect();
        PlaySound(Skill.AttackSound);
        if (Skill.AttackAnimation is { Length: > 0 })
            PlayAnimation();
        else
            FightEnd();
    }

    protected virtual void AddEffect()
    {
    }

    /// <summary>Whoever runs plays another animation, if the skill has one.</summary>
    protected virtual SkillData.AttackAnimationInfo? RunAnimation => Skill.RunAttackAnimation is [var first, ..] ? first : null;

    /// <summary>The attacker is free for other things.</summary>
    protected void ReleaseAttacker()
    {
        _isAnimating = false;
        Attacker.CancelAnimationEndCallback();
        Attacker.Any(false);
    }

    private void PlayAnimation()
    {
        SkillData.AttackAnimationInfo animation = Skill.AttackAnimation![0];
        float speed = SpeedOf(animation);
        _isAnimating = true;
        bool isPlaying = RunAnimation is { } running
            ? Attacker.Attack(animation.Name, running.Name, null, _animationEnd, speed)
            : Attacker.PlayAnimation(animation.Name!, _animationEnd, speed, false, true);
        if ((isPlaying && Attacker.IsPlaying) || !_isAnimating)
            return;
        // Nobody tells of an end: the attacker is stunned, or out of sight.
        if (isPlaying)
            Attacker.CancelAnimationEndCallback();
        _isAnimating = false;
        FightEnd();
    }

    private void AnimationEnd(string name)
    {
        // One that was cut short may be told late.
        if (!_isAnimating)
            return;
        _isAnimating = false;
        if (++_animationTimes < Skill.AttackAnimation![0].Times)
            PlayAnimation();
        else
            FightEnd();
    }
}
