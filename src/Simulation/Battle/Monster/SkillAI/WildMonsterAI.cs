namespace CSCommon.WildMonsterAI;

/// <summary>
/// Chooses what a fighting unit does next: a skill whose time has come, a skill that lost hit points call for, or else
/// its normal attack. It follows its target until that is in reach.
/// </summary>
public partial class WildMonsterAI
{
    /// <summary>Seconds of rest after an attack, and after a skill that names none.</summary>
    private static readonly fix ShortRest = fix.Half;

    private SkillProxy _skillProxy = null!;
    private RoleProxy _roleProxy = null!;
    private FightProxy _fightProxy = null!;
    private StageProxy _stageProxy = null!;

    private RoleData? _role;
    private SkillData? _attack;
    private fix _attackCd;

    // Seconds since the fight began; fear holds this clock.
    private fix _fightTime;

    // Chosen, but not cast yet.
    private SkillData? _skill;
    private fix _publicCd;

    public void Init(Proxy proxy, RoleData role)
    {
        RetrieveProxy(proxy);
        _role = role;
        _attack = role.AttackData;
        UpdateAttackCd(role);
        FillSkill(role);
        if (role is not MonsterData monster)
            return;
        InitHpSkillInfo(monster);
        monster.HpChangeCall = RoleHpChange;
    }

    public void RetrieveProxy(Proxy proxy)
    {
        _skillProxy = proxy.RetrieveProxy<SkillProxy>();
        _roleProxy = proxy.RetrieveProxy<RoleProxy>();
        _fightProxy = proxy.RetrieveProxy<FightProxy>();
        _stageProxy = proxy.RetrieveProxy<StageProxy>();
    }

    public void Update(fix deltaTime)
    {
        if (_role is not { IsFear: false } role)
            return;
        _fightTime += deltaTime;
        _publicCd -= deltaTime;
        if (role.IsDead || role.State == StateEnum.KnockBack || role is { IsStun: true, IsImmunity: false }
            || role is { DisableAttack: true, DisableSkill: true } || _publicCd > fix.Zero)
        {
            return;
        }
        role.IsPublicCd = false;
        bool hasActed = TryToSkill(role);
        hasActed |= TryToHpSkill(role);
        if (!hasActed)
            TryToAttack(role);
    }

    /// <summary>The unit keeps its timers: they run on until it fights again.</summary>
    public void Stop()
    {
        if (_role is not { } role)
            return;
        _roleProxy.StopMove(role, false);
        role.ClearTarget();
        if (role is AnimalData animal)
            KeepSkillTimes(animal);
        if (role is MonsterData monster)
            KeepHpSkillTimes(monster);
        role.HpChangeCall = null;
        _role = null;
    }

    private void UpdateAttackCd(RoleData role)
    {
        if (_attack == null)
            return;
        fix2 range = _attack.Cd;
        fix cd = range.x != range.y ? _stageProxy.Random.NextFix(range.x, range.y) : range.x;
        _attackCd = MathUtils.Cooldown(cd, fix.One + role.Attribute.AttackSpeed);
    }

    private void TryToAttack(RoleData role)
    {
        if (_attack == null || role.DisableAttack
            || (role.LastAttackTime > fix.Zero && _stageProxy.Time - role.LastAttackTime < _attackCd))
        {
            return;
        }
        ChaseAndFight(role, _attack);
    }

    private void ChaseAndFight(RoleData role, SkillData skill)
    {
        if (role.Target is not { IsDead: false })
        {
            if (_stageProxy.IsTowerDefence)
            {
                DoFight(role, skill);
                return;
            }
            role.Target = _fightProxy.Calculator.FindNearestTarget(role, skill);
        }
        if (role.Target is not { } target)
            _roleProxy.StopMove(role, false);
        else if (target == role || !FightMath.IsOutOfRange(role.Position, target, skill.Distance))
            DoFight(role, skill);
        else
            DoMove(role, fix.Atan2(target.Position.z - role.Position.z, target.Position.x - role.Position.x));
    }

    private void DoMove(RoleData role, fix radians)
    {
        if (!_stageProxy.IsTowerDefence)
            role.Speed = _roleProxy.GetSpeed(role);
        _roleProxy.MoveRole(role, radians);
    }

    private void DoFight(RoleData role, SkillData? skill)
    {
        if (skill == _skill)
            DoSkill(role);
        else
            DoAttack(role);
    }

    private void DoSkill(RoleData role)
    {
        if (role.DisableSkill || _skill == null)
            return;
        _roleProxy.StopMove(role, false);
        _fightProxy.StartFight(role, _skill, false, null);
        // The cast may have been the unit's end.
        if (_role != role)
            return;
        // Lost hit points may have called for another skill meanwhile.
        if (_skill != null)
            _publicCd = _skill.GlobalCD > fix.Zero ? _skill.GlobalCD : ShortRest;
        else
            Log.Info("WildMonsterAI:DoSkill _skill == null " + role.SerialNumber);
        role.IsPublicCd = true;
        _skill = null;
    }

    private void DoAttack(RoleData role)
    {
        if (role.DisableAttack)
            return;
        _roleProxy.StopMove(role, false);
        UpdateAttackCd(role);
        _fightProxy.StartFight(role, _attack, false, null);
        _publicCd = ShortRest;
    }
}
