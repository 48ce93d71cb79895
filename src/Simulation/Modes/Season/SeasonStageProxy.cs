using Protocol;

namespace CSCommon.SeasonStage;

/// <summary>The battles of the season: everybody against everybody on a shrinking ground, people and robots.</summary>
public partial class SeasonStageProxy(GameFacade facade) : BattleMode(facade)
{
    private const int StyleDraws = 10;

    private StageProxy _stageProxy = null!;
    private SoldierSpawnerProxy _soldierSpawner = null!;
    private BoxProxy _boxProxy = null!;
    private SafeAreaProxy _safeAreaProxy = null!;
    private MapProxy _mapProxy = null!;
    private SpringWaterProxy _springWaterProxy = null!;
    private MotionProxy _motionProxy = null!;
    private TroopsProxy _troopsProxy = null!;
    private TroopsAIProxy _troopsAIProxy = null!;
    private BuffProxy _buffProxy = null!;
    private StageFurnisher _furnisher = null!;
    private WinRateController _winRateController = null!;

    private SeasonStageData? _current;
    private StageStyleData? _stageStyle;
    private StageFeatureData? _stageFeature;
    private int _stageId;

    /// <summary>Battles in the present grade: they go through the stage's styles and features.</summary>
    private int _battleTimes;

    private TeamModeEnum _teamMode;
    private int _memberCount;
    private int _star;

    /// <summary>Factor on the standard power.</summary>
    private fix _difficult;

    private bool _isLadder;
    private CsLadderEnter? _csLadder;
    private CustomStageData? _customStage;
    private bool _isChampionAvg;
    private bool _isDailyMath;
    private long _stagePower;
    private fix _blessTime;
    private bool _triggerBless;

    public enum TeamModeEnum
    {
        None = 0,
        Multiplayer = 1,
    }

    /// <summary>The player's run of won or lost battles; Normal while fights are staged by chance.</summary>
    public enum StreakEnum
    {
        None = 0,
        Normal = 1,
        Win = 2,
        Lose = 3,
    }

    /// <summary>What the people of a custom room have agreed on.</summary>
    public record CustomStageData(int Style, int Feature, int BoxSpawnerId, bool SpawnSoldier, bool AveragePower);

    public override bool IsEnabled => _current != null;
    public override bool KeepsStatistics => true;
    public SeasonStageData? Current => _current;

    public override StageStyleData? StageStyle => _stageStyle;
    public override StageFeatureData? StageFeature => _stageFeature;
    public StreakEnum Streak { get; private set; }
    public SeasonStageManager Manager => _stageProxy.SeasonTables;
    public WinRateController WinRateController => _winRateController;
    public bool IsLadder => IsEnabled && _isLadder;
    public override fix PowerScaling => _current?.PowerScaling ?? fix.One;
    public override long Power => _stagePower;
    public override int RobotId => _current?.RobotId ?? 0;
    public override fix RobotAwake => _current?.RobotAwake ?? fix.Zero;
    public override bool IsGuideStage => _current is { IsGuide: true };
    public override bool IsFirstStage => _current is { Id: SeasonStageData.GuideStage };
    public override bool IsWelfare => _winRateController.IsWelfare;
    public override int MaxSoldiers => IsLadder ? _soldierSpawner.MaxSoldiersByTroops : base.MaxSoldiers;

    /// <summary>Who plays without other people is favoured.</summary>
    public override int SoldierBonus => LogicFrame.IsLocalMode ? int.Max(_current?.SoldierBonus ?? 1, 1) : 1;

    private List<TroopData> Troops => _troopsProxy.Manager.Troops;

    public override void Start()
    {
        ReadRobotValues();
        MiscConfig.Get(105, out _winStreakSoldiers);
        MiscConfig.Get(106, out _loseStreakSoldiers);
        MiscConfig.Get(130, 0, out _blessTime);
        _stageProxy = RetrieveProxy<StageProxy>();
        _soldierSpawner = RetrieveProxy<SoldierSpawnerProxy>();
        _boxProxy = RetrieveProxy<BoxProxy>();
        _safeAreaProxy = RetrieveProxy<SafeAreaProxy>();
        _mapProxy = RetrieveProxy<MapProxy>();
        _springWaterProxy = RetrieveProxy<SpringWaterProxy>();
        _motionProxy = RetrieveProxy<MotionProxy>();
        _troopsProxy = RetrieveProxy<TroopsProxy>();
        _troopsAIProxy = RetrieveProxy<TroopsAIProxy>();
        _buffProxy = RetrieveProxy<BuffProxy>();
        _furnisher = new(this);
        _winRateController = new(this);
    }

