using Protocol;

namespace CSCommon.GameState;

/// <summary>Starts and ends a battle, each once, and settles the troops after the end.</summary>
public class GameStateProxy(GameFacade facade) : Proxy(facade)
{
    private const int MonsterRemovalMisc = 508;

    private TroopsProxy _troopsProxy = null!;
    private GroupAdapterProxy _groupAdapterProxy = null!;
    private WildMonsterProxy _wildMonsterProxy = null!;
    private BuffProxy _buffProxy = null!;
    private fix _elapse;
    private bool _resetFormation;
    private bool _isStart;

    /// <summary>Until the monsters of a finished tower-defence round go; below 0 for never.</summary>
    private fix _monsterRemoval = -fix.One;

    public GameStateManager Manager { get; } = new();

    public bool IsFinished { get => Manager.IsFinished; internal set => Manager.IsFinished = value; }
    public bool IsStart => _isStart;

    public override void Start()
    {
        _troopsProxy = RetrieveProxy<TroopsProxy>();
        _groupAdapterProxy = RetrieveProxy<GroupAdapterProxy>();
        _wildMonsterProxy = RetrieveProxy<WildMonsterProxy>();
        _buffProxy = RetrieveProxy<BuffProxy>();
    }

    public override void Clear()
    {
        Pause = true;
        _elapse = fix.Zero;
        _resetFormation = false;
        _isStart = false;
        _monsterRemoval = -fix.One;
        Manager.Clear();
    }

    /// <summary>The elapsed time has no effect on the start.</summary>
    public void GameStart(long elapsedTicks)
    {
        if (_isStart)
            return;
        _isStart = true;
        Manager.IsFinished = false;
        if (LogicFrame.IsReplay)
            GameRecorder.Play();
        else if (LogicFrame.IsLocalMode)
            FakeServer.Start(Manager.Uin);
        Pause = false;
        LogicFrame.WatchDog.OpenWatchDog();
        Performance.AutoQualitySettings = true;
        LogicFrame.Start(elapsedTicks);
    }

    public void GameOver()
    {
        if (IsFinished)
            return;
        Finish();
        GameRecorder.GameOver();
        DispatchEvent(MEventType.GameOver);
        HostLuaBridge.GameOver(LogicFrame.IsReplay);
    }

    private void Finish()
    {
        _resetFormation = false;
        _elapse = fix.Zero;
        Manager.IsFinished = true;
        Manager.CallRandomTimes = LogicFrame.CallRandomTimes;
        LogicFrame.WatchDog.CloseWatchDog();
        foreach (TroopData troop in _troopsProxy.Manager.Troops)
        {
            if (troop.IsDead || troop.IsAttacking)
                continue;
            _buffProxy.RemoveBuff(troop);
            _groupAdapterProxy.StopMove(troop);
        }
    }

    /// <summary>The end of a tower-defence round: the battle runs on, what is left of the waves goes.</summary>
    public void TdGameOver()
    {
        if (IsFinished)
            return;
        Finish();
        GameRecorder.GameOver();
        Manager.IsFinished = false;
        RemoveMonsterGroups(interactive: true);
        MiscConfig.Get(MonsterRemovalMisc, 0, out _monsterRemoval);
    }

    private void RemoveMonsterGroups(bool interactive)
    {
        List<MonsterGroupData> groups = _wildMonsterProxy.Manager.Groups;
        for (int i = groups.Count - 1; i >= 0; i--)
        {
            RoleData? leader = groups[i].MainLeader;
            if (leader == null || (leader.InteractType != InteractType.None) != interactive || (!interactive && leader.IsSummoned))
                continue;
            _wildMonsterProxy.RemoveMonsterGroup(groups[i]);
        }
    }

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        if (IsFinished)
            ResetFormation(deltaTime);
        if (_monsterRemoval < fix.Zero)
            return;
        _monsterRemoval -= deltaTime;
        if (_monsterRemoval > fix.Zero)
            return;
        _monsterRemoval = -fix.One;
        RemoveMonsterGroups(interactive: false);
    }

    /// <summary>A second after the end the troops fall in again, or stop.</summary>
    public void ResetFormation(fix deltaTime)
    {
        if (_resetFormation)
            return;
        _elapse += deltaTime;
        if (_elapse < fix.One)
            return;
        _resetFormation = true;
        foreach (TroopData troop in _troopsProxy.Manager.Troops)
        {
            if (troop.IsDead)
                continue;
            _groupAdapterProxy.ExitFightState(troop);
            if (troop.IsStatic)
                _groupAdapterProxy.FollowFormation(troop, fix.Zero);
            else
                _groupAdapterProxy.StopMove(troop);
        }
    }
}
