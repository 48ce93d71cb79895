namespace CSCommon.Fight;

/// <summary>
/// One use of a skill by one unit, from its start to its end. The fight service makes fights, steps them and uses them again.
/// </summary>
public abstract partial class FightBase : FightDamage
{
    protected FightProxy _fightProxy = null!;
    protected FightCalculator _fightCalculator = null!;
    protected BuffProxy _buffProxy = null!;

    public RoleData Attacker { get; protected set; } = null!;
    public RoleData? Target { get; protected set; }
    public SkillData Skill { get; protected set; } = null!;
    public ITargetSelector? TargetSelect { get; protected set; }

    /// <summary>Neither ended nor broken off.</summary>
    public bool IsRunning { get; internal set; }

    /// <summary>Starting or being stepped.</summary>
    internal bool IsAtWork { get; set; }

    /// <summary>Where the skill acts instead of at its own point; zero for nowhere else.</summary>
    public fix3 OverridePos { get; set; }

    /// <summary>Where volleys fly instead of in the emission's direction; zero for nowhere else.</summary>
    public fix OverrideRotation { get; set; }

    /// <summary>Called once when the fight ends by itself.</summary>
    public Action<RoleData>? EndSkillCallback { get; set; }

    public virtual BulletEmitter? BulletEmitter => null;

    public abstract fix3 AttackPoint { get; }

    /// <summary>
    /// Called each time the fight is taken for a new use. The attack numbers stay: who has none of its own hits with the last user's.
    /// </summary>
    public virtual void Reset()
    {
    }

    /// <summary>Called once, after it was made.</summary>
    public virtual void Init(FightProxy fightProxy, FightCalculator fightCalculator)
    {
        _fightProxy = fightProxy;
        _fightCalculator = fightCalculator;
        _buffProxy = fightProxy.RetrieveProxy<BuffProxy>();
    }

    public abstract void Start(RoleData attacker, SkillData skill, bool isDoubleHit);

    public abstract void Update(fix dt);

    /// <summary>Breaks the fight off; the fight service takes it back itself.</summary>
    public abstract void StopFight();

    public virtual void AddGuideSkillTime(fix time)
    {
    }
}