    public override void Clear()
    {
        _current = null;
        _stageStyle = null;
        _stageFeature = null;
        Streak = StreakEnum.None;
        _winStreak = _loseStreak = 0;
        _teamMode = TeamModeEnum.None;
        _memberCount = _star = 0;
        _winRateController.Clear();
        _triggerBless = false;
        _difficult = fix.Zero;
        _isLadder = _isChampionAvg = _isDailyMath = false;
        _csLadder = null;
        _customStage = null;
        _stagePower = 0;
        ClearResult();
    }

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody)
    {
        CsPworldEnterReq request = msgBody.Req ?? new();
        _customStage = msgBody.Room is { } room
            ? new(room.MapId, room.RoomType, room.ItemType, room.SoliderType == 1, room.FightType == FightType.Avg)
            : null;
        _star = msgBody.Star;
        _battleTimes = msgBody.GradeBattleCnt;
        _stageId = request.DefId;
        _isLadder = request.Type is CsPworldType.PworldtypeLadder or CsPworldType.PworldtypeLadder2 or CsPworldType.PworldtypeLadder3;
        _csLadder = msgBody.Ladder;
        _isChampionAvg = request.Type == CsPworldType.PworldtypeChampionAvg;
        _isDailyMath = request.Type == CsPworldType.PworldtypeTournamentSeasonMatch;
        _difficult = (msgBody.FightChg != 0 ? msgBody.FightChg : msgBody.OpenDiffFactor) / Properties.Scale;
        _teamMode = request.TeammateCnt > 1 ? TeamModeEnum.Multiplayer : TeamModeEnum.None;
        _memberCount = request.TeammateCnt;
        if (msgBody.Players.Count == 1)
            SetStreak(msgBody.ComboType, msgBody.Combo);
    }

    private void SetStreak(int type, int count)
    {
        if (type == -1)
        {
            Streak = StreakEnum.Lose;
            _loseStreak = int.Abs(count);
        }
        else if (type == 1)
        {
            Streak = StreakEnum.Win;
            _winStreak = int.Max(count, 0);
        }
    }

    public override void EnterStage(ref fix stageTime)
    {
        if (_current != null)
        {
            stageTime = _current.Time;
            Log.Info("请先退出当前关卡， 当前关卡Id: " + _current.Id);
            return;
        }
        stageTime = fix.Zero;
        if (Manager.GetStageConfig(_stageId) is not { } stage)
            return;
        ChooseStyleAndFeature(stage);
        if (_stageStyle == null || _stageFeature == null)
        {
            // Other modes ask for them too.
            _stageStyle = null;
            _stageFeature = null;
            return;
        }
        _current = stage;
        stageTime = stage.Time;
        _mapProxy.EnterScene(_stageStyle.MapId);
    }

    private void ChooseStyleAndFeature(SeasonStageData stage)
    {
        int style, feature;
        if (_customStage is { } custom)
        {
            style = OwnOrFirst(custom.Style, stage.StageStyle);
            feature = OwnOrFirst(custom.Feature, stage.StageFeature);
            _stageStyle = Manager.GetStageStyle(IdAt(stage.StageStyle, style));
        }
        else
        {
            style = ChooseStyle(stage.StageStyle);
            feature = _battleTimes < stage.StageFeature.Length ? _battleTimes : Random.NextInt(0, stage.StageFeature.Length);
        }
        _stageFeature = Manager.GetStageFeature(IdAt(stage.StageFeature, feature));
        HostLuaBridge.SetStageStyleAndFeature(style, feature);
    }

    /// <summary>One after the other for a single player, at random for teams: those avoid the city at night.</summary>
    private int ChooseStyle(int[] styles)
    {
        bool isTeam = _teamMode == TeamModeEnum.Multiplayer;
        int index = _battleTimes;
        for (int draw = 0; draw < StyleDraws; draw++)
        {
            if (isTeam || index >= styles.Length)
                index = Random.NextInt(0, styles.Length);
            _stageStyle = Manager.GetStageStyle(IdAt(styles, index));
            if (!isTeam || _stageStyle is not { IsNightCity: true })
                break;
        }
        return index;
    }

    // Who makes a room may ask for what the stage doesn't have.
    private static int OwnOrFirst(int wish, int[] ids) => (uint)wish < (uint)ids.Length ? wish : 0;

    private static int IdAt(int[] ids, int index) => (uint)index < (uint)ids.Length ? ids[index] : 0;

    public override void ExitStage()
    {
        if (_current == null)
            return;
        _mapProxy.ExitScene();
        _current = null;
    }

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        if (GameState.IsFinished || _current == null || _blessTime <= fix.Zero)
            return;
        if (!_triggerBless && _stageProxy.LeftTime / _stageProxy.TotalTime < _blessTime)
        {
            _triggerBless = true;
            _soldierSpawner.DoubleSoldier();
        }
        if (Streak != StreakEnum.None)
            _winRateController.Update(deltaTime);
    }

    /// <summary>On the ladder every unit of a troop has the buffs of the day and of the season.</summary>
    public override void RoleAddedToGroup(RoleData role)
    {
        if (!IsLadder || _csLadder == null || role.Group is not TroopData)
            return;
        foreach (int id in _csLadder.Buffs)
            _buffProxy.AddBuffToTroop(role, Manager.GetLadderDailyBuff(id));
        _buffProxy.AddBuffToTroop(role, Manager.GetLadderSeasonBuff(_csLadder.Season));
    }

    public override void EnhanceUnit(RoleData role)
    {
        if (_current == null || !LogicFrame.IsLocalMode || role.Group is not { IsMine: true })
            return;
        role.Attribute.IncDamage += _current.IncDamage;
        role.Attribute.DecDamage += _current.DecDamage;
    }

    public override bool IsHintMonster(int serialNumber) => StageFurnisher.IsHintMonster(StageStyle, StageFeature, serialNumber);

    /// <summary>The strongest troop that a person steers.</summary>
    public TroopData? GetPlayer()
    {
        foreach (TroopData troop in Troops)
        {
            if (!troop.IsControlByAI)
                return troop;
        }
        return null;
    }
}
