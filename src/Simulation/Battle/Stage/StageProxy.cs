using Protocol;

namespace CSCommon.Stage;

/// <summary>
/// Owns the world of the current battle: it takes the enter response, chooses the mode, runs the stage's clock and brings
/// the result home.
/// </summary>
public partial class StageProxy : Proxy
{
    /// <summary>Handles a troop that stands in an interaction area; called with every frame.</summary>
    public delegate void InteractAction(InteractUnitData area, TroopData troop);

    private readonly SortedDictionary<uint, TroopInfo> _troopInfos = [];
    private LoadingProxy _loadingProxy = null!;
    private PingProxy _pingProxy = null!;
    private SandTableProxy _sandTableProxy = null!;
    private MapProxy _mapProxy = null!;
    private TroopsProxy _troopsProxy = null!;
    private GroupAdapterProxy _groupAdapterProxy = null!;
    private EffectProxy _effectProxy = null!;
    private SafeAreaProxy _safeAreaProxy = null!;
    private BuildingProxy _buildingProxy = null!;

    private uint _memoryId;
    private RepeatedField<CsPworldPlayer>? _csPlayers;
    private BattleKindFlags _kindFlags;
    private fix _time;
    private fix _leftTime;
    private fix _totalTime;
    private fix _normalizedTime;
    private readonly BattleMode _noMode;
    private BattleMode? _current;
    private CsPworldLeaveReq _leaveReq = new();
    private int _memberCount;
    private bool _isReady;
    private bool _isNight = true;
    private List<InteractUnitData>? _interactUnitDatas;

    public StageProxy(GameFacade facade) : base(facade) => _noMode = new(facade);

    /// <summary>Soldiers that a hero has by default.</summary>
    public int InitialSoldiers { get; private set; }

    public InteractAction? InteractActionCall { get; set; }

    public bool DisableMove { get; set; }

    public fix TotalTime => _totalTime;
    public fix Time { get => _time; internal set => _time = value; }
    public fix LeftTime => _leftTime;

    /// <summary>From 0 to 1, the end of the stage's time.</summary>
    public fix NormalizedTime => _normalizedTime;

    public CsPworldLeaveReq DungeonResult => _leaveReq;
    public CsPworldLeaveStats Statistics => _leaveReq.Data ??= new();

    /// <summary>The stage stands, frames may be played.</summary>
    public bool IsReady { get => _isReady; internal set => _isReady = value; }

    public CsPworldType DungeonType
    {
        get;
        private set
        {
            field = value;
            _kindFlags = BattleKind.Of(value)?.Flags ?? BattleKindFlags.None;
        }
    }

    /// <summary>The battle's id on the server.</summary>
    public string DungeonId => _leaveReq.Id;

    public RepeatedField<CsPworldPlayer>? CsPlayers => _csPlayers;

    /// <summary>By troop id, rising.</summary>
    public SortedDictionary<uint, TroopInfo> TroopInfos => _troopInfos;

    public BattleMode? Current => _current;

    /// <summary>The rules of the battle; those of any battle while no mode is played.</summary>
    public BattleMode Mode => _current ?? _noMode;

    public bool IsInStage => _current != null;

    /// <summary>The night of tower defence; every other battle is one.</summary>
    public bool IsNight => _isNight;

    public long Power => Mode.Power;

    /// <summary>The players' grade in the season, by which units grow in every battle kind.</summary>
    public SeasonGradeData? Grade { get; internal set; }

    /// <summary>The season's tables, for they have the grades.</summary>
    public SeasonStageManager SeasonTables { get; } = new();

    /// <summary>What is known of a troop for the whole battle, also while it is dead.</summary>
    public class TroopInfo
    {
        public int Camp;

        /// <summary>The participant as the server sent it; none for a robot.</summary>
        public CsPworldPlayer? PlayerData;

        /// <summary>A robot's behaviours.</summary>
        public int[]? AIId;

        public int RobotIndex;
        public TroopRobotData? RobotData;
        public long RobotPower;
        public RobotNameData? Name;

        /// <summary>Where the troop came into the battle.</summary>
        public fix3 Position;

        public uint Captain;
        public List<uint> Teammate = [];
        public int ReviveTimes;
        public bool IsRevived;
        public int Score;
        public int Damage;

        /// <summary>Stays on automatic play when it revives.</summary>
        public bool IsAutomatic;
    }

    public override void Start()
    {
        MiscConfig.Get(100, 0, out int initialSoldiers);
        InitialSoldiers = initialSoldiers;
        MiscConfig.Get(188, 0, out _verifyGrade);
        MiscConfig.Get(256, 0, out _powerFactor);

        _loadingProxy = RetrieveProxy<LoadingProxy>();
        _pingProxy = RetrieveProxy<PingProxy>();
        _sandTableProxy = RetrieveProxy<SandTableProxy>();
        _mapProxy = RetrieveProxy<MapProxy>();
        _troopsProxy = RetrieveProxy<TroopsProxy>();
        _groupAdapterProxy = RetrieveProxy<GroupAdapterProxy>();
        _effectProxy = RetrieveProxy<EffectProxy>();
        _safeAreaProxy = RetrieveProxy<SafeAreaProxy>();
        _buildingProxy = RetrieveProxy<BuildingProxy>();
        StartCreation();
        StartBuilds();
        RegisterMessage();
    }

