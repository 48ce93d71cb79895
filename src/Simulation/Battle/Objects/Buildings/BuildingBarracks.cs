namespace CSCommon.Building.Category;

public class BuildingBarracks : BuildingBase
{
    /// <summary>The first troop that entered and is still inside.</summary>
    public GroupData? Owner { get; }

    /// <summary>Soldiers it can still give.</summary>
    public int LeftCount { get; }
}
