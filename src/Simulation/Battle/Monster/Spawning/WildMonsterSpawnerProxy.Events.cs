/*
 * Brings groups into the battle when an event calls for them. Rows wait in _trigger under their
 * condition; the event methods walk the rows of theirs, and Trigger either spawns the group or
 * hands it to the timed entries in _spawner. The walks run from the end because a fired row may be
 * removed on the way. ReleaseIfEmpty then gives an emptied list back to the pool. TestRange is
 * driven by the clock instead of a call from the battle.
 */
using SpawnCondition = CSCommon.WildMonster.Data.MonsterGroupConfig.SpawnCondition;

namespace CSCommon.WildMonsterSpawner;

// Groups that wait for something to happen.
public partial class WildMonsterSpawnerProxy
{
    /// <summary>A troop has killed another one.</summary>
    public void KillTroop(TroopData killer)
    {
        if (Waiting(SpawnCondition.KillTroop) is not { } rows)
            return;
        for (int i = rows.Count - 1; i >= 0; i--)
        {
            if (killer.KillCount >= rows[i].SpawnInfo!.Params![0])
                Trigger(rows, i, fix3.zero, false);
        }
        ReleaseIfEmpty(SpawnCondition.KillTroop, rows);
    }

    /// <summary>A troop was wiped out.</summary>
    public void TroopDie(TroopData troop)
    {
        if (Waiting(SpawnCondition.PlayerOrTime) is not { } rows)
            return;
        int alive = 0;
        foreach (TroopData other in _troopsProxy.Manager.Troops)
            alive += other.IsDead ? 0 : 1;
        for (int i = rows.Count - 1; i >= 0; i--)
        {
            if (rows[i].SpawnInfo!.Params![0] == alive)
                Trigger(rows, i, fix3.zero, false);
        }
        ReleaseIfEmpty(SpawnCondition.PlayerOrTime, rows);
    }

    /// <summary>Before the monster leaves its group.</summary>
    public void MonsterDie(RoleData role)
    {
        if (role is not MonsterData || role.Group is not MonsterGroupData group)
            return;
        // Where the dead monster's group was set to come, not where the monster fell.
        fix3 point = group.Config.SpawnPoint;
        if (Waiting(SpawnCondition.KillSpecificMonster) is { } avengers)
        {
            for (int i = avengers.Count - 1; i >= 0; i--)
            {
                if (fix.FloorToInt(avengers[i].SpawnInfo!.Params![0]) == role.SerialNumber)
                    Trigger(avengers, i, point, IsRepeated(avengers[i]));
            }
            ReleaseIfEmpty(SpawnCondition.KillSpecificMonster, avengers);
        }

        _killMonsterCount++;
        if (Waiting(SpawnCondition.KillMonsterCount) is not { } rows)
            return;
        for (int i = rows.Count - 1; i >= 0; i--)
        {
            if (_killMonsterCount < fix.FloorToInt(rows[i].SpawnInfo!.Params![0]))
                continue;
            // A lone repeated row with the numbers 10 and 1 comes at the tenth kill and again
            // after ten more.
            bool isRepeated = IsRepeated(rows[i]);
            // All rows share the count.
            if (isRepeated)
                _killMonsterCount = 0;
            Trigger(rows, i, point, isRepeated);
        }
        ReleaseIfEmpty(SpawnCondition.KillMonsterCount, rows);
    }

    public void MonsterGroupDie(MonsterGroupData group)
    {
        SubGroupDie(group);
        for (int i = _spawner.Count - 1; i >= 0; i--)
        {
            if (_spawner[i].MonsterGroupData != group)
                continue;
            // Clearing the link lets an Interval or Revive entry go on, and its wait starts at
            // this death: with 30, the next group comes at the thirtieth look.
            _spawner[i].MonsterGroupData = null;
            _spawner[i].Elapse = fix.Zero;
            return;
        }
    }

    private void SubGroupDie(MonsterGroupData group)
    {
        int subGroup = group.Config.SubGroup;
        if (subGroup == 0)
            return;
        if (_subGroupDic.TryGetValue(subGroup, out List<MonsterGroupData>? groups))
        {
            // The sub-group dies with its last listed group, so a group that was not listed, or
            // that leaves others behind, ends here.
            if (!groups.Remove(group) || groups.Count > 0)
                return;
            _subGroupList.Release(groups);
            _subGroupDic.Remove(subGroup);
        }
        if (Waiting(SpawnCondition.SubGroupDie) is { } rows)
        {
            for (int i = rows.Count - 1; i >= 0; i--)
            {
                if (fix.FloorToInt(rows[i].SpawnInfo!.Params![0]) == subGroup && !HasSubGroupInSpawner(subGroup))
                    Trigger(rows, i, group.Config.SpawnPoint, false);
            }
            ReleaseIfEmpty(SpawnCondition.SubGroupDie, rows);
        }
        // Asked again, since a row triggered above may have put a timed entry of the same
        // sub-group into the spawner; then the sub-group is not over yet.
        if (!HasSubGroupInSpawner(subGroup))
            _stageProxy.Mode.SubGroupDie(subGroup);
    }

