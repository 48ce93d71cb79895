using BoxData = CSCommon.Box.Data.BoxData;

namespace CSCommon.Building.Category;

public class BuildingSnowstorm : BuildingBase
{
    /// <summary>The box that the storm has left on its spot.</summary>
    public BoxData? Box { get; }
}
