namespace CSCommon.SeasonStage.Data;

/// <summary>A stage of the season: how long it lasts, where it may take place, and who fights in it.</summary>
public class SeasonStageData
{
    public const int Columns = 21;
    public const int GuideStage = 1;

    private readonly PowerByStar _standardPower;
    private readonly int[]? _promotionRobotTarget;
    private readonly int[]? _promotionMonsterTarget;

    public SeasonStageData(RowCells row)
    {
        Id = row.Int(0);
        Time = row.Fix(1);
        StageStyle = row.Ints(2) ?? [];
        StageFeature = row.Ints(3) ?? [];
        IsGuide = row.Bool(4);
        SoldierSpawnerId = row.Int(5);
        BoxSpawnerId = row.Int(6);
        _standardPower = new(row.Longs(7));
        PowerOffset = row.Fix2s(8);
        GuForPlayer = row.Fix(9);
        GuForRobot = row.Fix(10);
        RobotId = row.Int(11);
        RobotAwake = row.Fix(12);
        RobotCount = OddRobotCount(Id, row.Int(13));
        SpringWater = row.Points(14) ?? [];
        IncDamage = row.Fix(15);
        DecDamage = row.Fix(16);
        SoldierBonus = row.Int(17);
        _promotionRobotTarget = row.Ints(18);
        _promotionMonsterTarget = row.Ints(19);
        PowerScaling = row.Fix(20);
        if (_standardPower.IsEmpty)
            Log.Error($"SeasonStage: the stage {Id} has no standard power, taken as 0");
    }

    public int Id { get; }

    /// <summary>Seconds.</summary>
    public fix Time { get; }

    public int[] StageStyle { get; }
    public int[] StageFeature { get; }
    public bool IsGuide { get; }

    // Used when the feature names none.
    public int SoldierSpawnerId { get; }
    public int BoxSpawnerId { get; }

    /// <summary>For each robot the range of its share of the standard power.</summary>
    public fix2[]? PowerOffset { get; }

    /// <summary>Chances that fights are staged for the player, and among the robots.</summary>
    public fix GuForPlayer { get; }

    public fix GuForRobot { get; }
    public int RobotId { get; }

    /// <summary>Seconds until the robots begin to act.</summary>
    public fix RobotAwake { get; }

    /// <summary>Robots against a single player.</summary>
    public int RobotCount { get; }

    public fix3[] SpringWater { get; }

    /// <summary>What the player's own units gain in battles without other people.</summary>
    public fix IncDamage { get; }

    public fix DecDamage { get; }
    public int SoldierBonus { get; }
    public fix PowerScaling { get; }

    /// <summary>A stage that is won by defeating somebody in particular.</summary>
    public bool IsPromotion => _promotionRobotTarget != null || _promotionMonsterTarget != null;

    public bool IsWin(int lineup, int monsterSerialNumber) =>
        (_promotionRobotTarget != null && Array.IndexOf(_promotionRobotTarget, lineup) >= 0)
        || (_promotionMonsterTarget != null && Array.IndexOf(_promotionMonsterTarget, monsterSerialNumber) >= 0);

    /// <summary>By the player's star, which counts from 1.</summary>
    public long GetStandardPower(int star) => _standardPower[star];

    /// <summary>With the player there is an even number of troops.</summary>
    internal static int OddRobotCount(int stageId, int count)
    {
        if (count == 0 || count % 2 != 0)
            return count;
        Log.Error($"机器人数量不能是偶数=========== 关卡id： {stageId} 机器人数量： {count}");
        return count - 1;
    }
}
