using Protocol;

namespace CSCommon.TowerDefence;

/// <summary>
/// Tower defence: players build by day, and by night waves of monsters walk to the main city. The day is a battle that
/// this mode prepares itself from what is known of the room; the night is the server's.
/// </summary>
public partial class TowerDefenceProxy(GameFacade facade) : BattleMode(facade), ICameraSetup
{
    private const int HpFactorMisc = 503;
    private const int AttackFactorMisc = 504;

    protected MapProxy _mapProxy = null!;
    protected StageProxy _stageProxy = null!;
    protected TroopsProxy _troopsProxy = null!;
    protected TowerDefenceRoomProxy _towerDefenceRoomProxy = null!;
    protected WildMonsterProxy _wildMonsterProxy = null!;
    private MotionProxy _motionProxy = null!;
    private BuildingProxy _buildingProxy = null!;
    private RoleProxy _roleProxy = null!;
    private FightProxy _fightProxy = null!;
    private SkillProxy _skillProxy = null!;
    private RogueProxy _rogueProxy = null!;
    private PassiveImpactProxy _passiveImpactProxy = null!;

    private int _stageId;
    private TowerDefenceDef? _current;
    private TowerDefenceLogic? _towerDefenceLogic;
    private MonsterGroupData? _mainCity;
    private TowerDefenceManager? _manager;
    private fix _hpFactor;
    private fix _attackFactor;
    private bool _isGuide;

    /// <summary>The players whose heroes cast by themselves.</summary>
    private readonly HashSet<uint> _autoSkills = [];
    private fix _guideCameraSize;
    private int _guidePassiveSkillId;

    public TowerDefenceDef? Current => _current;

    public override bool IsEnabled => _current != null;

    public override long Power => _current?.Power ?? 0;

    public override bool IsTowerDefence => true;

    public override GroupData? MainCity => _mainCity;

    public TowerDefenceManager Manager => _manager ??= new();

    /// <summary>A night was entered: its fight starts with the first frame.</summary>
    public bool NeedStartBattle { get; set; }

    /// <summary>Whether the local player's heroes cast by themselves.</summary>
    public bool IsAutoSkill
    {
        get => IsAutoSkillOf(GameState.Manager.Uin);
        set => SetAutoSkill(GameState.Manager.Uin, value);
    }

    /// <summary>The player can't steer.</summary>
    public virtual bool DisableMove => false;

    public override bool HandleInput(CsFrame frame) => DisableMove;

    /// <summary>The tutorial: nothing harms the main city.</summary>
    public bool IsGuide => _isGuide;

    public fix CameraSize
    {
        get
        {
            if (_isGuide)
                return _guideCameraSize;
            if (_current == null)
                return fix.Zero;
            return _stageProxy.IsNight ? _current.FightCameraSize : _current.CameraSize;
        }
    }

    fix ICameraSetup.ForcedCameraSize => CameraSize;

    /// <summary>The heroes that may be hired for the current stage; none outside it.</summary>
    public int[]? TempHeroIds => _current == null ? null : Manager.GetTowerDefenceTempHeroDef(_current.TempHeroCfgId)?.HeroIds;

    private CsPworldRoomInfo? RoomInfo => _towerDefenceRoomProxy.RoomInfo;

    private TroopData? MyTroop => _troopsProxy.Manager.MyTroop;

    public override void Start()
    {
        _mapProxy = RetrieveProxy<MapProxy>();
        _stageProxy = RetrieveProxy<StageProxy>();
        _motionProxy = RetrieveProxy<MotionProxy>();
        _buildingProxy = RetrieveProxy<BuildingProxy>();
        _troopsProxy = RetrieveProxy<TroopsProxy>();
        _roleProxy = RetrieveProxy<RoleProxy>();
        _towerDefenceRoomProxy = RetrieveProxy<TowerDefenceRoomProxy>();
        _fightProxy = RetrieveProxy<FightProxy>();
        _wildMonsterProxy = RetrieveProxy<WildMonsterProxy>();
        _skillProxy = RetrieveProxy<SkillProxy>();
        _rogueProxy = RetrieveProxy<RogueProxy>();
        _passiveImpactProxy = RetrieveProxy<PassiveImpactProxy>();
        MiscConfig.Get(HpFactorMisc, 0, out _hpFactor);
        MiscConfig.Get(AttackFactorMisc, 0, out _attackFactor);
    }

