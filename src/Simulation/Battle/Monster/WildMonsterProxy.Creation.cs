namespace CSCommon.WildMonster;

public partial class WildMonsterProxy
{
    /// <param name="spawnPoint">Zero for the point that the row chooses.</param>
    /// <param name="hpFactor">0 leaves the hit points as they are; the damage factor likewise.</param>
    /// <returns>None for a row without leaders.</returns>
    public MonsterGroupData? AddMonsterGroup(MonsterGroupConfig config, fix3 spawnPoint, fix hpFactor, fix damageFactor)
    {
        if (config.Leaders == null)
            return null;
        if (spawnPoint == fix3.zero)
            spawnPoint = GetSpawnPoint(config, spawnPoint);
        if (!_mapProxy.Manager.Current.IsInMap(spawnPoint, config.AttackRadius))
        {
            Log.Warning("怪物组出生点刷到地图外去了（坐标+攻击半径+地图边缘)  坐标： " + spawnPoint + " " + config.Id);
            spawnPoint = _mapProxy.Manager.Current.Clamp(spawnPoint, config.AttackRadius);
        }
        if (config is { PatrolWay: { } way, RandomSpawnPoint: not null })
            way[^1] = spawnPoint;

        _noMonster = false;
        int camp = GetCamp(config);
        MonsterGroupData group = Manager.AddMonsterGroup(_stageProxy.AllocMemoryId(), camp, config, spawnPoint);
        AddMonsterToGroup(group, true, config.Leaders, config.RandomLeader, hpFactor, damageFactor);
        AddMonsterToGroup(group, false, config.Followers, null, hpFactor, damageFactor);
        Register(group);
        _rogueProxy.AfterMonsterSpawned(group, config);
        HostLuaBridge.AddMonsterGroup(group.Id);
        return group;
    }

    /// <summary>Puts a building of the tower defence into a group of its own.</summary>
    public MonsterGroupData? AddBuildingMonsterToGroup(int groupId, MonsterData monster, fix3 spawnPoint, bool isMine)
    {
        if (Manager.GetMonsterGroupConfig(groupId) is not [var config, ..])
            return null;
        int camp = GetCamp(config);
        MonsterGroupData group = Manager.AddMonsterGroup(_stageProxy.AllocMemoryId(), camp, config, spawnPoint);
        group.IsMine = isMine;
        monster.Group = group;
        group.MaskView = !monster.ShowHp;
        group.AddMonster(monster);
        Introduce(group, monster);
        Announce(group, monster);
        Register(group);
        HostLuaBridge.AddMonsterGroup(group.Id);
        return group;
    }

    /// <summary>More followers, somewhere around the group.</summary>
    public void SpawnMonster(MonsterGroupData? group, int monsterId, int count)
    {
        if (group == null)
            return;
        for (int i = 0; i < count; i++)
        {
            // Two angles: the points fill a square, not a circle.
            fix angleX = Random.NextFix(fix.Zero, fix.PiTimes2);
            fix angleZ = Random.NextFix(fix.Zero, fix.PiTimes2);
            fix3 point = group.Position;
            point.x += fixMath.cos(angleX) * group.Radius;
            point.z += fixMath.sin(angleZ) * group.Radius;
            if (AddMonsterToGroup(group, false, monsterId, point, group.Rotation) is not { } monster)
                return;
            if (group.IsAttacking)
                _wildMonsterAIProxy.StartFight(monster);
            else
                _groupAdapterProxy.FollowFormation(monster, group.Position, fix.Zero);
            _effectProxy.AddEffect(monster, Config.EffectSpawnOtherDefeatedSoldier);
        }
    }

    /// <summary>The row's own point, or a random one of its list, or one in the safe area.</summary>
    public fix3 GetSpawnPoint(MonsterGroupConfig config, fix3 spawnPoint)
    {
        if (config.SpawnPoint != fix3.zero)
            spawnPoint = config.SpawnPoint;
        else if (config.RandomSpawnPoint is { } points)
            spawnPoint = points[Random.NextInt(0, points.Length)];
        else if (config.SpawnInfo?.Condition != MonsterGroupConfig.SpawnCondition.KillSpecificMonster)
            spawnPoint = _safeAreaProxy.GetPointInSafeArea(config.AttackRadius);
        if (_mapProxy.Manager.Current.IsInMap(spawnPoint, config.HurtRadius))
            return spawnPoint;
        Log.Error("这波怪刷到地图外去了（坐标+受击半径+地图边缘) " + config.Id + " 坐标： " + spawnPoint);
        return _mapProxy.Manager.Current.Clamp(spawnPoint, config.HurtRadius);
    }

    // The first group of a battle takes the shared camp, also when it has its own.
    public int GetCamp(MonsterGroupConfig config)
    {
        if (_camp == NoCamp)
            _camp = _stageProxy.AllocCamp();
        return config.Camp != 0 ? config.Camp : _camp;
    }

