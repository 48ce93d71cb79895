namespace CSCommon.SeasonStage.Data;

/// <summary>What is special about a battle, laid over its place.</summary>
public class StageFeatureData
{
    public const int Columns = 16;

    public StageFeatureData()
    {
    }

    public StageFeatureData(RowCells row)
    {
        Id = row.Int(0);
        BlendMode = (BlendModeEnum)row.Int(1);
        BuildingGroups = row.Ints(2);
        DevilMaster = row.Ints(3);
        WildMonsterGroup = row.Ints(4);
        HintMonster = row.Ints(5);
        AttackMonsterProbability = row.Fix(6);
        DamageToMonster = row.Fix(7);
        MonsterExpTimes = row.Int(8);
        PickUpSoldierTimesInPoison = row.Int(9);
        SpawnSoldierTimes = row.Fix(10);
        SpawnBoxTimes = row.Fix(11);
        DefeatedSoldierTimes = row.Fix(12);
        SoldierSpawnerId = row.Int(13);
        BoxSpawnerId = row.Int(14);
        if (row.Ints(15) is { Length: 2 } drop)
            DropSoldier = new() { MonsterId = drop[0], AttackTimes = drop[1] };
    }

    /// <summary>Whether the feature's buildings and monsters join those of the place, or stand there in their stead.</summary>
    public enum BlendModeEnum
    {
        Additive = 0,
        Override = 1,
    }

    public int Id { get; set; }
    public BlendModeEnum BlendMode { get; set; }
    public int[]? BuildingGroups { get; set; }

    /// <summary>Monster groups of which a battle has one.</summary>
    public int[]? DevilMaster { get; set; }

    public int[]? WildMonsterGroup { get; set; }

    /// <summary>The monster to point out for each devil master.</summary>
    public int[]? HintMonster { get; set; }

    /// <summary>Added to a robot's chance to attack what is no troop.</summary>
    public fix AttackMonsterProbability { get; set; }

    // Factors, all 0 for none.
    public fix DamageToMonster { get; set; }
    public int MonsterExpTimes { get; set; }
    public int PickUpSoldierTimesInPoison { get; set; }
    public fix SpawnSoldierTimes { get; set; }
    public fix SpawnBoxTimes { get; set; }
    public fix DefeatedSoldierTimes { get; set; }

    public int SoldierSpawnerId { get; set; }
    public int BoxSpawnerId { get; set; }
    public DropSoldierInfo? DropSoldier { get; set; }

    /// <summary>A monster that gives up a soldier after so many attacks.</summary>
    public class DropSoldierInfo
    {
        public int MonsterId;
        public int AttackTimes;
    }
}
