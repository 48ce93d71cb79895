namespace CSCommon.Fight;

/// <summary>
/// Beams between the caster and several enemies. Each hurts its enemy at the hit times of the skill, and in between
/// whoever stands near the beam. Where an enemy dies, another takes its place.
/// </summary>
public sealed class FightConnectRoles : FightBase
{
    private readonly ObjectPool<FightCalculator.NearestRole> _queryList = new(() => new FightCalculator.NearestRole());
    private readonly ObjectPool<RoleLink> _roleLinks = new(() => new RoleLink());
    private readonly List<RoleData> _linkedTargets = [];
    private GroupAdapterProxy _groupAdapterProxy = null!;
    private RoleProxy _roleProxy = null!;
    private bool _isStopped;
    private bool _isHitEnd;
    private fix _elapse;
    private fix _hitTime;
    private int _connectEffectId;
    private int _connectWidth;
    private fix _connectDamagInterval;
    private fix _connectDamageFactor;

    // As many as were found at the start.
    private int _linkCount;
    private bool _needFindNewTargets;

    public IReadOnlyList<RoleLink> RoleLinks => _roleLinks.Content;
    public Action<RoleLink>? OnRoleLinkCreated { get; set; }
    public Action<RoleLink>? OnRoleLinkDestroyed { get; set; }

    public override fix3 AttackPoint => Attacker.Position;

    /// <summary>Whoever heard of the last attack's beams has nothing to do with the next one's.</summary>
    public override void Reset()
    {
        OnRoleLinkCreated = null;
        OnRoleLinkDestroyed = null;
    }

    public override void Init(FightProxy fightProxy, FightCalculator fightCalculator)
    {
        base.Init(fightProxy, fightCalculator);
        _groupAdapterProxy = fightProxy.RetrieveProxy<GroupAdapterProxy>();
        _roleProxy = fightProxy.RetrieveProxy<RoleProxy>();
    }

    public override void Start(RoleData attacker, SkillData skill, bool isDoubleHit)
    {
        _isStopped = false;
        _isHitEnd = false;
        _needFindNewTargets = false;
        _elapse = fix.Zero;
        _hitTime = fix.Zero;
        OverridePos = fix3.zero;
        OverrideRotation = fix.Zero;
        Attacker = attacker;
        Skill = skill;
        if (!HasParameters(4))
        {
            End();
            return;
        }
        _connectEffectId = fix.FloorToInt(skill.Parameter![0]);
        _connectWidth = fix.FloorToInt(skill.Parameter[1]);
        _connectDamagInterval = skill.Parameter[2];
        _connectDamageFactor = skill.Parameter[3];
        _fightCalculator.PrepareFightDamage(attacker, skill, this, isDoubleHit);
        SetHitTime();
        AddSelfBuffs();
        if (LinkNearest(skill.TargetCount, null))
            _linkCount = _roleLinks.Count;
        else
            End();
    }

    public override void Update(fix dt)
    {
        if (_isStopped)
            return;
        _elapse += dt;
        UpdateLinks(dt);
        // The caster may have died of its own hits.
        if (_isStopped)
            return;
        if (_needFindNewTargets && _roleLinks.Count < _linkCount)
            TryFindNewTargets();
        if (Skill.HitTime is { } hitInfo)
        {
            _hitTime -= dt;
            if (!_isHitEnd && _hitTime <= fix.Zero)
                Hit(hitInfo);
        }
        if (!_isStopped && _isHitEnd)
            End();
    }

    public override void StopFight()
    {
        _isHitEnd = true;
        _isStopped = true;
        FightClear();
    }

    private void SetHitTime()
    {
        _isHitEnd = true;
        // A count: a skill that leaves room for attacks lowers it for good.
        if (!Skill.IsNormalAttack)
            Attacker.DisableAttack = !Skill.IsCanNormalAttack;
        if (Skill.HitTime is not { } hitInfo)
            return;
        _isHitEnd = false;
        _hitTime = hitInfo.HitType switch
        {
            SkillData.HitEnum.Charged or SkillData.HitEnum.DelayFixTime => hitInfo.StartTime,
            SkillData.HitEnum.FixTime => hitInfo.Time,
            _ => LogicFrame.FrameIntervalF,
        };
    }

    private bool LinkNearest(int count, List<RoleData>? ignored)
    {
        fix radius = Skill.IsHitPointOnTarget ? Skill.Radius : Skill.Distance + Attacker.Model.HalfWidth;
        if (Attacker.Group == null || !_groupAdapterProxy.FindNearestUnits(
            false, Attacker.Group, count, Attacker.Position, radius, _queryList, ignored, Skill, null, false, FindAllType.None))
        {
            return false;
        }
        for (int i = 0; i < _queryList.Count; i++)
            CreateRoleLink(_queryList[i].Role);
        return _queryList.Count > 0;
    }

