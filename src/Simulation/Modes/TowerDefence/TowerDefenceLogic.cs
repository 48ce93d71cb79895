namespace CSCommon.TowerDefence;

/// <summary>The rounds of one stage: their phase, the monsters on their ways, and what these do to the main city.</summary>
public class TowerDefenceLogic(TowerDefenceProxy proxy)
{
    private const int ArrivalEffect = 1490;
    private const int FireEffect = 1518;
    private const int FierceFireEffect = 1520;
    private const int FireMisc = 509;
    private const int FierceFireMisc = 510;

    private readonly GroupAdapterProxy _groupAdapterProxy = proxy.RetrieveProxy<GroupAdapterProxy>();
    private readonly WildMonsterProxy _wildMonsterProxy = proxy.RetrieveProxy<WildMonsterProxy>();
    private readonly EffectProxy _effectProxy = proxy.RetrieveProxy<EffectProxy>();

    // The numbers of groups that came to the end of their way since the last round was won. Who gets one of them later is taken
    // to be there already: every client computes it so.
    private readonly HashSet<int> _monsterMoveEndList = [];
    private MonsterGroupData? _mainCity;
    private TowerDefenceSpawner? _waveSpawner;
    private MoveByWayPoints? _moveByWayPoints;
    private GameStage _gameStage;
    private int _roundIdx;

    /// <summary>The fire that the main city shows; 0 for none.</summary>
    private int _curFireEffect;
    private fix _hpPercent1;
    private fix _hpPercent2;

    public enum GameStage
    {
        /// <summary>By day: units are placed, no waves come.</summary>
        Prepare = 0,

        /// <summary>By night: the waves run.</summary>
        Fighting = 1,
    }

    public bool InFighting => _gameStage == GameStage.Fighting;

    /// <summary>Counts from 0.</summary>
    public int RoundIdx => _roundIdx;

    private List<TowerDefenceStageDef> Rounds => proxy.Current?.TowerDefenceStageData ?? [];

    public void Init(MonsterGroupData mainCity)
    {
        _mainCity = mainCity;
        _waveSpawner ??= new TowerDefenceSpawner(proxy, MoveToMainCity);
        _moveByWayPoints ??= new MoveByWayPoints(_groupAdapterProxy, MoveEnd);
        // Ends any pause, also that of a finished round.
        PauseTime(-fix.MaxValue);
        MiscConfig.Get(FireMisc, 0, out _hpPercent1);
        MiscConfig.Get(FierceFireMisc, 0, out _hpPercent2);
    }

    public void ResetCurrentRound(int roundIdx)
    {
        _gameStage = GameStage.Prepare;
        _roundIdx = roundIdx;
        EnterRound();
    }

    public void StartCurrentRoundFight(int roundIdx)
    {
        _gameStage = GameStage.Fighting;
        _roundIdx = roundIdx;
        EnterRound();
    }

    public void SetGameStage(GameStage stage)
    {
        if (stage == _gameStage)
            return;
        _gameStage = stage;
        EnterRound();
    }

    public void EnterRound()
    {
        if (InFighting)
            _waveSpawner?.StartSpawner(_roundIdx);
        _wildMonsterProxy.OnGameStageChanged(_gameStage);
        MEventType.TowerDefenceEnterRoundClass round = MEventType.TowerDefenceEnterRoundParam;
        round.RoundIndex = _roundIdx;
        round.GameStage = _gameStage;
        round.IsLastRound = IsPassGame();
        proxy.RogueHooks.OnTowerDefenceEnterRound?.Invoke(round);
        proxy.DispatchEvent(MEventType.TowerDefenceEnterRound, round);
    }

    public void UpdateViewCurrentRound() => HostLuaBridge.UpdateWave(_roundIdx + 1, Rounds.Count, 0f);

    /// <summary>None past the last round.</summary>
    public TowerDefenceStageDef? GetCurStageDef() => (uint)_roundIdx < (uint)Rounds.Count ? Rounds[_roundIdx] : null;

    public TowerDefenceMonsterGroupDef? GetCurTowerDefenceMonsterGroupDef() =>
        GetCurStageDef() is { } round && proxy.Manager.GetWaveConfig(round.WaveGroup) is [var first, ..] ? first : null;

    public void Update(fix deltaTime)
    {
        _waveSpawner?.Update(deltaTime);
        _moveByWayPoints?.Update(deltaTime);
    }

