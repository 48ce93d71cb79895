namespace CSCommon.Fight;

// The one unit that another faces and walks to.
public partial class FightCalculator
{
    // A taunt of this kind points to the soldiers of the taunting hero.
    private const int TauntToSoldiers = 1;

    public RoleData? FindNearestTarget(RoleData attacker, SkillData skill)
    {
        if (attacker.Group is not { } group)
            return null;
        if (group.MainLeader == null)
        {
            Log.Error("There is no the Main Leader in group, power: " + group.Power + " type: " + (int)group.Type);
            return null;
        }
        if (skill.TargetType == SkillData.TargetEnum.Self)
            return attacker;
        if (attacker.IsConfusion)
            return GetRandomTargetByConfusion(attacker, group);
        if (attacker is { IsTaunt: true, TauntSourceRole: { IsDead: false } source })
            return TauntTarget(attacker, source);
        return group.Target is { IsDead: false } target
            ? FindNearestTarget(skill.Type == SkillData.TypeEnum.Heal, attacker, group, target)
            : null;
    }

    /// <summary>The target that the unit has while it is good enough, else a new one. Nothing is stored.</summary>
    public RoleData? GetTarget(RoleData attacker, SkillData skill)
    {
        RoleData? target = attacker.Target is { IsDead: false } living ? living : null;
        if (skill.Type == SkillData.TypeEnum.None && target != null)
            return target;
        if (attacker.IsConfusion)
            return FindNearestTarget(attacker, skill);
        if (target != null && !FightMath.IsOutOfRange(attacker.Position, target, skill.Distance))
            return target;
        return _groupAdapterProxy.GetTarget(attacker, skill);
    }

    private RoleData? FindNearestTarget(bool isFindAlly, RoleData attacker, GroupData group, GroupData target)
    {
        fix reach = (target.Position - attacker.Position).length + target.PickUpDiameter;
        return _groupAdapterProxy.FindNearestTarget(isFindAlly, group, attacker.Position, reach);
    }

    private RoleData TauntTarget(RoleData attacker, RoleData source)
    {
        if (attacker.TauntTargetType == TauntToSoldiers && source is HeroData { Mercenary: { } mercenary, Group: TroopData troop }
            && troop.SoldierType.TryGetValue(mercenary.SoldierType, out List<RoleData>? soldiers) && soldiers.Count > 0)
        {
            return soldiers[_roleProxy.Random.NextInt(0, soldiers.Count)];
        }
        return source;
    }

    /// <summary>The confused attack their own, other confused ones first.</summary>
    private RoleData? GetRandomTargetByConfusion(RoleData role, GroupData group)
    {
        _tempList.Clear();
        _tempList.AddRange(group.GetConfusions());
        _tempList.Remove(role);
        if (_tempList.Count == 0)
        {
            _tempList.AddRange(group.Followers);
            _tempList.AddRange(group.Leaders);
            _tempList.Remove(role);
        }
        return _tempList.Count > 0 ? _tempList[_roleProxy.Random.NextInt(0, _tempList.Count)] : null;
    }
}
