namespace CSCommon.Fight;

/// <summary>
/// The caster dashes ahead, with its group if it leads one. Where the dash ends, those in reach get the skill's buffs, and
/// their troops turn on the caster's group. The hit time of the skill holds the length of the dash and its seconds.
/// </summary>
public sealed class FightMultiHit : FightBase
{
    private readonly MotionProxy.MotionParams _motionParams = new();
    private readonly Action<bool, IMovable> _moveEnd;
    private readonly List<RoleData> _roleList = [];
    private readonly List<RoleData> _tempList = [];
    private readonly List<GroupData> _groupList = [];

    // The first unit reached of each group.
    private readonly List<RoleData> _buffTarget = [];
    private MotionProxy _motionProxy = null!;
    private GroupAdapterProxy _groupAdapterProxy = null!;
    private TroopsAIProxy _troopsAIProxy = null!;
    private MapProxy _mapProxy = null!;
    private fix _hitTime;
    private MoveHitType _moveHitType;
    private fix3 _moveHitDir;
    private fix3 _attackPoint;

    public FightMultiHit() => _moveEnd = MoveEnd;

    private enum MoveHitType { None, Ready, Start, AdsorbHit, AddBuff, End }

    public override fix3 AttackPoint => _attackPoint;

    public override void Init(FightProxy fightProxy, FightCalculator fightCalculator)
    {
        base.Init(fightProxy, fightCalculator);
        _motionProxy = fightProxy.RetrieveProxy<MotionProxy>();
        _groupAdapterProxy = fightProxy.RetrieveProxy<GroupAdapterProxy>();
        _troopsAIProxy = fightProxy.RetrieveProxy<TroopsAIProxy>();
        _mapProxy = fightProxy.RetrieveProxy<MapProxy>();
    }

    public override void Start(RoleData attacker, SkillData skill, bool isDoubleHit)
    {
        Clear();
        Attacker = attacker;
        Skill = skill;
        if (skill.HitTime is not { HitType: SkillData.HitEnum.MoveHit })
        {
            Log.Error($"The skill {skill.Id} dashes without the hit type {SkillData.HitEnum.MoveHit}");
            _fightProxy.FightEnd(this);
            return;
        }
        attacker.Target = skill.CircleTarget ? null : _fightCalculator.GetTarget(attacker, skill);
        _attackPoint = attacker.Position;
        _fightCalculator.PrepareFightDamage(attacker, skill, this, isDoubleHit);
        FaceTarget(_attackPoint);
        // A count: a skill that leaves room for attacks lowers it for good.
        attacker.DisableAttack = !skill.IsCanNormalAttack;
        _moveHitDir = new fix3(fixMath.cos(attacker.Rotation), fix.Zero, fixMath.sin(attacker.Rotation));
        AddSelfBuffs();
        AddRandomSelfBuffs();
        if (!skill.IsNormalAttack)
            ClaimSkill();
        _moveHitType = MoveHitType.Ready;
    }

    public override void Update(fix dt)
    {
        if (_moveHitType == MoveHitType.Start)
            _attackPoint = Attacker.Position;
        if (_moveHitType is MoveHitType.None or MoveHitType.Start)
            return;
        _hitTime -= dt;
        if (_hitTime > fix.Zero)
            return;
        if (_moveHitType == MoveHitType.Ready)
            MoveHit(Skill.HitTime!);
        else if (_moveHitType == MoveHitType.AddBuff)
            ReachTargets();
        else
            FightEnd();
    }

    /// <summary>The caster still finishes its dash.</summary>
    public override void StopFight()
    {
        AllowControl();
        FightClear();
    }

    private void Clear()
    {
        _hitTime = fix.Zero;
        _attackPoint = fix3.zero;
        _moveHitDir = fix3.zero;
        _moveHitType = MoveHitType.None;
        _roleList.Clear();
        _tempList.Clear();
        _groupList.Clear();
        _buffTarget.Clear();
    }

