using BoxData = CSCommon.Box.Data.BoxData;

namespace CSCommon.Building.Category;

public class BuildingMagma : BuildingBase
{
    /// <summary>The box that the magma has left on its spot.</summary>
    public BoxData? Box { get; }
}
