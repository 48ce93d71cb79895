using CSCommon.NewPvp.Data;
using Protocol;

namespace CSCommon.NewPvp;

/// <summary>Tower defence in a shared room: days and nights have their own length, and by day there are shops.</summary>
public class NewPvpProxy(GameFacade facade) : TowerDefenceProxy(facade)
{
    private const int ShopsMisc = 519;
    private const int DaysOfAStage = 1000;

    private readonly NewPvpManager _manager = new();

    // By monster group id, in the order in which they were placed.
    private readonly List<KeyValuePair<int, MonsterGroupData>> _monsterGroups = [];
    private int[] _monsterIds = [];
    private WildMonsterSpawnerProxy _monsterSpawner = null!;

    /// <summary>The shop at which the own troop stands; 0 for none.</summary>
    private int _inShopId;

    public override bool IsMultiPlay => true;

    public override void Start()
    {
        base.Start();
        _monsterSpawner = RetrieveProxy<WildMonsterSpawnerProxy>();
        MiscConfig.Get(ShopsMisc, out int[]? shops);
        _monsterIds = shops ?? [];
    }

    public override void Clear()
    {
        base.Clear();
        _monsterGroups.Clear();
        _inShopId = 0;
    }

    public override void EnterStage(ref fix stageTime)
    {
        base.EnterStage(ref stageTime);
        if (Current == null || _manager.GetRoomTypeDayDef((_towerDefenceRoomProxy.RoomInfo?.Day ?? 0) + Current.ID * DaysOfAStage) is not { } day)
            return;
        if (!_stageProxy.IsNight)
        {
            stageTime = day.DayDur;
            return;
        }
        stageTime = day.NightDur;
        if (day.MonsterGroups != null)
            _monsterSpawner.AddMonsterGroup(day.MonsterGroups);
    }

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        base.EnterFrame(deltaTime, frame);
        if (!_stageProxy.IsNight && _monsterGroups.Count > 0 && _troopsProxy.Manager.MyTroop?.MainLeader is { } leader)
            VisitShops(leader);
    }

    /// <summary>Opens a shop on the map.</summary>
    public void AddPvpMonsterGroup(int monsterGroupId)
    {
        int index = int.Max(0, Array.IndexOf(_monsterIds, monsterGroupId));
        if (_mapProxy.Manager.Current?.ShopPos is not { } places || index >= places.Length)
        {
            Log.Error($"The map has no place for the shop {monsterGroupId}");
            return;
        }
        var position = new fix3(places[index].x / 1000, fix.Zero, places[index].y / 1000);
        foreach (MonsterGroupConfig config in _wildMonsterProxy.Manager.GetMonsterGroupConfig(monsterGroupId) ?? [])
        {
            if (_wildMonsterProxy.AddMonsterGroup(config, position, fix.Zero, fix.Zero) is { } group
                && !_monsterGroups.Exists(shop => shop.Key == monsterGroupId))
            {
                _monsterGroups.Add(new(monsterGroupId, group));
            }
        }
    }

    private void VisitShops(RoleData me)
    {
        foreach ((int id, MonsterGroupData group) in _monsterGroups)
        {
            if (group.MainLeader is not { } keeper)
                continue;
            fix3 place = keeper.Position;
            place.z -= keeper.Model.HalfHeight;
            fix reach = me.Model.ColliderRadius + keeper.Model.ColliderRadius;
            bool isThere = (place - me.Position).fastLengthSquared <= reach * reach;
            if (isThere == (_inShopId == id))
                continue;
            _inShopId = isThere ? id : 0;
            HostToLua.Instance?.IsOpenPvpShop(id, isThere);
        }
    }

    /// <summary>The own player could buy here.</summary>
    public bool IsPointAtShop(fix3 position)
    {
        foreach ((_, MonsterGroupData group) in _monsterGroups)
        {
            if (group.MainLeader is { } keeper && (position - keeper.Position).length <= group.Radius)
                return true;
        }
        return false;
    }
}
