namespace CSCommon.Stage;

/// <summary>What the row of a battle between camps names that a crystal's death may decide.</summary>
public interface ICrystalConfig : ICampConfig
{
    int BoxSpawnerId { get; }

    /// <summary>The monsters whose death decides the battle.</summary>
    int[]? Crystal { get; }

    int[]? WildMonsterGroup { get; }

    /// <summary>Monsters that are pointed out to the player.</summary>
    int[]? HintMonster { get; }

    int[]? BuildingGroups { get; }
    fix PowerScaling { get; }

    /// <summary>By the player's star, which counts from 1.</summary>
    long GetStandardPower(int star);
}
