namespace CSCommon.Stage;

/// <summary>What the row of a battle names in which the dead come back.</summary>
public interface IRevivalConfig : IBattleConfig
{
    int Id { get; }

    /// <summary>Of every troop, at the start and after each revival.</summary>
    int InitialSoldiers { get; }

    /// <summary>The robots whose behaviours steer the troops that no player does.</summary>
    int RobotId { get; }

    RevivalWaits ReviveTime { get; }

    /// <summary>How often a troop comes back.</summary>
    int ReviveTimes => int.MaxValue;
}
