using CSCommon.PathFinding;

namespace CSCommon.Map;

/// <summary>What is laid out in a map's scene.</summary>
public class MapSerializeData
{
    public List<ObstacleData> obstacles = [];

    /// <summary>Where the scene object with the data stands.</summary>
    public fix2 Center;

    public GroundBox walkableBox;
    public GroundBox boundBox;
    public Graph? graph;
    public GridConfig? gridConfig;
    public List<InteractUnitData> interactUnits = [];
}
