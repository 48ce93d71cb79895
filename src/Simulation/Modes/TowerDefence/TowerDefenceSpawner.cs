namespace CSCommon.TowerDefence;

/// <summary>
/// Plays the waves of a round by a clock that starts anew with each of them. Its groups are known by the damage that they
/// do to the main city.
/// </summary>
public class TowerDefenceSpawner(TowerDefenceProxy proxy, Action<MonsterGroupData, fix3[], fix> moveToMainCityHandler)
{
    /// <summary>Seconds by which a way is announced ahead of its first monsters.</summary>
    private const int PreTime = 2;

    private readonly StageProxy _stageProxy = proxy.RetrieveProxy<StageProxy>();
    private readonly WildMonsterProxy _wildMonsterProxy = proxy.RetrieveProxy<WildMonsterProxy>();
    private readonly GroupAdapterProxy _groupAdapterProxy = proxy.RetrieveProxy<GroupAdapterProxy>();
    private readonly RogueProxy _rogueProxy = proxy.RetrieveProxy<RogueProxy>();
    private readonly RoleProxy _roleProxy = proxy.RetrieveProxy<RoleProxy>();
    private readonly TroopsProxy _troopProxy = proxy.RetrieveProxy<TroopsProxy>();

    private readonly WaveMonsters _monsters = new(proxy, group => group.DamageExt != null);
    private readonly List<WayRemind> _wayReminds = [];
    private readonly int _maxWay = TowerDefenceMonsterGroupDef.WayCount;
    private List<TowerDefenceMonsterGroupDef> _waveList = [];
    private int _waveIndex = -1;

    /// <summary>The next row to come, or the last of a wave that has come.</summary>
    private TowerDefenceMonsterGroupDef _currentWave = null!;
    private TowerDefenceWayPointDef _wayPoint = null!;
    private fix _elapse;
    private bool _currentWaveEnd;
    private bool _isStart;
    private int _fightScalingId;

    /// <summary>When a way is announced, by the clock of whatever wave runs then.</summary>
    private struct WayRemind
    {
        public int Way;
        public fix Time;
        public bool IsDone;
    }

    public int CurrentWave => _currentWave.WaveId;

    private List<MonsterGroupData> Groups => _wildMonsterProxy.Manager.Groups;

    private bool IsLastWave => _currentWave.WaveId == _currentWave.TotalWave;

    /// <summary>Starts a round, which must have waves and ways.</summary>
    public void StartSpawner(int roundIdx)
    {
        _isStart = false;
        if (proxy.Current is not { } stage || (uint)roundIdx >= (uint)stage.TowerDefenceStageData.Count)
        {
            Log.Error($"The stage {proxy.Current?.ID} has no round {roundIdx + 1}");
            return;
        }
        TowerDefenceStageDef round = stage.TowerDefenceStageData[roundIdx];
        if (proxy.Manager.GetWaveConfig(round.WaveGroup) is not { } waves || proxy.Manager.GetWayPointConfig(round.WayPointId) is not { } ways)
            return;
        _waveList = waves;
        _wayPoint = ways;
        _isStart = true;
        _waveIndex = -1;
        SetWayRemindTime();
        EnterNextWave();
        fix power = _troopProxy.Manager.GetTroopData(proxy.HostUin)?.StandardPower ?? 0;
        _fightScalingId = proxy.Manager.GetGetRecommendFightScaling(stage.ScalingGroup, power / stage.RecommendFight);
    }

    public void StopSpawner() => _isStart = false;

    private void SetWayRemindTime()
    {
        _wayReminds.Clear();
        foreach (TowerDefenceMonsterGroupDef wave in _waveList)
        {
            for (int way = 0; way < _maxWay; way++)
            {
                if (wave.MonsterGroup.ContainsKey(way) && !IsReminded(way))
                    _wayReminds.Add(new() { Way = way, Time = wave.Time - PreTime });
            }
        }
    }

    private bool IsReminded(int way)
    {
        foreach (WayRemind remind in _wayReminds)
        {
            if (remind.Way == way)
                return true;
        }
        return false;
    }

    private void EnterNextWave()
    {
        _elapse = fix.Zero;
        _currentWaveEnd = false;
        NextRow();
        HostLuaBridge.WaveStart(_currentWave.WaveId, 0, 0);
    }

    private void NextRow() => _currentWave = _waveList[++_waveIndex];

    public void Update(fix deltaTime)
    {
        if (!_isStart || _monsters.IsPause(deltaTime))
            return;
        // Before the clock moves: the first monsters of the next wave may come at once.
        if (_currentWaveEnd && !IsLastWave && _waveIndex + 1 < _waveList.Count && IsTimeForNextWave())
            EnterNextWave();
        _elapse += deltaTime;
        RemindOfWays();
        if (_elapse >= _currentWave.Time && !_currentWaveEnd)
            SpawnRow();
    }

    /// <summary>In a shared room as long as the main city stands, else when the wave's monsters are gone.</summary>
    private bool IsTimeForNextWave()
    {
        bool isShared = _stageProxy.IsPVPTowerDefence;
        foreach (MonsterGroupData group in Groups)
        {
            if (isShared ? group.MainLeader?.InteractType == InteractType.MainBuild : group.DamageExt != null)
                return isShared;
        }
        return !isShared;
    }