    public override void Clear()
    {
        _stageId = 0;
        _current = null;
        _towerDefenceLogic = null;
        _mainCity = null;
        _manager = null;
        _isGuide = false;
        _autoSkills.Clear();
        _guideCameraSize = fix.Zero;
        _guidePassiveSkillId = 0;
        ClearRounds();
        ClearBuilds();
    }

    /// <summary>Makes the day's battle from what is known of the room.</summary>
    public void PrepareGameData(uint uid, int defId)
    {
        var day = new CsPworldEnterRes
        {
            Succ = CsErrorCode.ErrCodeSucc,
            Uin = uid,
            Req = new() { Type = RoomInfo?.RoomType ?? CsPworldType.PworldtypeNone, DefId = defId },
            PworldRoom = new() { RoomInfo = RoomInfo },
        };
        day.Players.Add(_towerDefenceRoomProxy.GetRoomPlayers());
        _stageProxy.InitMsgPWorldEnterRes(day, isPrepare: true);
    }

    public override void FillPlayerState(ObjectPool<CsPlayerState> list)
    {
    }

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody)
    {
        _stageId = msgBody.Req?.DefId ?? 0;
        _leaveReq = new();
        // By day it may still be set, from a night that nobody entered.
        NeedStartBattle = _stageProxy.IsNight;
        // The day is made from what is known of the room; with the night comes what has changed there.
        if (_stageProxy.IsNight && msgBody.PworldRoom?.RoomInfo is { } room)
            _towerDefenceRoomProxy.SetRoomInfo(room);
    }

    public override void EnterStage(ref fix stageTime)
    {
        stageTime = fix.Zero;
        if (RoomInfo is not { } room)
        {
            Log.Error("csPworldRoomInfo is null");
            return;
        }
        _current = Manager.GetStageConfig(_stageId);
        if (_current == null)
            return;
        HostLuaBridge.SetStageStyleAndFeature(0, 0);
        stageTime = _current.Time;
        _towerDefenceLogic = new TowerDefenceLogic(this);
        _towerDefenceLogic.ResetCurrentRound(room.Day - 1);
        _towerDefenceLogic.UpdateViewCurrentRound();
        _mapProxy.EnterScene(_current.Map);
        _statistics.Clear();
        _damage = 0;
        foreach (HeroData hero in _troopsProxy.PeoplesHeroes())
        {
            AddAbilities(hero, _current.Rogues);
            AddAbilities(hero, _towerDefenceLogic.GetCurStageDef()?.Rogues);
        }
    }

    private void AddAbilities(HeroData hero, int[]? ids)
    {
        foreach (int id in ids ?? [])
            _rogueProxy.AddAbility(id, 0, false, hero);
    }

    public override void InitStage()
    {
        MapData map = _mapProxy.Manager.Current;
        _motionProxy.AddStaticCollider(map.Size, map.ColliderConfig);
        _stageProxy.CreatePlayer(0, false, true);
        _stageProxy.InitMapHeroSlot();
        HostLuaBridge.CreateAllTroopsDone();
        SetCameraSize(_current!.CameraSize);
        _stageProxy.InteractActionCall = InteractActionCall;
        foreach (HeroData hero in _troopsProxy.PeoplesHeroes())
        {
            hero.MaxHp *= _hpFactor;
            hero.BaseAttribute.Damage *= _attackFactor;
            hero.Attribute.Damage *= _attackFactor;
        }
        // The night's buildings stand with its first frame.
        if (!NeedStartBattle)
            InitRoomInfo();
    }

    /// <summary>Places of the map do nothing by themselves.</summary>
    public void InteractActionCall(InteractUnitData area, TroopData troop)
    {
    }

    public override void ExitStage()
    {
        if (_current == null)
            return;
        _mapProxy.ExitScene();
        _current = null;
        NeedStartBattle = false;
    }

    /// <summary>The night of the same room follows. What was learnt by day is gone before it hears of that.</summary>
    public override void GiveWay()
    {
        DayToNight();
        RogueHooks.OnDayToNight?.Invoke();
    }

    /// <summary>Leaves the map of the day.</summary>
    public void DayToNight() => ExitStage();

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        if (_current == null || GameState.IsFinished)
            return;
        if (frame.Index == 1)
        {
            _towerDefenceRoomProxy.UpdateSyncPosState();
            if (NeedStartBattle)
            {
                NeedStartBattle = false;
                InitRoomInfo();
                StartBattle();
            }
        }
        ReturnHeroes(deltaTime);
        if (_stageProxy.IsNight)
            _towerDefenceLogic?.Update(deltaTime);
    }

    private void StartBattle()
    {
        if (_mainCity == null)
            throw new InvalidOperationException("mainCity is null");
        if (RoomInfo is not { } room)
            throw new InvalidOperationException("csPworldRoomInfo is null");
        _towerDefenceLogic!.Init(_mainCity);
        _towerDefenceLogic.StartCurrentRoundFight(room.Day - 1);
        DispatchEvent(MEventType.UpdateSlotActive);
        if (!_isGuide)
            SetCameraSize(_current!.FightCameraSize);
    }

    public void SetCameraSize(float size) => DispatchEvent(MEventType.UpdateCameraSize, size);

    /// <summary>The tutorial puts the player's hero to a place and shows it in its own size.</summary>
    public void SetGuide(float x, float y, float size, int skillId)
    {
        _isGuide = true;
        if (MyTroop?.MainLeader is not { } leader)
            return;
        leader.Position = new fix3(x, leader.Position.y, y);
        DispatchEvent(MEventType.SyncRolePositionAndRotation, leader);
        _guideCameraSize = size;
        SetCameraSize(size);
        _guidePassiveSkillId = skillId;
    }

    public void SetMainCity(MonsterGroupData group)
    {
        _mainCity = group;
        if (!_isGuide || group.MainLeader is not { } leader)
            return;
        leader.IsInvincible = true;
        _passiveImpactProxy.Manager.AddPassiveImpact(group, leader, [_guidePassiveSkillId], null, null);
    }

    public override bool IsAutoSkillOf(uint uin) => _autoSkills.Contains(uin);

    public override void SetAutoSkill(uint uin, bool isActive)
    {
        if (isActive)
            _autoSkills.Add(uin);
        else
            _autoSkills.Remove(uin);
        UpdateAutoSkill(uin);
    }

    /// <summary>Lets the heroes that aren't placed ones cast by themselves, or leaves it to the player.</summary>
    public void UpdateAutoSkill(uint uin)
    {
        if (_troopsProxy.Manager.GetTroopData(uin) is not { } troop || _skillProxy.SKillHandle is not { } handle)
            return;
        bool isAutomatic = IsAutoSkillOf(uin);
        foreach (HeroData hero in troop.Heroes)
            Update(hero);
        foreach (TroopData child in troop.ChildTroopData)
        {
            if (child.MainLeader is HeroData hero && hero.HeroType != HeroData.HeroTypeEnum.Build)
                Update(hero);
        }

        // Lent heroes have none.
        void Update(HeroData hero)
        {
            if (hero.SkillData is not { } skill)
                return;
            if (isAutomatic)
                handle.AddNotRepeatSkill(hero, skill);
            else
                handle.RemoveSkill(skill);
        }
    }

    public override int GetAttackId(int heroSerialNumber) => Manager.GetTowerDefenceLevelDef(heroSerialNumber, 1)?.TowerDefenceAttackId ?? 0;

    public override bool IsMoveEnd(MonsterGroupData group) => _towerDefenceLogic?.IsMoveEnd(group) ?? false;

    public override bool GetMoveInfo(MonsterGroupData group, out MoveByWayPoints.MovementInfo? info)
    {
        info = null;
        return _towerDefenceLogic != null && _towerDefenceLogic.GetMoveInfo(group, out info);
    }

    /// <summary>Puts the group near the end of its way.</summary>
    public void ImmediateMoveEndPoint(MonsterGroupData group, fix3[] wayPoints, fix offset, int endIdx) =>
        _towerDefenceLogic?.ImmediateMoveEndPoint(group, wayPoints, offset, endIdx);

    public override void ResetWaypointIndex(MonsterGroupData group) => _towerDefenceLogic?.ResetWaypointIndex(group);

    /// <summary>The first wave of the current round.</summary>
    public TowerDefenceMonsterGroupDef? GetCurTowerDefenceMonsterGroupDef() => _towerDefenceLogic?.GetCurTowerDefenceMonsterGroupDef();

    public override (fix Hp, fix Damage) CalledMonsters =>
        GetCurTowerDefenceMonsterGroupDef() is { } wave ? (wave.HpFactor, wave.DamageFactor) : base.CalledMonsters;

    public override void RoleHurt(RoleData role) => _towerDefenceLogic?.RoleHurt(role);

    public override void RemoveRole(RoleData role) => _towerDefenceLogic?.RemoveRole(role);
}
