namespace CSCommon.Stage;

/// <summary>What the row of a battle between camps names besides its time and its map.</summary>
public interface ICampConfig : IBattleConfig
{
    int Id { get; }

    /// <summary>Of every troop, at the start and after each revival.</summary>
    int InitialSoldiers { get; }

    int RobotId { get; }

    /// <summary>Robots against a single player.</summary>
    int RobotCount { get; }

    /// <summary>For each robot the range of its share of the standard power.</summary>
    fix2[]? PowerOffset { get; }

    /// <summary>Seconds that a troop waits for each of its revivals; the list starts again where it ends.</summary>
    fix[] ReviveTime { get; }
}
