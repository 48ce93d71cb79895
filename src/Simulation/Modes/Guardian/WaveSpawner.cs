namespace CSCommon.ClanGuardian;

/// <summary>Plays the waves by their countdowns. A wave that is beaten early is followed at once by the next.</summary>
public class WaveSpawner
{
    private readonly Action<MonsterGroupData, fix3[]> _moveToMainCityHandler;
    private readonly WildMonsterProxy _wildMonsterProxy;
    private readonly GroupAdapterProxy _groupAdapterProxy;
    private readonly WaveMonsters _monsters;
    private readonly List<ClanGuardianWaveData> _waveList;
    private readonly ClanGuardianWayPointData _wayPoint;

    /// <summary>Ways beyond those of the first row are never used.</summary>
    private readonly int _maxWay;

    /// <summary>The next row to come, or the last of a wave that has come.</summary>
    private int _waveIndex = -1;

    private fix _elapse;

    /// <summary>What is left of the countdown; it goes on below 0.</summary>
    private fix _waveDuration;

    private bool _currentWaveEnd;

    public WaveSpawner(
        ClanGuardianProxy proxy, List<ClanGuardianWaveData> waves, ClanGuardianWayPointData ways,
        Action<MonsterGroupData, fix3[]> moveToMainCityHandler)
    {
        _waveList = waves;
        _wayPoint = ways;
        _moveToMainCityHandler = moveToMainCityHandler;
        _wildMonsterProxy = proxy.RetrieveProxy<WildMonsterProxy>();
        _groupAdapterProxy = proxy.RetrieveProxy<GroupAdapterProxy>();
        _monsters = new(proxy, group => group.Damage != null);
        EnterNextWave();
        _maxWay = CurrentRow.MonsterGroup is { Count: > 0 } first ? first.Keys[^1] + 1 : 0;
    }

    public int CurrentWave => CurrentRow.WaveId;

    /// <summary>The last wave has come, and nothing of the waves is alive.</summary>
    public bool IsAllMonsterDead => _currentWaveEnd && IsLastWave && _monsters.IsAllDead();

    private ClanGuardianWaveData CurrentRow => _waveList[_waveIndex];
    private bool IsLastWave => CurrentRow.WaveId == CurrentRow.TotalWave;
    private bool IsOnlyCityLeft => _wildMonsterProxy.Manager.Groups.Count == 1;

    private void EnterNextWave()
    {
        _elapse = fix.Zero;
        _currentWaveEnd = false;
        _waveIndex++;
        _waveDuration = CurrentRow.Duration;
        HostLuaBridge.WaveStart(CurrentWave, 0, 0);
        HostLuaBridge.UpdateWave(CurrentWave, CurrentRow.TotalWave, CurrentRow.Duration);
    }

    public void Update(fix deltaTime)
    {
        if (_monsters.IsPause(deltaTime))
            return;
        _waveDuration -= deltaTime;
        HostLuaBridge.UpdateStageTime(_waveDuration);
        bool isTimeLeft = _waveDuration >= fix.Zero;
        if (_currentWaveEnd && !IsLastWave && (!isTimeLeft || IsOnlyCityLeft))
            EnterNextWave();
        if (!isTimeLeft)
            return;
        _elapse += deltaTime;
        if (_elapse >= CurrentRow.Time && !_currentWaveEnd)
            SpawnRow();
    }

    // One row a frame, also when the next one's time has come.
    private void SpawnRow()
    {
        ClanGuardianWaveData row = CurrentRow;
        for (int way = 0; way < _maxWay; way++)
        {
            if (row.MonsterGroup.TryGetValue(way, out int[]? ids) && _wayPoint.WayPoints.TryGetValue(way, out fix3[]? points))
                SpawnMonster(row, ids, points);
        }
        if (row.IsWaveEnd)
            _currentWaveEnd = true;
        else
            _waveIndex++;
    }

    private void SpawnMonster(ClanGuardianWaveData row, int[] ids, fix3[] wayPoints)
    {
        if (wayPoints.Length < 2)
        {
            Log.Error($"A way of {_wayPoint.Id} has no second point");
            return;
        }
        foreach (int id in ids)
        {
            foreach (MonsterGroupConfig config in _wildMonsterProxy.Manager.GetMonsterGroupConfig(id) ?? [])
            {
                if (_wildMonsterProxy.AddMonsterGroup(config, wayPoints[0], fix.Zero, fix.Zero) is { } group)
                    SendOff(row, group, wayPoints);
            }
        }
    }

    private void SendOff(ClanGuardianWaveData row, MonsterGroupData group, fix3[] wayPoints)
    {
        group.Damage = row.Damage;
        group.Score = row.Score;
        group.Position = wayPoints[0];
        fix3 leg = wayPoints[1] - wayPoints[0];
        group.Rotation = fix.Atan2(leg.z, leg.x);
        _groupAdapterProxy.SyncPositionAndRotation(group);
        _moveToMainCityHandler(group, wayPoints);
    }

    /// <summary>Holds the countdown and the monsters. Pauses add up.</summary>
    public void PauseTime(fix pauseTime) => _monsters.PauseTime(pauseTime);

    /// <summary>Bosses stay.</summary>
    public void KillAllMonster(GroupData attacker) => _monsters.KillAllMonster(attacker);
}
