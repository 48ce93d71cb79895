namespace CSCommon.TowerDefence.Data;

/// <summary>A stage of tower defence.</summary>
public sealed class TowerDefenceDef(RowCells cells)
{
    public const int Columns = 16;

    public int ID { get; } = cells.Int(0);
    public fix Time { get; } = cells.Fix(1);
    public int Map { get; } = cells.Int(2);

    /// <summary>By day.</summary>
    public float CameraSize { get; } = cells.Float(3);
    public float CityCameraSize { get; } = cells.Float(4);

    /// <summary>At night.</summary>
    public float FightCameraSize { get; } = cells.Float(5);

    /// <summary>What the monsters are scaled by.</summary>
    public long Power { get; } = cells.Long(6);
    public int InitialSoldiers { get; } = cells.Int(7);
    public int BoxSpawnerId { get; } = cells.Int(8);
    public fix[]? ReviveWatiTime { get; } = cells.Fixes(9);
    public int[]? CityGroup { get; } = cells.Ints(10);
    public int TempHeroCfgId { get; } = cells.Int(11);

    /// <summary>Abilities that come with the stage.</summary>
    public int[]? Rogues { get; } = cells.Ints(12);
    public int MonsterProperScalingId { get; } = cells.Int(13);

    /// <summary>The power that the stage is made for.</summary>
    public int RecommendFight { get; } = cells.Int(14);

    /// <summary>The bands that scale monsters by how the player's power compares to the recommended one.</summary>
    public int ScalingGroup { get; } = cells.Int(15);

    /// <summary>The rounds in the order of their table.</summary>
    public List<TowerDefenceStageDef> TowerDefenceStageData { get; internal set; } = [];
}
