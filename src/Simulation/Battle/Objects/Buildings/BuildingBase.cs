using CSCommon.Building.Data;

namespace CSCommon.Building.Category;

/// <summary>A building on the battlefield: a point, and the groups that stand around it.</summary>
public abstract class BuildingBase
{
    public BuildingData Data { get; set; } = new();
    public fix3 Position { get; set; }

    /// <summary>The groups inside, in order of arrival.</summary>
    public List<GroupData> NearbyGroup { get; } = [];

    public bool Contains(GroupData group) => NearbyGroup.Contains(group);
}