    // The dead group's own entry counts: a group that revives keeps its sub-group alive.
    private bool HasSubGroupInSpawner(int subGroup)
    {
        for (int i = 0; i < _spawner.Count; i++)
        {
            if (_spawner[i].Config.SubGroup == subGroup)
                return true;
        }
        return false;
    }

    private void TestRange()
    {
        if (!_hasEnterRangeTrigger || Waiting(SpawnCondition.EnterRange) is not { } rows)
            return;
        for (int i = rows.Count - 1; i >= 0; i--)
        {
            MonsterGroupConfig config = rows[i];
            if (!IsTroopNear(config.SpawnPoint, config.SpawnInfo!.Params![0]))
                continue;
            rows.RemoveAt(i);
            AddMonsterGroup(config, fix3.zero);
        }
        ReleaseIfEmpty(SpawnCondition.EnterRange, rows);
    }

    private bool IsTroopNear(fix3 point, fix range)
    {
        foreach (TroopData troop in _troopsProxy.Manager.Troops)
        {
            fix reach = troop.AttackRadius + range;
            // Measured to the edge of the troop: a radius of 2 and a range of 10 reach 12,
            // compared as squares, 144, to spare a root.
            if ((troop.Position - point).lengthSquared <= reach * reach)
                return true;
        }
        return false;
    }

    /// <summary>The awaited has happened: the group comes, at once or by the clock.</summary>
    private void Trigger(List<MonsterGroupConfig> rows, int index, fix3 point, bool isRepeated)
    {
        MonsterGroupConfig config = rows[index];
        MonsterGroupConfig.SpawnTypeInfo info = config.SpawnInfo!;
        if (!isRepeated)
        {
            // Such a row waits twice, here and as a timed entry; without this it would come a
            // second time when its time is up.
            if (info.Condition == SpawnCondition.PlayerOrTime)
                RemoveTimed(config);
            rows.RemoveAt(index);
        }
        switch (info)
        {
            case { Condition: SpawnCondition.SubGroupDie, Params: { } p }:
                // The numbers are sub-group, delay, times and interval. Elapse starts at a full
                // interval, so the first group comes on the look at which the delay ends.
                AddTimed(config, p[1], fix.FloorToInt(p[2]), p[3], p[3]).SpawnPoint = point;
                break;
            case { Condition: SpawnCondition.KillSpecificMonster, Params: { Length: > 5 } p }:
                // Here the second number is the repeat flag and the delay stands fifth. Rows with
                // fewer than six numbers fall to the default and come at once.
                AddTimed(config, p[4], fix.FloorToInt(p[2]), p[3], p[3]).SpawnPoint = point;
                break;
            default:
                AddMonsterGroup(config, point);
                break;
        }
    }

    /// <summary>
    /// Asked only for the two conditions of MonsterDie: elsewhere the second number can mean
    /// something else, such as seconds for PlayerOrTime.
    /// </summary>
    private static bool IsRepeated(MonsterGroupConfig config) =>
        config.SpawnInfo!.Params is { Length: >= 2 } p && p[1] != fix.Zero;

    private void RemoveTimed(MonsterGroupConfig config)
    {
        for (int i = 0; i < _spawner.Count; i++)
        {
            if (_spawner[i].Config != config)
                continue;
            _spawner.Remove(i);
            return;
        }
    }

    private List<MonsterGroupConfig>? Waiting(SpawnCondition condition) => _trigger.GetValueOrDefault(condition);

    private void Await(MonsterGroupConfig config, SpawnCondition condition)
    {
        if (!_trigger.TryGetValue(condition, out List<MonsterGroupConfig>? rows))
            _trigger.Add(condition, rows = _listPool.Create());
        rows.Add(config);
    }

    /// <summary>
    /// UpdateTimed calls this when the time of a PlayerOrTime row is up, so that a later troop
    /// death cannot bring it again.
    /// </summary>
    private void Withdraw(MonsterGroupConfig config, SpawnCondition condition)
    {
        if (Waiting(condition) is not { } rows)
            return;
        rows.Remove(config);
        ReleaseIfEmpty(condition, rows);
    }

    private void ReleaseIfEmpty(SpawnCondition condition, List<MonsterGroupConfig> rows)
    {
        // Remove succeeds only while the list is still registered, so it is not given back twice.
        if (rows.Count == 0 && _trigger.Remove(condition))
            _listPool.Release(rows);
    }
}
