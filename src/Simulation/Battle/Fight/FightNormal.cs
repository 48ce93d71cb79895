namespace CSCommon.Fight;

/// <summary>Normal attacks and most skills: strikes at set times, or shoots volleys of bullets.</summary>
public sealed partial class FightNormal : FightBase
{
    private SkillProxy _skillProxy = null!;
    private PassiveSkillProxy _passiveSkillProxy = null!;
    private BulletProxy _bulletProxy = null!;
    private EffectProxy _effectProxy = null!;
    private RoleProxy _roleProxy = null!;
    private StageProxy _stageProxy = null!;
    private TroopsProxy _troopsProxy = null!;
    private MapProxy _mapProxy = null!;
    private RogueProxy _rogueProxy = null!;
    private WildMonsterProxy? _wildMonsterProxy;

    // Damage factor that every double hit has.
    private fix _globalDoubleHit;

    private BulletEmitter? _bulletEmitter;
    private bool _isStopped;
    private fix _hitTime;
    private bool _isHitEnd;
    private bool _isShootEnd;
    private fix _elapse;
    private fix _attackRadius;
    private fix3 _attackPoint;

    // Volleys wait for the first hit time.
    private bool _waitShoot;
    private fix _guideTime;

    public override BulletEmitter? BulletEmitter => _bulletEmitter;
    public override fix3 AttackPoint => OverridePos != fix3.zero ? OverridePos : _attackPoint;
    public fix AttackRadius => _attackRadius;

    private WildMonsterProxy WildMonsters => _wildMonsterProxy ??= _fightProxy.RetrieveProxy<WildMonsterProxy>();

    public override void Init(FightProxy fightProxy, FightCalculator fightCalculator)
    {
        base.Init(fightProxy, fightCalculator);
        _skillProxy = fightProxy.RetrieveProxy<SkillProxy>();
        _passiveSkillProxy = fightProxy.RetrieveProxy<PassiveSkillProxy>();
        _bulletProxy = fightProxy.RetrieveProxy<BulletProxy>();
        _effectProxy = fightProxy.RetrieveProxy<EffectProxy>();
        _roleProxy = fightProxy.RetrieveProxy<RoleProxy>();
        _stageProxy = fightProxy.RetrieveProxy<StageProxy>();
        _troopsProxy = fightProxy.RetrieveProxy<TroopsProxy>();
        _mapProxy = fightProxy.RetrieveProxy<MapProxy>();
        _rogueProxy = fightProxy.RetrieveProxy<RogueProxy>();
        MiscConfig.Get(74, 0, out _globalDoubleHit);
    }

    public override void Start(RoleData attacker, SkillData skill, bool isDoubleHit)
    {
        Clear();
        Attacker = attacker;
        Skill = skill;
        TargetSelect = _fightProxy.TargetSelectorFactory.CreateTargetSelector(skill);
        if (!ChooseTarget())
        {
            FightClear(true);
            _fightProxy.FightEnd(this);
            return;
        }
        attacker.Target = Target;
        if (skill.IsGuideSkill)
        {
            _guideTime = skill.GuideTime;
            TellGuideTime(true);
        }
        skill.TargetCountDeclineNum = -1;
        _attackPoint = GetAttackPoint();
        _attackRadius = skill.IsHitPointOnTarget ? skill.Radius : skill.Distance + attacker.Model.HalfWidth;
        _fightCalculator.PrepareFightDamage(attacker, skill, this, isDoubleHit);
        if (isDoubleHit)
            Damage *= attacker.Attribute.DoubleHit + _globalDoubleHit;

        LookAtTarget();
        SetHitTime();
        SetEmitter();
        AddSelfBuffs();
        AddRandomSelfBuffs();
        AddRogue();
        if (attacker is HeroData hero && skill.Recruit != null)
            _passiveSkillProxy.AddRecruit(hero, skill.Recruit);
        CallMonster();
        if (!skill.IsNormalAttack)
            ClaimSkill();
    }

    /// <summary>The end is looked at before the volleys, so a fight outlives its last volley by a frame.</summary>
    public override void Update(fix dt)
    {
        _elapse += dt;
        if (Skill.HitTime is { } hitInfo)
        {
            _hitTime -= dt;
            if (!_isHitEnd && _hitTime <= fix.Zero)
                Hit(hitInfo);
        }
        FightEnd();
        if (_bulletEmitter == null)
            _isShootEnd = true;
        else if (!_waitShoot)
            _isShootEnd = _bulletEmitter.Update(dt);
    }

    public override void StopFight()
    {
        _isHitEnd = true;
        _isShootEnd = true;
        _isStopped = true;
        FightClear(false);
    }

    public override void AddGuideSkillTime(fix time)
    {
        _guideTime += time;
        TellGuideTime(false);
    }

    private void Clear()
    {
        _hitTime = fix.Zero;
        _elapse = fix.Zero;
        _attackRadius = fix.Zero;
        _attackPoint = fix3.zero;
        OverridePos = fix3.zero;
        OverrideRotation = fix.Zero;
        _isHitEnd = false;
        _isShootEnd = false;
        _waitShoot = false;
        _isStopped = false;
        _bulletEmitter = null;
    }

    /// <returns>False when tower defence has no target for a skill that needs one; elsewhere it starts all the same.</returns>
    private bool ChooseTarget()
    {
        if (_stageProxy.IsTowerDefence)
        {
            Target = Skill.NeedTarget ? FindTarget() : null;
            return !Skill.NeedTarget || Target != null;
        }
        Target = Attacker.Target ?? (Skill.NeedTarget ? FindTarget() : null);
        return true;
    }

    private RoleData? FindTarget()
    {
        if (Attacker is { IsTaunt: true, TauntSourceRole: { IsDead: false } taunting })
            return taunting;
        return TargetSelect?.FindTarget(Attacker, StartPoint, fix.Zero);
    }

    private fix3 StartPoint => Skill.WeaponInfo != null ? Skill.EmissionPosition : Attacker.Position;

    private fix3 GetAttackPoint()
    {
        if (!Skill.IsHitPointOnTarget)
            return StartPoint;
        if (Target != null)
            return Target.Position;
        fix distance = Skill.Distance;
        return Attacker.Position + new fix3(distance * fix.Cos(Attacker.Rotation), fix.Zero, distance * fix.Sin(Attacker.Rotation));
    }

    private void LookAtTarget()
    {
        if (!Skill.AttackNoRotate)
            FaceTarget(_attackPoint);
    }

    private void FightEnd()
    {
        if (_isStopped || !_isHitEnd || !_isShootEnd || (Skill.IsGuideSkill && _elapse < _guideTime))
            return;
        _isStopped = true;
        _fightProxy.FightEnd(this);
        FightClear(false);
    }

    private void FightClear(bool isBreak)
    {
        Target = null;
        RemoveEndBuff();
        if (!isBreak && !Skill.IsNormalAttack && !Skill.IsCanNormalAttack)
            Attacker.DisableAttack = false;
        if (Skill.IsGuideSkill)
            Attacker.IsGuidingSkill = false;
        ReleaseSkill();
        if (!Skill.IsNormalAttack)
            Attacker.IsPublicCd = false;
    }

    private void TellGuideTime(bool isStart)
    {
        if (Attacker is HeroData hero)
            HostLuaBridge.UpdateGuideSKillTime(hero, _guideTime, isStart);
    }
}
