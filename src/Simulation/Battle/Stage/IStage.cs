namespace CSCommon.Stage;

/// <summary>A battle mode.</summary>
public interface IStage
{
    long Power { get; }

    /// <summary>The robots whose AI drives a player's troop on automatic play; 0 for none.</summary>
    int RobotId { get; }
}