    // One way a frame; those behind it wait with their countdown.
    private void RemindOfWays()
    {
        for (int i = 0; i < _wayReminds.Count; i++)
        {
            WayRemind remind = _wayReminds[i];
            if (remind.IsDone)
                continue;
            bool isTime = _elapse >= remind.Time;
            MEventType.TowerDefenceMonsterCdParam.Key = remind.Way;
            MEventType.TowerDefenceMonsterCdParam.Percent = isTime ? fix.One : _elapse / remind.Time;
            proxy.DispatchEvent(MEventType.TowerDefenceMonsterCd, MEventType.TowerDefenceMonsterCdParam);
            if (!isTime)
                continue;
            remind.IsDone = true;
            _wayReminds[i] = remind;
            proxy.DispatchEvent(MEventType.TowerDefenceSpawnWayStart, remind.Way);
            return;
        }
    }

    private void SpawnRow()
    {
        TowerDefenceMonsterGroupDef row = _currentWave;
        for (int way = 0; way < _maxWay; way++)
        {
            if (row.MonsterGroup.TryGetValue(way, out int[]? ids)
                && _wayPoint.WayPoints.TryGetValue(way, out fix3[]? points) && _wayPoint.WayPointOffsets.TryGetValue(way, out fix offset))
            {
                SpawnWay(row, way, ids, points, offset);
            }
        }
        if (row.IsWaveEnd || _waveIndex + 1 >= _waveList.Count)
        {
            _currentWaveEnd = true;
            proxy.CheckGameOver();
        }
        else
        {
            NextRow();
        }
    }

    // Only the last group's leader is scaled and knows its way.
    private void SpawnWay(TowerDefenceMonsterGroupDef row, int way, int[] ids, fix3[] points, fix offset)
    {
        if (points.Length < 2)
        {
            Log.Error($"The way {way} of {_wayPoint.Id} has no second point");
            return;
        }
        int count = _rogueProxy.BeforeMonsterSpawn(row)?.GroupCount ?? 1;
        MonsterGroupData? last = null;
        for (int i = 0; i < count; i++)
        {
            last = SpawnMonster(ids, points, offset, row.HpFactor, row.DamageFactor, row.StayParams);
            if (last?.MainLeader is not { } leader)
                continue;
            _roleProxy.Manager.AddMonsterPropertyScaling(leader, proxy.Current!.MonsterProperScalingId);
            if (_fightScalingId != 0)
                _roleProxy.Manager.AddMonsterPropertyScaling(leader, _fightScalingId);
            leader.WayIndex = way;
        }
        if (last == null)
            return;
        MEventType.TowerDefenceSpawnMonsterParam.Index = way;
        MEventType.TowerDefenceSpawnMonsterParam.Count = ids.Length;
        MEventType.TowerDefenceSpawnMonsterParam.Group = last;
        proxy.DispatchEvent(MEventType.TowerDefenceSpawnMonster, MEventType.TowerDefenceSpawnMonsterParam);
    }

    /// <returns>The last group that was made.</returns>
    public MonsterGroupData? SpawnMonster(int[] ids, fix3[] wayPoints, fix wayOffset, fix hpFactor, fix damageFactor, fix[]? stayParams)
    {
        MonsterGroupData? last = null;
        foreach (int id in ids)
        {
            foreach (MonsterGroupConfig config in _wildMonsterProxy.Manager.GetMonsterGroupConfig(id) ?? [])
            {
                if (_wildMonsterProxy.AddMonsterGroup(config, wayPoints[0], hpFactor, damageFactor) is not { } group)
                    continue;
                last = group;
                if (stayParams != null)
                    group.StayParams.AddRange(stayParams);
                group.DamageExt = _currentWave.Damage;
                group.IsMonveEndDie = _currentWave.IsMonveEndDie;
                group.Score = _currentWave.Score;
                SendOff(group, wayPoints, wayOffset);
            }
        }
        return last;
    }

    private void SendOff(MonsterGroupData group, fix3[] wayPoints, fix wayOffset)
    {
        fix side = RandomSide(proxy.Random, wayOffset);
        fix3 leg = wayPoints[1] - wayPoints[0];
        group.Position = wayPoints[0] + MoveByWayPoints.SideStep(leg, side);
        group.Rotation = fix.Atan2(leg.z, leg.x);
        _groupAdapterProxy.SyncPositionAndRotation(group);
        moveToMainCityHandler(group, wayPoints, side);
        if (proxy.IsGuide)
            proxy.ImmediateMoveEndPoint(group, wayPoints, wayOffset, 1);
    }

    /// <summary>A place beside a way, at most so far to either side.</summary>
    internal static fix RandomSide(FixRandom random, fix offset) => fix.Two * (offset * random.Random01()) - offset;

    public void PauseTime(fix pauseTime) => _monsters.PauseTime(pauseTime);

    /// <summary>Bosses stay.</summary>
    public void KillAllMonster(GroupData? attacker) => _monsters.KillAllMonster(attacker);

    /// <summary>Kills a unit of the waves.</summary>
    public void KillMonster(RoleData role) => _monsters.KillMonster(role);

    /// <summary>The last wave has come, and nothing of the waves is alive.</summary>
    public bool IsAllMonsterDead() => _currentWaveEnd && IsLastWave && _monsters.IsAllDead();
}
