namespace CSCommon.Stage;

/// <summary>What the row of a battle between camps that robots fill up names of these.</summary>
public interface ICampConfig : IRevivalConfig
{
    /// <summary>Robots against a single player.</summary>
    int RobotCount { get; }

    /// <summary>For each robot the range of its share of the standard power.</summary>
    fix2[]? PowerOffset { get; }
}