    public void MoveToMainCity(MonsterGroupData group, fix3[] wayPoints, fix offset) => _moveByWayPoints?.Add(group, wayPoints, offset);

    private void MoveEnd(GroupData moved)
    {
        if (moved is not MonsterGroupData group)
            return;
        _monsterMoveEndList.Add(group.ReusedNumber);
        if (proxy.IsGuide)
            return;
        // The damage may end the round, and with it the group.
        bool isDying = group.IsMonveEndDie;
        TakeDamage(group.DamageExt);
        if (!isDying || group.MainLeader is not { } leader)
            return;
        _effectProxy.AddEffect(leader, ArrivalEffect);
        KillMonster(leader);
    }

    public bool IsMoveEnd(MonsterGroupData group) =>
        _moveByWayPoints == null || !_moveByWayPoints.Contains(group) || _monsterMoveEndList.Contains(group.ReusedNumber);

    public bool GetMoveInfo(MonsterGroupData group, out MoveByWayPoints.MovementInfo? info)
    {
        info = null;
        return _moveByWayPoints != null && _moveByWayPoints.TryGetValue(group, out info);
    }

    public void ResetWaypointIndex(MonsterGroupData group) => _moveByWayPoints?.ResetWaypointIndex(group);

    public void RemoveGroup(GroupData group) => _moveByWayPoints?.Remove(group);

    /// <summary>Puts a group at a way point, counted from the end, and sends it on to the last.</summary>
    public void ImmediateMoveEndPoint(MonsterGroupData group, fix3[] wayPoints, fix offset, int endIdx)
    {
        fix side = TowerDefenceSpawner.RandomSide(proxy.Random, offset);
        fix3 old = group.Position;
        fix3 point = wayPoints[int.Max(0, wayPoints.Length - 1 - endIdx)];
        point += MoveByWayPoints.SideStep(point - old, side);
        group.Position = point;
        group.Rotation = fix.Atan2(point.z - old.z, point.x - old.x);
        _groupAdapterProxy.SyncPositionAndRotation(group);
        _moveByWayPoints?.AddByIdx(group, wayPoints, side, wayPoints.Length - 1);
    }

    /// <summary>What a group does to the main city.</summary>
    public void TakeDamage(TowerDefenceMonsterGroupDef.DamageInfo? damage)
    {
        if (damage == null || _mainCity?.MainLeader is not { IsInvincible: false } leader)
            return;
        damage.Hit(proxy, leader);
        if (leader.Group is { } group)
            _groupAdapterProxy.UpdateGroupPower(group, false);
        if (leader.IsDead)
            _groupAdapterProxy.RoleDie(leader, null);
    }

    /// <summary>The main city burns when few of its hit points are left.</summary>
    public void RoleHurt(RoleData target)
    {
        if (_mainCity == null || target != _mainCity.MainLeader)
            return;
        fix share = target.Hp / target.MaxHp;
        int fire = share < _hpPercent2 ? FierceFireEffect : share < _hpPercent1 ? FireEffect : 0;
        if (fire == _curFireEffect)
            return;
        if (_curFireEffect != 0)
            _effectProxy.RemoveEffect(target, _curFireEffect);
        if (fire != 0)
            _effectProxy.AddEffect(target, fire);
        _curFireEffect = fire;
    }

    public void RemoveRole(RoleData role)
    {
        if (_mainCity != null && role != _mainCity.MainLeader)
            _curFireEffect = 0;
    }

    public void PauseTime(fix pauseTime) => _waveSpawner?.PauseTime(pauseTime);

    public void KillMonster(RoleData role) => _waveSpawner?.KillMonster(role);

    public void KillAllMonster(GroupData? attacker)
    {
        _waveSpawner?.KillAllMonster(attacker);
        _curFireEffect = 0;
    }

    public bool IsAllMonsterDead() => _waveSpawner != null && _waveSpawner.IsAllMonsterDead();

    public void CurrentRoundEnd()
    {
        _gameStage = GameStage.Prepare;
        PauseTime(fix.MaxValue);
        KillAllMonster(null);
    }

    public void EnterNextRound()
    {
        _monsterMoveEndList.Clear();
        _gameStage = GameStage.Prepare;
        if (IsPassGame())
            return;
        _roundIdx++;
        UpdateViewCurrentRound();
        EnterRound();
        KillAllMonster(null);
    }

    /// <summary>This is the last round.</summary>
    public bool IsPassGame() => _roundIdx + 1 > Rounds.Count - 1;
}