    private void RegisterMessage()
    {
        RegisterMessage(
            CsPworldEnterRes.Descriptor, CsMsgType.MsgPworldEnterRes, message => MsgPWorldEnterRes((CsPworldEnterRes)message));
    }

    public override void Clear()
    {
        DungeonType = CsPworldType.PworldtypeNone;
        _time = _leftTime = _totalTime = _normalizedTime = fix.Zero;
        _memoryId = 0;
        _memberCount = 0;
        _csPlayers = null;
        _troopInfos.Clear();
        _current = null;
        _playerStates.Reset();
        _maskGameFinished = false;
        _isReady = false;
        _isNight = true;
        _interactUnitDatas = null;
        Grade = null;
        InteractActionCall = null;
        ClearCreation();
    }

    /// <summary>Whether scripts may add somebody. Without a map he would stand in the next battle, which others compute without him.</summary>
    public bool MayCome(string who)
    {
        if (_mapProxy.Manager.Current != null)
            return true;
        Log.Error($"The scripts' {who} doesn't come: there is no battle");
        return false;
    }

    /// <summary>Whether scripts may do what changes a battle at once, and not by its next frame.</summary>
    public bool MayChange(string call)
    {
        if (!IsInStage || !IsShared)
            return true;
        Log.Warning($"{call} would change a battle that others compute too");
        return false;
    }

    /// <summary>The next id of a unit or troop; they count up from 1 in every battle.</summary>
    public uint AllocMemoryId() => ++_memoryId;

    /// <summary>The scripts enter the stage that an enter response has prepared.</summary>
    public void EnterStage()
    {
        if (_current == null)
            return;
        Presentation.CleanUpAssets();
        _current.EnterStage(ref _totalTime);
        if (_mapProxy.Manager.Current == null)
            _totalTime = fix.Zero;
        HostLuaBridge.UpdateStageTime(_totalTime);
    }

    /// <summary>The map is there: the mode makes the participants.</summary>
    public void InitStage()
    {
        _current?.InitStage();
        DispatchEvent(MEventType.TroopsCreateDone);
        _isReady = true;
    }

    /// <summary>Leaving the map clears every module.</summary>
    public void ExitStage()
    {
        _current?.ExitStage();
        // A battle that never came to its map.
        if (_current != null)
            ClearProxy();
        MEventType.Clear();
        Presentation.CleanUpAssets();
    }

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        TellWhoComesDead();
        if (GameState.IsFinished || _totalTime == fix.Zero)
            return;

        InteractTrigger();
        _time += deltaTime;
        _leftTime = _totalTime - _time;
        if (!Mode.ShowsOwnTime)
            HostLuaBridge.UpdateStageTime(_leftTime);
        if (IsTowerDefence)
            HostLuaBridge.GameTime(_time);
        _normalizedTime = _time / _totalTime;

        if (_time >= _totalTime)
        {
            HostLuaBridge.UpdateStageTime(0f);
            _leftTime = fix.Zero;
            _normalizedTime = fix.One;
            TimeUp();
        }
    }

    public void TimeUp() => _current?.TimeUp();

    public void SetGrade(int grade) => Grade = SeasonTables.GetGradeConfig(grade);

    private void InteractTrigger()
    {
        if (_interactUnitDatas == null)
            return;
        foreach (InteractUnitData area in _interactUnitDatas)
        {
            foreach (TroopData troop in _troopsProxy.Manager.Troops)
            {
                if (area.obstacleData.Box.Box.Contains(new fix2(troop.Position.x, troop.Position.z)))
                    InteractActionCall?.Invoke(area, troop);
            }
        }
    }

    /// <summary>Of two participants the local player comes first.</summary>
    public void PutMyPlayerFirst()
    {
        if (_csPlayers is { Count: 2 } players && players[0].Uin != GameState.Manager.Uin)
            (players[0], players[1]) = (players[1], players[0]);
    }

    /// <summary>The lowest of the standard power and every participant's.</summary>
    public long GetMinPower(long standardPower)
    {
        foreach (CsPworldPlayer player in _csPlayers ?? [])
            standardPower = long.Min(standardPower, player.Info?.Fighting ?? long.MaxValue);
        return standardPower;
    }

    public bool GetMinAndMaxGradeWhenMultiPlayer(out int minGrade, out int maxGrade)
    {
        minGrade = int.MaxValue;
        maxGrade = int.MinValue;
        if (_csPlayers?.Count == 1)
            return false;
        foreach (CsPworldPlayer player in _csPlayers ?? [])
        {
            int grade = player.Info?.Grade ?? 0;
            minGrade = int.Min(minGrade, grade);
            maxGrade = int.Max(maxGrade, grade);
        }
        return true;
    }

    public void SetCameraSize(float size) => DispatchEvent(MEventType.UpdateCameraSize, size);
}
