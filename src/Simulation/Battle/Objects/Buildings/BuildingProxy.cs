using CSCommon.Building.Data;
using Protocol;

namespace CSCommon.Building;

/// <summary>
/// The buildings of a battle. Modes name groups of them; they appear at once, by a clock or where a monster is born, and
/// go when their time has come.
/// </summary>
public partial class BuildingProxy(GameFacade facade) : Proxy(facade)
{
    private static readonly fix CheckInterval = fix.One;

    /// <summary>By kind, in order of placement; none where there never was one.</summary>
    private readonly List<BuildingBase>?[] _buildings = new List<BuildingBase>?[(int)BuildingData.TypeEnum.Magma + 1];

    private readonly Dictionary<int, BuildingBase> _allBuildingDic = [];

    private readonly ObjectPool<SpawnerInfo> _spawner = new();

    /// <summary>Rows that wait for a monster's birth.</summary>
    private readonly List<BuildingGroupData> _waiting = [];

    /// <summary>Buildings that go with a unit.</summary>
    private readonly Dictionary<RoleData, BuildingBase> _triggerRole = [];

    /// <summary>Slots that become free with a unit.</summary>
    private readonly Dictionary<uint, BuildingSlot> _slotTriggerRole = [];

    private BuildingManager? _manager;
    private int _serialNumber;
    private fix _elapse;
    private bool _hasBuildings;

    private StageProxy _stageProxy = null!;
    private RoleProxy _roleProxy = null!;
    private MapProxy _mapProxy = null!;
    private WildMonsterProxy _wildMonsterProxy = null!;
    private TroopsProxy _troopsProxy = null!;
    private GroupAdapterProxy _groupAdapterProxy = null!;

    /// <summary>A row whose buildings appear by the clock.</summary>
    public class SpawnerInfo
    {
        public BuildingGroupData Config = null!;
        public fix Elapse;
        public fix Interval;
        public bool Repeat;
    }

    public BuildingManager Manager => _manager ??= new BuildingManager();

    public override void Start()
    {
        _stageProxy = RetrieveProxy<StageProxy>();
        _roleProxy = RetrieveProxy<RoleProxy>();
        _mapProxy = RetrieveProxy<MapProxy>();
        _wildMonsterProxy = RetrieveProxy<WildMonsterProxy>();
        _troopsProxy = RetrieveProxy<TroopsProxy>();
        _groupAdapterProxy = RetrieveProxy<GroupAdapterProxy>();
    }

    /// <summary>The buildings aren't cleared one by one: all they hold ends with the battle.</summary>
    public override void Clear()
    {
        _serialNumber = 0;
        _elapse = fix.Zero;
        _hasBuildings = false;
        _spawner.Reset();
        Array.Clear(_buildings);
        _allBuildingDic.Clear();
        _waiting.Clear();
        _triggerRole.Clear();
        _slotTriggerRole.Clear();
    }

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        if (GameState.IsFinished || (_spawner.Count == 0 && !_hasBuildings))
            return;
        SpawnByTimer(deltaTime);
        foreach (List<BuildingBase>? buildings in _buildings)
        {
            for (int i = (buildings?.Count ?? 0) - 1; i >= 0; i--)
            {
                // What one building does may take others away.
                if (i < buildings!.Count && buildings[i] is var building && building.EnterFrame(deltaTime))
                    RemoveBuilding(building);
            }
        }
    }

    // Once a second; an entry's own clock only counts the frames of these checks.
    private void SpawnByTimer(fix deltaTime)
    {
        _elapse += deltaTime;
        if (_elapse < CheckInterval)
            return;
        _elapse -= CheckInterval;
        for (int i = _spawner.Count - 1; i >= 0; i--)
        {
            SpawnerInfo info = _spawner[i];
            info.Elapse += deltaTime;
            if (info.Elapse < info.Interval)
                continue;
            info.Elapse -= info.Interval;
            SpawnBuilding(info.Config, fix3.zero, null);
            if (!info.Repeat)
                _spawner.Remove(i);
        }
    }

    public void RemoveBuilding(BuildingBase building)
    {
        // One that ends while it is taken away is gone already.
        if (!_allBuildingDic.Remove(building.Id))
            return;
        DispatchEvent(MEventType.RemoveBuilding, building);
        if (building is BuildingBarracks)
            HostLuaBridge.RemoveBarracks(building.Id);
        building.Clear();
        _buildings[(int)building.Data.Type]!.Remove(building);
    }

    /// <summary>A monster was born: the buildings that wait for it appear on its spot.</summary>
    public void AddMonster(RoleData role)
    {
        if (!role.IsMonster)
            return;
        for (int i = _waiting.Count - 1; i >= 0; i--)
        {
            BuildingGroupData row = _waiting[i];
            if (fix.FloorToInt(row.SpawnerParams[0]) != role.SerialNumber)
                continue;
            _waiting.RemoveAt(i);
            SpawnBuilding(row, role.Position, null);
        }
    }

    public void MonsterDie(RoleData role)
    {
        if (role.IsMonster)
            TriggerDie(role);
    }

    public void HeroDie(HeroData hero) => TriggerDie(hero);

    private void TriggerDie(RoleData role)
    {
        if (_triggerRole.Remove(role, out BuildingBase? building))
            RemoveBuilding(building);
        if (_slotTriggerRole.Remove(role.Id, out BuildingSlot? slot))
            slot.ClearOccupy();
    }

    /// <summary>The slot becomes free when the unit dies.</summary>
    public void SetSlotTrigger(uint id, BuildingSlot slot) => _slotTriggerRole[id] = slot;

    /// <summary>A free soldier was taken: its village may make another one.</summary>
    public void RemoveSoldier(RoleData role)
    {
        if (GetBuilding(BuildingData.TypeEnum.Village) is not { } villages)
            return;
        foreach (BuildingBase village in villages)
        {
            if (((BuildingVillage)village).RemoveSoldier(role))
                return;
        }
    }

    /// <summary>A box is gone: its storm may make another one.</summary>
    public void RemoveBox(Box.Data.BoxData box)
    {
        if (GetBuilding(BuildingData.TypeEnum.Snowstorm) is not { } storms)
            return;
        foreach (BuildingBase storm in storms)
        {
            if (((BuildingSnowstorm)storm).RemoveBox(box))
                return;
        }
    }
}
