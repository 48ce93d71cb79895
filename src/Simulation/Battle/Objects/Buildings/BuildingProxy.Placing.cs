using System.Numerics;
using CSCommon.Building.Data;
using DestroyCondition = CSCommon.Building.Data.BuildingGroupData.DestroyCondition;
using SpawnerCondition = CSCommon.Building.Data.BuildingGroupData.SpawnerCondition;

namespace CSCommon.Building;

public partial class BuildingProxy
{
    /// <summary>Modes call this when they build their stage.</summary>
    public void AddBuildingGroups(int[] groupIds)
    {
        foreach (int id in groupIds)
        {
            if (Manager.GetBuildingGroupConfig(id) is not { } rows)
                continue;
            foreach (BuildingGroupData row in rows)
                AddBuildingGroup(row);
        }
    }

    private void AddBuildingGroup(BuildingGroupData row)
    {
        switch (row.SpawnerType)
        {
            case SpawnerCondition.EnterStage:
                SpawnBuilding(row, fix3.zero, null);
                break;
            case SpawnerCondition.Interval:
                SpawnerInfo info = _spawner.Add();
                info.Config = row;
                info.Interval = row.SpawnerParams[0];
                info.Repeat = row.SpawnerParams[1] != fix.Zero;
                info.Elapse = info.Repeat ? info.Interval : fix.Zero;
                break;
            case SpawnerCondition.SpecificMonsterBorn:
                _waiting.Add(row);
                break;
        }
    }

    /// <summary>One of the row's buildings. The position counts only where an event tells it.</summary>
    public BuildingBase? SpawnBuilding(BuildingGroupData groupData, fix3 position, RoleData? trigger) =>
        SpawnBuilding(groupData, ChooseBuilding(groupData), position, trigger, false);

    private BuildingData? ChooseBuilding(BuildingGroupData groupData) =>
        Manager.GetBuildingConfig(groupData.GetBuilding(Random.Random01()));

    public BuildingBase? SpawnBuilding(
        BuildingGroupData groupData, BuildingData? data, fix3 position, RoleData? trigger, bool forcePosition)
    {
        if (data == null || CreateBuilding(data.Type) is not { } building)
            return null;
        if (data.Params.Length < building.ParamCount)
        {
            Log.Error($"Building: {data.Type} takes {building.ParamCount} parameters, id {data.Id}");
            return null;
        }
        _hasBuildings = true;
        building.Id = ++_serialNumber;
        (_buildings[(int)data.Type] ??= []).Add(building);
        _allBuildingDic.Add(building.Id, building);
        building.Init(this, groupData, data);
        if (trigger != null && GoesWithUnit(groupData))
            _triggerRole[trigger] = building;
        if (forcePosition || groupData.SpawnerType
            is SpawnerCondition.SpecificMonsterBorn or SpawnerCondition.UseProp or SpawnerCondition.HeroCreate)
        {
            building.Position = position;
        }
        else if (groupData.Position is { Length: > 0 } points)
        {
            building.Position = points[Random.NextInt(0, points.Length)];
        }
        DispatchEvent(MEventType.AddBuilding, building);
        if (building is BuildingBarracks barracks)
            HostLuaBridge.AddBarracks(barracks.Id, barracks.MaxCount, (Vector3)barracks.Position);
        return building;
    }

    private static bool GoesWithUnit(BuildingGroupData row) => (row.SpawnerType, row.DestroyType)
        is (SpawnerCondition.SpecificMonsterBorn, DestroyCondition.SpecificMonsterDie)
        or (SpawnerCondition.HeroCreate, DestroyCondition.SpecificHeroDie);

    /// <summary>None for the kinds that never stand on a field.</summary>
    private BuildingBase? CreateBuilding(BuildingData.TypeEnum type) => type switch
    {
        BuildingData.TypeEnum.Quicksand => new BuildingQuicksand(),
        BuildingData.TypeEnum.Snowstorm => new BuildingSnowstorm(),
        BuildingData.TypeEnum.Swamp => new BuildingSwamp(),
        BuildingData.TypeEnum.SpringWater => new BuildingSpringWater(),
        BuildingData.TypeEnum.Village => new BuildingVillage(),
        BuildingData.TypeEnum.Altar => new BuildingAltar(),
        BuildingData.TypeEnum.Barracks => new BuildingBarracks(),
        BuildingData.TypeEnum.Transport => new BuildingTransport(),
        BuildingData.TypeEnum.Mine => new BuildingMine(),
        BuildingData.TypeEnum.HeroTower => new BuildingHeroTower(),
        BuildingData.TypeEnum.BuildSlot => new BuildingSlot(),
        BuildingData.TypeEnum.RogueSlotMachine => new BuildingRogueSlotMachine(),
        _ => null,
    };

    /// <summary>Places the buildings of a prop before or behind the group that uses it.</summary>
    public void SpawnBuilding(GroupData group, int buildingGroupId)
    {
        if (Manager.GetBuildingGroupConfig(buildingGroupId) is not { } rows)
            return;
        foreach (BuildingGroupData row in rows)
        {
            if (ChooseBuilding(row) is not { } data)
                continue;
            var direction = new fix3(fixMath.cos(group.Rotation), fix.Zero, fixMath.sin(group.Rotation));
            fix3 way = direction * (group.PickUpRadius + fix.Two * data.InnerRadius);
            bool isBehind = row.SpawnerParams.Length > 0 && row.SpawnerParams[0] >= fix.One;
            fix3 point = isBehind ? group.Position - way : group.Position + way;
            BuildingBase? building = SpawnBuilding(row, data, _mapProxy.Manager.Current.Clamp(point, data.InnerRadius), null, false);
            if (building == null)
                continue;
            building.OwnerId = group.Id;
            building.Camp = group.Camp;
            DispatchEvent(MEventType.UpdateBuildingCamp, building);
        }
    }

    /// <summary>Places what belongs to a slot of the map.</summary>
    public void SpawnHeroSlotBuilding(InteractUnitData unitData)
    {
        if (Manager.GetBuildingGroupConfig(unitData.buildGroupId) is not { } rows)
            return;
        fix2 place = unitData.obstacleData.WorldPosition;
        foreach (BuildingGroupData row in rows)
        {
            var point = new fix3(place.x, fix.Zero, place.y);
            if (SpawnBuilding(row, ChooseBuilding(row), point, null, true) is not BuildingSlot slot)
                continue;
            slot.InteractUnitData = unitData;
        }
    }

    /// <summary>By day a unit comes out of the building that it belongs to and walks to its slot.</summary>
    public void CreateBirthBuilding(TroopData troop, TowerDefenceItemDef item, fix3 buildSlotPosition)
    {
        if (_stageProxy.IsNight)
            return;
        MEventType.TowerDefenceMoveToStationClass param = MEventType.TowerDefenceMoveToStationParam;
        param.Role = troop.MainLeader;
        param.BirthPlace = item.BirthPlace;
        param.BuildSlotPosition = buildSlotPosition;
        DispatchEvent(MEventType.MoveToStation, param);
    }
}
