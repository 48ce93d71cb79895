namespace CSCommon.GroupAdapter.Data;

// What fights do to single units, and the targets they ask for.
public partial class GroupAdapterProxy
{
    private static readonly Comparison<FightCalculator.NearestRole> NearestFirst = (a, b) => a.Distance.CompareTo(b.Distance);

    private Action<bool, IMovable>? _knockBackEnd;

    /// <summary>The length is a multiple of the struck group's attack radius.</summary>
    public void KnockBack(RoleData attacker, fix3 attackPoint, RoleData role, SkillData.KnockBackInfo knockBackInfo)
    {
        if (role.IsDead || role.Group is not { StaticForever: false } group)
            return;
        role.State = StateMachine.Transition(role.State, StateEnum.KnockBack);
        fix distance = knockBackInfo.Distance * group.AttackRadius;
        fix3 direction = knockBackInfo.DirOpposite ? attackPoint - role.Position : role.Position - attackPoint;
        direction.y = fix.Zero;
        if (direction == fix3.zero)
            direction = role.Position - attacker.Position;
        Push(role, direction.normalized, distance / knockBackInfo.Speed, distance, Ease.Out);
    }

    private void Push(RoleData role, fix3 direction, fix duration, fix distance, Ease ease)
    {
        _motionParams.Clear();
        _motionParams.Source = role;
        _motionParams.Pattern = Pattern.Straight;
        _motionParams.Ease = ease;
        _motionParams.Duration = duration;
        _motionParams.Direction = direction;
        _motionParams.Distance = distance;
        _motionParams.EndCallback = _knockBackEnd ??= KnockBackEnd;
        _motionProxy.Move(_motionParams);
        DispatchEvent(MEventType.MoveRole, _motionParams);
    }

    private static void KnockBackEnd(bool arrived, IMovable movable)
    {
        if (movable is RoleData { State: StateEnum.KnockBack } role)
            role.State = StateEnum.Stand;
    }

    public void Stun(GroupData group, bool isAdd)
    {
        foreach (RoleData role in group.Leaders)
            Stun(role, isAdd);
        foreach (RoleData role in group.Followers)
            Stun(role, isAdd);
    }

    public void Stun(RoleData role, bool isAdd)
    {
        if (role.Group is { StaticForever: true })
            return;
        role.IsStun = isAdd;
        if (!isAdd || role.IsImmunity)
            return;
        if (role.State != StateEnum.KnockBack)
            _roleProxy.StopMove(role, false);
        if (role.Group is { IsStun: true })
            StopMove(role.Group);
    }

    public void RoleDie(RoleData role, RoleData? attacker)
    {
        if (role.Hp != fix.Zero)
        {
            Log.Error("角色死亡时生命不为0");
            role.Hp = fix.Zero;
        }
        _propProxy.RoleDie(attacker, role);
        if (role is MonsterData monster)
            _wildMonsterProxy.MonsterDie(monster, attacker);
        else
            _troopsProxy.RoleDie(role, false, false);
    }

    /// <summary>Tells the AI of the group that was hit who did it.</summary>
    public void HitGroup(GroupData? attacker, RoleData target)
    {
        if (attacker is not TroopData troop || target.Group == null)
            return;
        if (target.Group is TroopData)
            _troopsAI.HitTroop(troop, target);
        else
            _monsterGroupAI.HitMonster(attacker, target.Group);
    }

    /// <summary>The nearest follower of the target group, else its nearest unit; for allies nobody needs a target group.</summary>
    public RoleData? FindNearestTarget(bool isFindAlly, GroupData attacker, fix3 center, fix distance) =>
        _manager.FindNearestTarget(isFindAlly, attacker, center, distance);

    /// <summary>The unit that a skill for a single target aims at.</summary>
    public RoleData? GetTarget(RoleData attacker, SkillData skill)
    {
        bool isHeal = skill.Type == SkillData.TypeEnum.Heal;
        if (isHeal && skill.TargetType == SkillData.TargetEnum.Self)
            return attacker;
        if (attacker.Group is not { } group || (group.Target ?? (isHeal ? group : null)) is not { } target)
            return null;
        fix reach = skill.Distance + (target.Position - attacker.Position).length + target.PickUpDiameter;
        return FindNearestTarget(isHeal, group, attacker.Position, reach);
    }

    /// <summary>
    /// Fills the list with up to so many units in range. Followers go first: those too many drop out at random, and
    /// leaders fill up at random. One unit without a skill means all of them, the nearest first.
    /// </summary>
    public bool FindNearestUnits(
        bool isFindAlly, GroupData attacker, int count, fix3 center, fix distance,
        ObjectPool<FightCalculator.NearestRole> queryResult, List<RoleData>? ignoreList, SkillData? skill,
        Func<SkillData, fix3, RoleData, bool>? filter, bool ignoreStealth, FindAllType findAllType)
    {
        if (!_manager.FindNearestTargets(
            isFindAlly, attacker, count, center, distance, queryResult, _queryResultLeader,
            ignoreList, skill, filter, ignoreStealth, findAllType))
        {
            return false;
        }

        bool isNearestWanted = count == 1 && skill == null;
        int missing = count - queryResult.Count;
        if (missing < 0 && !isNearestWanted)
        {
            for (; missing < 0; missing++)
                queryResult.Remove(Random.NextInt(0, queryResult.Count));
            return true;
        }
        for (; missing > 0 && _queryResultLeader.Count > 0; missing--)
        {
            FightCalculator.NearestRole leader = _queryResultLeader[Random.NextInt(0, _queryResultLeader.Count)];
            FightCalculator.NearestRole entry = queryResult.Add();
            entry.Role = leader.Role;
            entry.Distance = leader.Distance;
            _queryResultLeader.Remove(leader);
        }
        if (isNearestWanted)
            queryResult.Sort(NearestFirst);
        return true;
    }
}
