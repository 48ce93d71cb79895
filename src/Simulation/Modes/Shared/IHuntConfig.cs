namespace CSCommon.Stage;

/// <summary>What the row of a hunt names besides its time and its map.</summary>
public interface IHuntConfig : IBattleConfig
{
    int Id { get; }

    /// <summary>What the monsters are scaled by.</summary>
    long Power { get; }

    /// <summary>The robots whose behaviours steer the troops that the player doesn't.</summary>
    int RobotId { get; }

    int[]? MonsterGroups { get; }
}
