namespace CSCommon.UnitsAI;

/// <summary>
/// Fights for one unit: keeps a target, walks into reach, attacks at the pace that cooldown, animation and attack speed
/// allow, and casts a skill that is handed over.
/// </summary>
public class UnitAI
{
    // Seconds of an attack whose animation has no frame count, and of one animation frame.
    private static readonly fix ZeroSevenFive = fix.FromRaw(3221225472);
    private static readonly fix OneFrameDuration = fix.FromRaw(536870912);

    private StageProxy _stageProxy = null!;
    private RoleProxy? _roleProxy;
    private FightProxy _fightProxy = null!;
    private SkillProxy _skillProxy = null!;
    private Proxy _proxy = null!;
    private RoleData? _role;
    private SkillData? _attack;
    private fix _attackCd;
    private fix _lastAttackSpeed;
    private SkillData? _skill;

    /// <summary>None while the AI is stopped.</summary>
    public RoleData? Role => _role;

    public void Init(Proxy proxy, RoleData role)
    {
        RetrieveProxy(proxy);
        _role = role;
        SetAttackData();
    }

    public void RetrieveProxy(Proxy proxy)
    {
        _proxy = proxy;
        _roleProxy = proxy.RetrieveProxy<RoleProxy>();
        _fightProxy = proxy.RetrieveProxy<FightProxy>();
        _stageProxy = proxy.RetrieveProxy<StageProxy>();
        _skillProxy = proxy.RetrieveProxy<SkillProxy>();
    }

    public void SetSkill(SkillData skill) => _skill = skill;

    public void SetAttackData()
    {
        if (_role == null)
            return;
        _attack = _role.OverrideAttack is { Length: > 0 } attacks ? attacks[_role.OverrideAttackIndex] : _role.AttackData;
        UpdateAttackCd();
    }

    /// <summary>
    /// Attack speed shortens the pause between attacks first; what is left of it makes the animation faster.
    /// A cooldown with a range draws from the battle's random numbers each time.
    /// </summary>
    public void UpdateAttackCd()
    {
        if (_attack == null || _role == null)
            return;
        fix cd = _attack.Cd.x;
        if (_attack.Cd.x != _attack.Cd.y)
            cd = _proxy.Random.NextFix(_attack.Cd.x, _attack.Cd.y);

        fix animation = AnimationTime(_attack);
        fix attackSpeed = _role.Attribute.AttackSpeed;
        fix total = cd + animation;
        fix reduction = total - total / (fix.One + attackSpeed);
        if (cd >= reduction)
        {
            _attackCd = animation + (cd - reduction);
            _role.SpeedFactor = fix.One;
        }
        else
        {
            _attackCd = cd + (animation - reduction);
            _role.SpeedFactor = _attackCd / animation;
        }
        _lastAttackSpeed = attackSpeed;
    }

    private static fix AnimationTime(SkillData attack)
    {
        if (attack.AttackAnimation is not { Length: > 0 } animations)
            return fix.Zero;
        SkillData.AttackAnimationInfo info = animations[0];
        fix duration = info.DurationFrames >= 1
            ? info.DurationFrames * info.Times * OneFrameDuration
            : info.Times * ZeroSevenFive;
        return duration / info.Speed;
    }

    public void AttackDone()
    {
        if (_role == null)
            return;
        if (_role.OverrideAttack is { Length: > 0 } attacks)
        {
            _role.OverrideAttackIndex = (_role.OverrideAttackIndex + 1) % attacks.Length;
            SetAttackData();
        }
        else
        {
            UpdateAttackCd();
        }
    }