    private void MoveHit(SkillData.HitInfo hitInfo)
    {
        FaceTarget(_attackPoint);
        Attacker.State = StateMachine.Transition(Attacker.State, StateEnum.KnockBack);
        _motionParams.Clear();
        _motionParams.Source = Attacker;
        _motionParams.Pattern = Pattern.Straight;
        _motionParams.Ease = Ease.In;
        _motionParams.Duration = hitInfo.StartTime;
        _motionParams.Direction = _moveHitDir;
        _motionParams.Distance = DashLength(hitInfo.Time);
        _motionParams.EndCallback = _moveEnd;
        _motionProxy.Move(_motionParams);
        _fightProxy.DispatchEvent(MEventType.MoveRole, _motionParams);
        _moveHitType = MoveHitType.Start;
        _roleList.Clear();

        Attacker.Rotation = fix.Atan2(_moveHitDir.z, _moveHitDir.x);
        _fightProxy.DispatchEvent(MEventType.SyncRoleRotation, Attacker);
        if (Attacker.Group is not { } group)
            return;
        group.Rotation = Attacker.Rotation;
        if (!Attacker.IsMainLeader)
            return;
        group.IsDisableControl = true;
        _motionParams.Source = group;
        _motionParams.EndCallback = null;
        _motionProxy.Move(_motionParams);
        _fightProxy.DispatchEvent(MEventType.MoveGroup, _motionParams);
    }

    // The dash ends at the border of the map.
    private fix DashLength(fix length)
    {
        fix3 end = Attacker.Position + _moveHitDir * length;
        fix3 clamped = _mapProxy.Manager.Current.Clamp(end, Attacker.Radius);
        return clamped.x == end.x && clamped.z == end.z ? length : (clamped - Attacker.Position).length;
    }

    // Also when another movement took the place of the dash. A dash that was broken off may end when this fight serves another unit.
    private void MoveEnd(bool isFinished, IMovable moved)
    {
        if (moved != Attacker)
            return;
        _moveHitType = MoveHitType.AddBuff;
        _hitTime = fix.Zero;
        _attackPoint = Attacker.Position;
    }

    private void ReachTargets()
    {
        _fightCalculator.TestHit(Attacker, Skill, _attackPoint, Skill.Distance, _roleList);
        AddLeaders();
        if (_roleList.Count > 0)
            AddTargetBuffs();
        for (int i = 0; i < _groupList.Count; i++)
        {
            if (_groupList[i] is TroopData troop && Attacker.Group is { } group)
                TurnOn(troop, group);
        }
        _groupList.Clear();
        _hitTime = fix.Zero;
        AllowControl();
        _moveHitType = MoveHitType.End;
    }

    // Whoever reaches a soldier reaches its leader.
    private void AddLeaders()
    {
        _tempList.Clear();
        _groupList.Clear();
        for (int i = 0; i < _roleList.Count; i++)
        {
            if (_roleList[i].Group is not { } group)
                continue;
            if (group.MainLeader is { } leader && !_tempList.Contains(leader) && !_roleList.Contains(leader))
                _tempList.Add(leader);
            if (!_groupList.Contains(group))
                _groupList.Add(group);
        }
        _roleList.AddRange(_tempList);
    }

    // Buffs for single units come at once; then each group gets all of them through its first unit.
    private void AddTargetBuffs()
    {
        if (Skill.TargetBuff is not { } buffs)
            return;
        _buffTarget.Clear();
        for (int i = 0; i < _roleList.Count; i++)
        {
            for (int k = 0; k < buffs.Count; k++)
            {
                if (buffs[k].Target == BuffData.TargetEnum.Target)
                    _fightCalculator.AddBuff(Attacker, _roleList[i], Skill, buffs[k]);
                else
                    FightCalculator.Represent(_buffTarget, _roleList[i]);
            }
        }
        for (int k = 0; k < buffs.Count; k++)
        {
            for (int i = 0; i < _buffTarget.Count; i++)
                _fightCalculator.AddBuff(Attacker, _buffTarget[i], Skill, buffs[k]);
        }
    }

    private void TurnOn(TroopData troop, GroupData group)
    {
        if (troop.IsControlByAI)
            _troopsAIProxy.SelectTarget(troop, group);
        else
            troop.Target = group;
        _groupAdapterProxy.EnterFightState(troop);
    }

    private void AllowControl()
    {
        if (Attacker.Group is { } group)
            group.IsDisableControl = false;
    }

    private void FightEnd()
    {
        if (!Attacker.IsDead)
            Attacker.State = StateEnum.Stand;
        _moveHitType = MoveHitType.None;
        _fightProxy.FightEnd(this);
        FightClear();
    }

    private void FightClear()
    {
        RemoveEndBuff();
        if (!Skill.IsCanNormalAttack)
            Attacker.DisableAttack = false;
    }
}
