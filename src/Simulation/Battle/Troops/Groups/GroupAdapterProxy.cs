using Protocol;

namespace CSCommon.GroupAdapter.Data;

/// <summary>
/// Treats troops, monster groups and black holes alike: registers them, keeps them at their main leaders and their
/// members in formation, and hands commands on to the module that owns the kind.
/// </summary>
public partial class GroupAdapterProxy(GameFacade facade) : Proxy(facade)
{
    private static readonly Comparison<GroupData> ById = (a, b) => a.Id.CompareTo(b.Id);

    private fix _returnSpeedFactor;
    private readonly GroupAdapterManager _manager = new();
    private RoleProxy _roleProxy = null!;
    private TroopsProxy _troopsProxy = null!;
    private TroopsAIProxy _troopsAI = null!;
    private WildMonsterProxy _wildMonsterProxy = null!;
    private WildMonsterGroupAIProxy _monsterGroupAI = null!;
    private PropProxy _propProxy = null!;
    private MotionProxy _motionProxy = null!;
    private SoldierSpawnerProxy _soldierSpawnerProxy = null!;
    private StageProxy _stageProxy = null!;
    private readonly MotionProxy.MotionParams _motionParams = new();
    private readonly Dictionary<uint, GroupData> _powerChangedDic = [];
    private readonly List<GroupData> _tmpGroupList = [];
    private readonly ObjectPool<FightCalculator.NearestRole> _queryResultLeader = new();
    private int _unitsCount;

    public GroupAdapterManager Manager => _manager;

    /// <summary>Units on the field; counted only while the developer tools are on.</summary>
    public int GetUnitsCount => _unitsCount;

    public GroupData? MyGroup => _stageProxy.Mode.MyHole ?? _troopsProxy.Manager.MyTroop;

    public GroupData? ObservedGroup => _stageProxy.Mode.ObservedHole ?? _troopsProxy.Manager.ObservedTroop;

    public override void Start()
    {
        MiscConfig.Get(12, 1, out _returnSpeedFactor);
        _roleProxy = RetrieveProxy<RoleProxy>();
        _troopsProxy = RetrieveProxy<TroopsProxy>();
        _troopsAI = RetrieveProxy<TroopsAIProxy>();
        _wildMonsterProxy = RetrieveProxy<WildMonsterProxy>();
        _monsterGroupAI = RetrieveProxy<WildMonsterGroupAIProxy>();
        _propProxy = RetrieveProxy<PropProxy>();
        _motionProxy = RetrieveProxy<MotionProxy>();
        _soldierSpawnerProxy = RetrieveProxy<SoldierSpawnerProxy>();
        _stageProxy = RetrieveProxy<StageProxy>();
    }

    public override void Clear()
    {
        _motionParams.Clear();
        _manager.Clear();
        _powerChangedDic.Clear();
        _queryResultLeader.Reset();
        _tmpGroupList.Clear();
        _unitsCount = 0;
    }

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        if (GameState.IsFinished)
            return;
        RefreshPower();
        _unitsCount = 0;
        List<GroupData> groups = _manager.GroupList;
        for (int i = 0; i < groups.Count; i++)
        {
            GroupData group = groups[i];
            GroupFollowMainLeaderWhenFight(group);
            if (GmTools.Enabled)
                _unitsCount += group.Leaders.Count + group.Followers.Count;
        }
    }

    public void UpdateMapSize(fix2 mapSize) => _manager.UpdateMapSize(mapSize);

    /// <returns>False for an id that another group has: nobody hears of the new one then.</returns>
    public bool AddGroup(GroupData group)
    {
        if (!_manager.AddGroup(group))
        {
            Log.Error($"Group id {group.Id} is taken, the new group is not registered");
            return false;
        }
        if (!_stageProxy.IsTowerDefence || !group.MaskView)
            DispatchEvent(MEventType.AddGroup, group);
        return true;
    }

    public void RemoveGroup(GroupData? group)
    {
        if (_manager.RemoveGroup(group) && !group!.MaskView)
            DispatchEvent(MEventType.RemoveGroup, group);
    }

    public void RoleAddedToGroup(RoleData role)
    {
        _manager.RoleAddedToGroup(role);
        _stageProxy.Mode.RoleAddedToGroup(role);
    }

    public GroupData? GetGroup(uint id) => _manager.GetGroup(id);

    /// <summary>The next query refills the list.</summary>
    public List<GroupData>? QueryGroups(RectFix area) => _manager.QueryGroups(area);

    public List<GroupData>? QueryGroups(fix3 center, fix distance) => _manager.QueryGroups(center, distance);

    public List<GroupData>? SlotQueryGroups(fix3 center, fix distance) => _manager.SlotQueryGroups(center, distance);

    public GroupData? FindNearestGroup(bool isFindAlly, GroupData attacker, fix3 center, fix distance) =>
        _manager.FindNearestGroup(isFindAlly, attacker, center, distance);

    public bool FindGroups(bool isFindAlly, GroupData attacker, fix3 center, fix distance, List<GroupData> queryList) =>
        _manager.FindGroups(isFindAlly, attacker, center, distance, queryList, false, false);

    /// <summary>However often a group changes in a frame, its power is added up once, in the next frame.</summary>
    public void UpdateGroupPower(GroupData group, bool immediate)
    {
        if (immediate)
            UpdatePowerNow(group);
        else
            _powerChangedDic.TryAdd(group.Id, group);
    }

    public void RefreshPower()
    {
        _tmpGroupList.Clear();
        foreach (GroupData group in _powerChangedDic.Values)
            _tmpGroupList.Add(group);
        _powerChangedDic.Clear();
        BattleSort.Sort(_tmpGroupList, ById);
        foreach (GroupData group in _tmpGroupList)
            UpdatePowerNow(group);
    }

    private static void UpdatePowerNow(GroupData group)
    {
        group.UpdatePower();
        HostLuaBridge.UpdateGroupPower(group);
    }

    /// <summary>A monster leader may leave the map on its way.</summary>
    public bool Move(GroupData? group, fix3 destination, Action<bool, IMovable>? moveEndCallback)
    {
        switch (group)
        {
            case TroopData troop:
                return _troopsProxy.Move(troop, destination, moveEndCallback);
            case MonsterGroupData monsters:
                if (monsters.MainLeader is { } leader)
                    leader.IgnoreMapLimit = true;
                return _wildMonsterProxy.Move(monsters, destination, moveEndCallback);
            default:
                return false;
        }
    }

    public bool Move(GroupData? group, fix radians) => group switch
    {
        TroopData troop => _troopsProxy.Move(troop, radians),
        MonsterGroupData monsters => _wildMonsterProxy.Move(monsters, radians),
        _ => false,
    };

    public void StopMove(GroupData? group)
    {
        switch (group)
        {
            case TroopData troop:
                _troopsProxy.StopMove(troop);
                break;
            case MonsterGroupData monsters:
                _wildMonsterProxy.StopMove(monsters);
                break;
            case BlackHoleData hole:
                _stageProxy.Mode.StopMove(hole);
                break;
        }
    }

    public void EnterFightState(GroupData group)
    {
        if (group is TroopData troop)
            _troopsProxy.EnterFightState(troop);
        else if (group is MonsterGroupData monsters)
            _wildMonsterProxy.EnterFightState(monsters);
    }

    public void ExitFightState(GroupData group)
    {
        if (group is TroopData troop)
            _troopsProxy.ExitFightState(troop);
        else if (group is MonsterGroupData monsters)
            _wildMonsterProxy.ExitFightState(monsters);
    }
}