    public void AddMonsterToGroup(
        MonsterGroupData group, bool isLeader, MonsterGroupConfig.MonsterInfo?[]? configs, int[]? randomLeader,
        fix hpFactor, fix damageFactor)
    {
        if (configs == null)
            return;
        if (hpFactor == fix.Zero)
            hpFactor = fix.One;
        if (damageFactor == fix.Zero)
            damageFactor = fix.One;
        foreach (MonsterGroupConfig.MonsterInfo? info in configs)
        {
            if (info == null)
                continue;
            int id = randomLeader != null ? randomLeader[Random.NextInt(0, randomLeader.Length)] : info.Id;
            if (AddMonsterToGroup(group, isLeader, id, group.Position + info.LocalPosition, info.Rotation) is not { } monster)
                continue;
            group.MaskView = !monster.ShowHp;
            monster.MaxHp *= hpFactor;
            monster.Hp = monster.MaxHp;
            monster.BaseAttribute.Damage *= damageFactor;
            monster.Attribute.Damage *= damageFactor;
            monster.LocalPosition = info.LocalPosition;
            if (isLeader)
                PrepareLeader(group, monster);
            if (monster.EnterStoryGroupId != 0)
                HostLuaBridge.ShowEnterStoryGroup(monster.EnterStoryGroupId, monster.Position.ToFloatVec());
        }
    }

    /// <returns>None for a monster that the tables lack.</returns>
    public MonsterData? AddMonsterToGroup(MonsterGroupData group, bool isLeader, int monsterId, fix3 position, fix rotation)
    {
        ReadPowerAndPropertyScalingId(group, isLeader, out long power, out int propertyScalingId);
        MonsterData? monster = _roleProxy.AddMonster(monsterId, power, propertyScalingId, isLeader, position, rotation, null);
        if (monster == null)
            return null;
        monster.Group = group;
        monster.SetInitSpeed(group.Speed);
        group.AddMonster(monster);
        UpdateFormation(group);
        if (monster.Recycle > fix.Zero)
            _recycle.Add(monster);
        Introduce(group, monster);
        _stageProxy.Mode.AddMonster(monster);
        Announce(group, monster);
        RogueHooks.OnRoleAddedToMap?.Invoke(monster);
        return monster;
    }

    /// <summary>What a new monster of the group is made of: its share of the stage's power, and its scaling row.</summary>
    public void ReadPowerAndPropertyScalingId(MonsterGroupData group, bool isLeader, out long power, out int propertyScalingId)
    {
        MonsterGroupConfig config = group.Config;
        fix factor = isLeader ? config.LeaderPowerFactor : config.FollowerPowerFactor;
        power = _stageProxy.Power * MathUtils.Thousandths(factor) / MathUtils.PrecisionInt;
        propertyScalingId = isLeader ? config.LeaderPropertyScalingId : config.FollowerPropertyScalingId;
    }

    /// <summary>Followers get none.</summary>
    public void AddBuff(MonsterGroupData group)
    {
        for (int i = 0; i < group.Leaders.Count; i++)
            _buffProxy.AddBuffToMonster(group.Leaders[i], (group.Leaders[i] as MonsterData)?.Buff);
    }

    private void UpdateFormation(MonsterGroupData group)
    {
        if (group.Config.AutoFormation)
            group.Formation = _troopsProxy.Manager.GetFormationConfig(group.Followers.Count);
    }

    private void PrepareLeader(MonsterGroupData group, MonsterData leader)
    {
        leader.Position = group.Position;
        leader.Rotation = group.Rotation;
        if (group.Config.AttackMode != MonsterGroupConfig.AttackModeEnum.Summon)
            return;
        // Summons fight as units of the tower defence do: with skills that cast themselves.
        if (leader.AttackData != null)
            _skillProxy.AddMonsterAttack(leader, leader.AttackData);
        foreach (RoleData.SkillInfo? skills in leader.Skill ?? [])
        {
            foreach (int skill in skills?.Skill ?? [])
                _skillProxy.AddMonsterSkill(leader, skill);
        }
    }

    private void Introduce(MonsterGroupData group, MonsterData monster)
    {
        _roleProxy.UpdatePower(monster);
        _buildingProxy.AddMonster(monster);
        _passiveImpactProxy.Manager.AddPassiveImpact(group, monster, monster.PassiveImpact, null, null);
        _groupAdapterProxy.RoleAddedToGroup(monster);
    }

    private void Announce(MonsterGroupData group, MonsterData monster)
    {
        if (monster.ShowHp && !_stageProxy.IsTowerDefence)
            DispatchEvent(MEventType.AddHpBar, monster);
        if (group.Config.Camp != 0)
            DispatchEvent(MEventType.UpdateRoleCamp, monster);
    }

    private void Register(MonsterGroupData group)
    {
        AddBuff(group);
        _groupAdapterProxy.UpdateGroupPower(group, true);
        _groupAdapterProxy.AddGroup(group);
        _groupAI.AddAI(group);
        _safeAreaProxy.AddGroup(group);
    }
}