    private void CreateRoleLink(RoleData target)
    {
        RoleLink link = _roleLinks.Add();
        link.Caster = Attacker;
        link.Target = target;
        link.EffectId = _connectEffectId;
        link.Width = _connectWidth;
        link.DamageInterval = _connectDamagInterval;
        link.DamageCoefficient = _connectDamageFactor;
        link.ElapsedTime = fix.Zero;
        OnRoleLinkCreated?.Invoke(link);
    }

    private void UpdateLinks(fix dt)
    {
        for (int i = _roleLinks.Count - 1; i >= 0; i--)
        {
            RoleLink link = _roleLinks[i];
            link.ElapsedTime += dt;
            if (link.Target.IsDead)
            {
                OnRoleLinkDestroyed?.Invoke(link);
                _roleLinks.Remove(i);
                _needFindNewTargets = true;
            }
            else if (link.DamageInterval > fix.Zero && link.ElapsedTime >= link.DamageInterval)
            {
                link.ElapsedTime -= link.DamageInterval;
                CheckLineDamage(link);
                if (_isStopped)
                    return;
            }
        }
    }

    private void CheckLineDamage(RoleLink link)
    {
        fix3 start = link.Caster.Position;
        fix3 end = link.Target.Position;
        RoleData target = link.Target;
        fix width = link.Width;
        fix damage = Damage;
        Damage = damage * link.DamageCoefficient;
        foreach (RoleData role in _roleProxy.Manager.RoleDic.Values)
        {
            if (role.IsDead || role == target || role.Group == null || role.Group.Camp == Attacker.Group?.Camp
                || !IsPointNearLine(role.Position, start, end, width))
            {
                continue;
            }
            _fightCalculator.HitSingleTargetNoAddBuff(this, Attacker, Skill, role, Attacker.Position);
            if (_isStopped)
                break;
        }
        Damage = damage;
    }

    private static bool IsPointNearLine(fix3 point, fix3 lineStart, fix3 lineEnd, fix width)
    {
        fix3 line = lineEnd - lineStart;
        fix length = line.length;
        if (length < fix.Epsilon)
            return false;
        var direction = new fix3(line.x / length, line.y / length, line.z / length);
        fix3 way = point - lineStart;
        fix along = way.x * direction.x + way.y * direction.y + way.z * direction.z;
        if (along < fix.Zero || along > length)
            return false;
        return width >= (point - (lineStart + direction * along)).length;
    }

    private void TryFindNewTargets()
    {
        _linkedTargets.Clear();
        for (int i = 0; i < _roleLinks.Count; i++)
        {
            if (!_roleLinks[i].Target.IsDead)
                _linkedTargets.Add(_roleLinks[i].Target);
        }
        LinkNearest(_linkCount - _roleLinks.Count, _linkedTargets);
    }

    private void Hit(SkillData.HitInfo hitInfo)
    {
        if (Skill.Emission == null)
            HitHandle();
        if (_isStopped)
            return;
        if (hitInfo.HitType == SkillData.HitEnum.FixTime || _elapse >= hitInfo.Duration)
        {
            _isHitEnd = true;
            return;
        }
        _hitTime += hitInfo.Time * Attacker.SpeedFactor;
        Skill.HitTimeDeclineNum++;
    }

    private void HitHandle()
    {
        for (int i = _roleLinks.Count - 1; i >= 0 && !_isStopped; i--)
        {
            RoleData target = _roleLinks[i].Target;
            if (target.IsDead)
                continue;
            DecideBuffs();
            _fightCalculator.HitSingleTarget(this, Attacker, Skill, target, Attacker.Position);
        }
    }

    private void End()
    {
        _isStopped = true;
        _fightProxy.FightEnd(this);
        FightClear();
    }

    // The living lose the buffs that the beams gave them.
    private void FightClear()
    {
        for (int i = _roleLinks.Count - 1; i >= 0; i--)
        {
            RoleLink link = _roleLinks[i];
            List<SkillData.BuffInfo>? buffs = link.Target.IsDead ? null : Skill.TargetBuff;
            for (int k = 0; k < buffs?.Count; k++)
                _buffProxy.RemoveBuff(link.Target, buffs[k].BuffId);
            OnRoleLinkDestroyed?.Invoke(link);
        }
        _roleLinks.Clear();
        Target = null;
        if (!Skill.IsNormalAttack && !Skill.IsCanNormalAttack)
            Attacker.DisableAttack = false;
    }
}
