namespace CSCommon.Building.Data;

/// <summary>The tables of the buildings.</summary>
public class BuildingManager
{
    private readonly DesignTable<BuildingData> _buildings = new("Building", BuildingData.Columns, row => new(row));
    private readonly GroupedTable<BuildingGroupData> _groups = new("BuildingGroup", BuildingGroupData.Columns, row => new(row));

    public BuildingData? GetBuildingConfig(int id) => _buildings.Find(id, "找不到建筑配置 ");

    /// <summary>The rows of a group; callers leave the list as it is.</summary>
    public List<BuildingGroupData>? GetBuildingGroupConfig(int id) => _groups.Find(id, "找不到建筑组配置 ");
}
