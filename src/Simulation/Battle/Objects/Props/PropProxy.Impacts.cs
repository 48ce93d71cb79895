/*
 * Applies everything that a prop can do, for props eaten from the map, used from a slot or made by
 * a recipe. DoPropImpact goes through the fields of the drop, where zero or null means that the
 * prop lacks that effect, and the helpers below spread buffs and experience to others. Only eaten
 * props bring a position and share weights; slots and recipes pass null weights, and slots a zero
 * position.
 */
namespace CSCommon.Prop;

// What props do, always in the same order.
public partial class PropProxy
{
    private void DoPropImpact(GroupData group, DropData drop, fix3 position, SortedDictionary<GroupData, fix>? shareWeight)
    {
        var troop = group as TroopData;
        if (drop.Buff != null)
            AddBuff(group, drop, drop.Buff);
        if (drop.DecCd != fix.Zero)
            _skillProxy.RandomDecCd(group, drop.DecCd, null);
        // These effects need a troop; another kind of group passes over them.
        if (troop != null)
        {
            if (drop.Anger != 0)
                _skillProxy.AddAnger(troop, drop.Anger);
            if (drop.RandomAnger != fix2.zero)
                _skillProxy.RandomAddAnger(troop, drop.RandomAnger.x, drop.RandomAnger.y);
            if (drop.Exp != 0)
                AddExp(troop, drop, shareWeight);
            if (drop.Pet != 0)
                AddPet(troop, drop.Pet, position);
        }
        // A group without a leader, or a skill id without a configuration, starts no fight.
        if (drop.SkillId != 0 && group.MainLeader is { } leader && _skillProxy.Manager.GetSkillConfig(drop.SkillId) is { } skill)
            _fightProxy.StartFight(leader, skill, false, null);
        if (drop.BuildingId != 0)
            _buildingProxy.SpawnBuilding(group, drop.BuildingId);
        if (drop.SuckSoldier is { } suck && troop != null)
            _soldierSpawner.SuckSoldier(troop, suck.Radius, suck.MaxCount);
        _stageProxy.Mode.PickUpProp(group, drop);
    }

    private void AddBuff(GroupData group, DropData drop, SkillData.BuffInfo buff)
    {
        if (drop.AddBuffToOther)
        {
            AddBuff(_stageProxy.Mode.BuffedByProps, buff);
            return;
        }
        AddBuff(group.MainLeader, buff);
        if (group.IsObserved)
            HostLuaBridge.PickUpProp(drop.Id);
        // A shared buff is not divided: each living teammate gets it in full.
        if (!drop.Share || group is not TroopData troop)
            return;
        foreach (TroopData teammate in troop.Teammate)
        {
            if (!teammate.IsDead)
                AddBuff(teammate.MainLeader, buff);
        }
    }

    private void AddBuff(RoleData? leader, SkillData.BuffInfo buff)
    {
        if (leader != null)
            _buffProxy.AddBuff(leader, leader, buff.Target, buff.BuffId, buff.Level, 0);
    }

    private void AddExp(TroopData troop, DropData drop, SortedDictionary<GroupData, fix>? shareWeight)
    {
        int exp = drop.Exp;
        if (drop.Share && shareWeight != null)
        {
            foreach ((GroupData group, fix weight) in shareWeight)
            {
                // For 100 experience with an ally at 0.25, the ally gets 25 and the picker 75. The
                // picker also keeps what rounding cuts off and the parts of dead groups.
                int part = fix.FloorToInt(drop.Exp * weight);
                if (part == 0 || group == troop || group.IsDead || group is not TroopData ally)
                    continue;
                exp -= part;
                _troopsProxy.AddExp(ally, part);
            }
        }
        _troopsProxy.AddExp(troop, exp);
    }

    /// <summary>A pet from a slot has no point of its own and appears beside the troop.</summary>
    private void AddPet(TroopData troop, int serialNumber, fix3 position)
    {
        // UseShortcut passes the zero point, which is taken here as no point at all.
        if (position.x == fix.Zero && position.z == fix.Zero)
            position = _soldierSpawner.GetRandomSpawnPoint(troop.Position, troop.PickUpRadius);
        // From the pet to the troop, so that the angle turns the pet towards its owner.
        fix3 way = troop.Position - position;
        _troopsProxy.AddPet(troop, serialNumber, position, fixMath.atan2(way.z, way.x));
        if (troop.IsMine)
            _stageProxy.Statistics.CollectMonterCnt++;
    }
}
