namespace CSCommon.Building.Category;

public class BuildingVolcano : BuildingBase
{
    /// <summary>It erupts.</summary>
    public bool IsActive { get; }
}
