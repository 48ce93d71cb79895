namespace CSCommon.WildMonster;

// The order in which others hear of a death is part of the battle.
public partial class WildMonsterProxy
{
    public void MonsterDie(MonsterData monster, RoleData? attacker)
    {
        if (attacker?.Group is { IsMine: true })
            _stageProxy.Statistics.KillMonterCnt++;
        if (monster.Hp != fix.Zero)
        {
            Log.Error("角色死亡时生命不为0");
            monster.Hp = fix.Zero;
        }
        if (monster.Recycle > fix.Zero)
            _recycle.Remove(monster);
        _buffProxy.RemoveBuff(monster.Id);
        TellDeath(monster, attacker);
        _summonHandle.RemoveSummonFormDie(monster);
        _skillProxy.RemoveMonsterSkill(monster);

        var group = monster.Group as MonsterGroupData;
        if (group != null)
        {
            group.RemoveMonster(monster);
            UpdateFormation(group);
        }
        _wildMonsterAIProxy.StopFight(monster);
        _roleProxy.RoleDie(monster, false);
        if (group is { IsDead: true })
            MonsterGroupDie(group, monster, attacker);
        MonsterDieKnockBack(monster, attacker);
    }

    /// <summary>Monsters whose time is up die by nobody's hand.</summary>
    public void RecycleMonster()
    {
        for (int i = _recycle.Count - 1; i >= 0; i--)
        {
            // One death may bring others.
            if (i >= _recycle.Count || _recycle[i].Recycle < _stageProxy.LeftTime)
                continue;
            MonsterData monster = _recycle[i];
            monster.Hp = fix.Zero;
            MonsterDie(monster, null);
        }
    }

    private void TellDeath(MonsterData monster, RoleData? attacker)
    {
        _monsterSpawner.MonsterDie(monster);
        _buildingProxy.MonsterDie(monster);
        _stageProxy.Mode.MonsterDie(monster, attacker);
    }

    private void MonsterGroupDie(MonsterGroupData group, MonsterData last, RoleData? attacker)
    {
        _stageProxy.Mode.MonsterGroupDie(attacker, last);
        _monsterSpawner.MonsterGroupDie(group);
        HostLuaBridge.RemoveMonsterGroup(group.Id);
        if (last.LeaveStoryGroupId != 0)
        {
            HostLuaBridge.ShowEnterStoryGroup(last.LeaveStoryGroupId, last.Position.ToFloatVec());
            HostLuaBridge.RemoveLeaveStoryGroup(group.Id);
        }
        group.DeathTime = _stageProxy.Time;
    }
}