    /// <summary>A skill that was handed over is tried each frame, whatever the attack's cooldown, until it is cast.</summary>
    public void Update(fix deltaTime)
    {
        if (_role == null || _attack == null || _role.IsDead || (_role.IsStun && !_role.IsImmunity))
            return;
        if (_role.State == StateEnum.KnockBack || _role.IsFear)
            return;
        if (_skill != null)
        {
            MoveThenFight(_skill);
            return;
        }
        if (_role.Attribute.AttackSpeed != _lastAttackSpeed)
            UpdateAttackCd();
        if (_role.LastAttackTime > fix.Zero && _stageProxy.Time - _role.LastAttackTime < _attackCd)
            return;
        MoveThenFight(_attack);
    }

    /// <summary>The group left the fight, and nothing keeps the unit in it.</summary>
    public bool IsExitAttack => _role == null || (_role.Group is not { IsAttacking: true } && !_role.IsConfusion && !_role.IsTaunt);

    public void MoveThenFight(SkillData skill)
    {
        RoleData role = _role!;
        if (role.IsImmobility)
        {
            StopMove();
            return;
        }
        if (role.Target is not { IsDead: false } || IsConfusion() || (role.IsTaunt && role.Target != role.TauntSourceRole))
        {
            RoleData? found = _fightProxy.Calculator.FindNearestTarget(role, skill);
            role.Target = found;
            if (found == null)
            {
                StopMove();
                return;
            }
            if (found == role)
            {
                DoFight(skill);
                return;
            }
        }
        RoleData target = role.Target!;
        if (!FightMath.IsOutOfRange(role.Position, target, skill.Distance))
        {
            DoFight(skill);
            return;
        }
        fix3 way = target.Position - role.Position;
        DoMove(fix.Atan2(way.z, way.x));
    }

    /// <summary>Whether confusion asks for another target: only a member of the unit's own group in reach is kept.</summary>
    public bool IsConfusion()
    {
        RoleData role = _role!;
        if (!role.IsConfusion || role.Target is not { } target)
            return false;
        if (target.Group != role.Group)
            return true;
        fix distance = _attack!.Distance;
        return (target.Position - role.Position).lengthSquared > distance * distance;
    }

    public void DoFight(SkillData skill)
    {
        RoleData role = _role!;
        StopMove();
        if (!skill.IsNormalAttack)
        {
            _skillProxy.UseSkill(role.Group as TroopData, skill.SlotIndex, false);
            _skill = null;
            return;
        }
        if (role.DisableAttack)
            return;
        _fightProxy.StartFight(role, skill, false, null);
        _fightProxy.AttackTimesToAnger(role, skill);
        AttackDone();
    }

    public void DoMove(fix radians)
    {
        _role!.Speed = _roleProxy!.GetSpeed(_role);
        _roleProxy.MoveRole(_role, radians);
    }

    public void StopMove() => _roleProxy!.StopMove(_role!, false);

    public void Stop()
    {
        StopMove();
        _role!.ClearTarget();
        _role = null;
    }

    /// <summary>Sends a unit that fights from afar back to its place in the formation.</summary>
    /// <returns>Whether it had to go.</returns>
    public bool BackToFormation()
    {
        RoleData role = _role!;
        if (_stageProxy.AutoFight || !role.IsStatic || role.IsTaunt || role.Group is not { } group)
            return false;
        if (role.Career is not (CareerData.CareerEnum.Archer or CareerData.CareerEnum.Warlock or CareerData.CareerEnum.Puppet))
            return false;
        fix3 toCenter = group.Position - role.Position;
        if (toCenter.lengthSquared < group.PickUpRadiusSq || (toCenter + role.LocalPosition).lengthSquared < fix.Half)
            return false;
        role.Speed = _roleProxy!.GetSpeed(role);
        _roleProxy.MoveRole(role, group.Position + role.LocalPosition, ArrivalAtFormation);
        return true;
    }

    private void ArrivalAtFormation(bool success, IMovable movable)
    {
        if (!success || movable is not RoleData { Group: { } group } role)
            return;
        role.Rotation = group.Rotation;
        _roleProxy!.DispatchEvent(MEventType.SyncRoleRotation, role);
    }
}
