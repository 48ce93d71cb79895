namespace ClientOnly.Fight.View;

/// <summary>
/// Shows one attack of one unit. It only reads the battle, times itself in view time, and serves another attack when it has
/// told the fight mediator that it is done or was stopped.
/// </summary>
public abstract class FightBaseView : SchedulerRegister
{
    private SoundMediator _soundMediator = null!;

    public Role Attacker { get; private set; } = null!;

    /// <summary>The unit that attacks; its view may serve another unit by the end.</summary>
    public RoleData AttackerData { get; private set; } = null!;

    public SkillData Skill { get; private set; } = null!;

    protected FightMediator FightMediator { get; private set; } = null!;
    protected EffectMediator EffectMediator { get; private set; } = null!;
    protected RoleMediator RoleMediator { get; private set; } = null!;

    /// <summary>Called once, when the view is made.</summary>
    public virtual void Init(FightMediator fightMediator)
    {
        FightMediator = fightMediator;
        _soundMediator = fightMediator.RetrieveMediator<SoundMediator>()!;
        EffectMediator = fightMediator.RetrieveMediator<EffectMediator>()!;
        RoleMediator = fightMediator.RetrieveMediator<RoleMediator>()!;
    }

    public void Begin(Role attacker, RoleData unit, FightBase fight)
    {
        Attacker = attacker;
        AttackerData = unit;
        Skill = fight.Skill;
        StartFight(attacker, fight);
    }

    /// <summary>Called for each attack.</summary>
    public abstract void StartFight(Role attacker, FightBase fightBase);

    /// <summary>The attack is over at once: no timer and no effect may stay.</summary>
    public abstract void StopFight();

    /// <summary>The battle is over, and the view won't be used again.</summary>
    public virtual void Destroy()
    {
    }

    /// <summary>Only attacks of the troop that the player watches are heard.</summary>
    protected void PlaySound(int soundId)
    {
        if (soundId != 0 && AttackerData.Group is { IsObserved: true } && _soundMediator.IsPlaySkillSound(Attacker))
            _soundMediator.PlaySound(soundId, Attacker.Audio);
    }

    protected void TurnAttacker() => Attacker.Rotation = MathUtils.RadToDeg(AttackerData.Rotation);

    protected float SpeedOf(SkillData.AttackAnimationInfo animation)
    {
        float factor = AttackerData.SpeedFactor;
        return factor == 0f ? animation.Speed : (float)animation.Speed / factor;
    }
}
