namespace CSCommon.SeasonStage.Data;

/// <summary>The place of a battle: its map and what stands on it.</summary>
public partial class StageStyleData
{
    public const int Columns = 13;

    public StageStyleData()
    {
    }

    public StageStyleData(RowCells row)
    {
        Id = row.Int(0);
        MapId = row.Int(1);
        IsNightCity = row.Bool(2);
        SpeedScaling = row.Fix(3);
        Poison = PoisonInfo.Read(row, 4);
        BuildingGroups = row.Ints(9);
        WildMonsterGroup = row.Ints(10);
        HintMonster = row.Ints(11);
        if (row.Fixes(12) is { Length: 3 } spawner)
            InitialSoldierSpawner = new(fix.FloorToInt(spawner[0]), fix.FloorToInt(spawner[1]), fix.FloorToInt(spawner[2]));
    }

    public int Id { get; set; }
    public int MapId { get; set; }

    /// <summary>Teams don't fight there.</summary>
    public bool IsNightCity { get; set; }

    /// <summary>Changes the speed of every troop; 0 for no change.</summary>
    public fix SpeedScaling { get; set; }

    public PoisonInfo Poison { get; } = new();
    public int[]? BuildingGroups { get; set; }
    public int[]? WildMonsterGroup { get; set; }

    /// <summary>Monsters that the scripts hear of.</summary>
    public int[]? HintMonster { get; set; }

    public InitialSoldierSpawnInfo? InitialSoldierSpawner { get; set; }

    /// <summary>Free soldiers that stand there from the start: at how many places, and how many each. The greatest number is never drawn.</summary>
    public record InitialSoldierSpawnInfo(int PositionCount, int MinCount, int MaxCount);
}
