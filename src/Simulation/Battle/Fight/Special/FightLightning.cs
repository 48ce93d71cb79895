namespace CSCommon.Fight;

/// <summary>
/// Strikes one unit in range at random, and as long as there are more in range another one in the next frame, up to as
/// many as the skill has targets.
/// </summary>
public sealed class FightLightning : FightBase
{
    private const int Nobody = -1;

    // Less than a frame.
    private static readonly fix ChainDelay = fix.FromRaw(0x51EB850);

    private StageProxy _stageProxy = null!;
    private bool _isStopped;
    private bool _isHitEnd;
    private fix _hitTime;
    private fix _elapse;
    private fix _attackRadius;
    private fix3 _attackPoint;

    // The chain of strikes that follows a hit time.
    private bool _multiHit;
    private fix _multiHitTime;
    private int _multiHitCount;

    public override fix3 AttackPoint => _attackPoint;

    public override void Init(FightProxy fightProxy, FightCalculator fightCalculator)
    {
        base.Init(fightProxy, fightCalculator);
        _stageProxy = fightProxy.RetrieveProxy<StageProxy>();
    }

    public override void Start(RoleData attacker, SkillData skill, bool isDoubleHit)
    {
        Clear();
        Attacker = attacker;
        Skill = skill;
        if (!ChooseTarget())
        {
            _fightProxy.FightEnd(this);
            FightClear();
            return;
        }
        skill.TargetCountDeclineNum = -1;
        _attackRadius = skill.IsHitPointOnTarget ? skill.Radius : skill.Distance + attacker.Model.HalfWidth;
        _attackPoint = GetAttackPoint();
        _fightCalculator.PrepareFightDamage(attacker, skill, this, isDoubleHit);
        FaceTarget(_attackPoint);
        SetHitTime();
        AddSelfBuffs();
        AddRandomSelfBuffs();
        if (!skill.IsNormalAttack)
            ClaimSkill();
    }

    public override void Update(fix dt)
    {
        _elapse += dt;
        if (Skill.HitTime is { } hitInfo)
        {
            _hitTime -= dt;
            if (!_isHitEnd && _hitTime <= fix.Zero)
                Hit(hitInfo);
            else if (_multiHit && !GoOn(dt))
                return;
        }
        if (_isStopped || !_isHitEnd)
            return;
        _fightProxy.FightEnd(this);
        FightClear();
    }

    public override void StopFight()
    {
        _isHitEnd = true;
        _isStopped = true;
        FightClear();
    }

    private void Clear()
    {
        _hitTime = fix.Zero;
        _elapse = fix.Zero;
        _attackRadius = fix.Zero;
        _attackPoint = fix3.zero;
        _isHitEnd = false;
        _isStopped = false;
        TargetSelect = null;
        _multiHitCount = 0;
        StopChain();
    }

    /// <returns>False when tower defence has no target for a skill that needs one.</returns>
    private bool ChooseTarget()
    {
        if (!_stageProxy.IsTowerDefence)
        {
            Attacker.Target = Skill.CircleTarget ? null : _fightCalculator.GetTarget(Attacker, Skill);
            return true;
        }
        if (Skill.NeedTarget)
        {
            TargetSelect = _fightProxy.TargetSelectorFactory.CreateTargetSelector(Skill);
            fix3 point = Skill.WeaponInfo != null ? Skill.EmissionPosition : Attacker.Position;
            Target = TargetSelect?.FindTarget(Attacker, point, fix.Zero);
            if (Target == null)
                return false;
        }
        // A skill that needs none goes on with the target of the use before.
        Attacker.Target = Target;
        return true;
    }

    private fix3 GetAttackPoint()
    {
        fix3 position = Attacker.Position;
        fix3? group = Attacker.Group?.Target?.Position;
        if (Skill.CircleTarget && group != null)
            return group.Value;
        if (!Skill.IsHitPointOnTarget)
            return position;
        if (Attacker.Target is { } target)
            return target.Position;
        fix distance = Skill.Distance;
        if (group != null && (position - group.Value).lengthSquared <= distance * distance)
            return group.Value;
        fix rotation = Attacker.Rotation;
        return new fix3(position.x + distance * fixMath.cos(rotation), position.y, position.z + distance * fixMath.sin(rotation));
    }

    private void SetHitTime()
    {
        _isHitEnd = true;
        // A count: a skill that leaves room for attacks lowers it for good.
        if (!Skill.IsNormalAttack)
            Attacker.DisableAttack = !Skill.IsCanNormalAttack;
        if (Skill.HitTime is not { } hitInfo)
        {
            Log.Error($"Skill config error：Skill id is {Skill.Id},HitTime is null!");
            return;
        }
        _isHitEnd = false;
        _hitTime = hitInfo.Time;
    }

    private void Hit(SkillData.HitInfo hitInfo)
    {
        _multiHitCount = 0;
        int reached = Strike();
        if (reached != Nobody)
            StartChain(reached);
        if (hitInfo.HitType == SkillData.HitEnum.FixTime || _elapse >= hitInfo.Duration)
        {
            _isHitEnd = true;
            return;
        }
        _hitTime += hitInfo.Time * Attacker.SpeedFactor;
        Skill.HitTimeDeclineNum++;
    }

    /// <returns>False when the chain is complete, which also puts the end of the fight off by a frame.</returns>
    private bool GoOn(fix dt)
    {
        if (_multiHitCount >= Skill.TargetCount)
        {
            StopChain();
            _multiHitCount = 0;
            return false;
        }
        _multiHitTime -= dt;
        if (_multiHitTime <= fix.Zero)
            StartChain(Strike());
        return true;
    }

    private void StartChain(int reached)
    {
        _multiHit = reached > 1;
        _multiHitTime = _multiHit ? ChainDelay : fix.Zero;
    }

    private void StopChain() => StartChain(0);

    /// <summary>The hit falls at the attack point; who was drawn becomes the target, and so the next point.</summary>
    /// <returns>How many units the search or the hit itself found last.</returns>
    private int Strike()
    {
        _attackPoint = GetAttackPoint();
        ObjectPool<FightCalculator.NearestRole> found =
            _fightCalculator.GetTargetHandler(Attacker, Skill, _attackPoint, _attackRadius, null);
        if (found.Count == 0)
            return Nobody;
        RoleData target = found[_fightProxy.Random.NextInt(found.Count)].Role;
        DecideBuffs();
        Attacker.Target = target;
        _fightCalculator.HitRole(this, Attacker, Skill, _attackPoint, _attackRadius, null);
        _multiHitCount++;
        return found.Count;
    }

    private void FightClear()
    {
        RemoveEndBuff();
        if (!Skill.IsNormalAttack && !Skill.IsCanNormalAttack)
            Attacker.DisableAttack = false;
        ReleaseSkill();
    }
}
