namespace CSCommon.Map;

/// <summary>An obstacle placed in a map's scene.</summary>
public struct ObstacleData
{
    public string? Id;
    public fix2 WorldPosition;
    public fix WorldRotation;
    public ColliderShape ColliderShape;

    /// <summary>In world coordinates.</summary>
    public BoxData Box;

    /// <summary>The radius of a round obstacle.</summary>
    public fix Circle;

    /// <summary>Whether the obstacle blocks cells of the walkability graph.</summary>
    public bool CarveInNavigationData;
}
