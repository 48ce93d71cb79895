namespace CSCommon.TowerDefence.Data;

/// <summary>The monster groups that a wave brings at one time, by way.</summary>
public sealed class TowerDefenceMonsterGroupDef
{
    public const int Columns = FirstWay + Ways + 1;

    private const int FirstWay = 9;
    private const int Ways = 5;

    public TowerDefenceMonsterGroupDef(RowCells cells)
    {
        GroupId = cells.Int(0);
        WaveId = cells.Int(1);
        Duration = cells.Fix(2);
        Time = cells.Fix(3);
        Damage = ParseDamageInfo(cells.Fixes(4));
        Score = cells.Int(5);
        HpFactor = cells.Fix(6);
        DamageFactor = cells.Fix(7);
        StayParams = cells.Fixes(8);
        for (int way = 0; way < WayCount; way++)
        {
            if (cells.Ints(FirstWay + way) is { } groups)
                MonsterGroup.Add(way, groups);
        }
        IsMonveEndDie = cells.Bool(FirstWay + WayCount);
    }

    /// <summary>How many ways a row knows.</summary>
    public static int WayCount { get; } = Ways;

    public int GroupId { get; }

    /// <summary>The rows of one wave stand together.</summary>
    public int WaveId { get; }
    public fix Duration { get; }

    /// <summary>Seconds after the start of the wave.</summary>
    public fix Time { get; }

    /// <summary>What each group does to the main city.</summary>
    public DamageInfo Damage { get; }

    /// <summary>What each group is worth to the troop that kills it.</summary>
    public int Score { get; }

    /// <summary>0 for none, as the damage factor.</summary>
    public fix HpFactor { get; }
    public fix DamageFactor { get; }
    public fix[]? StayParams { get; }

    /// <summary>Monster groups by way, from the first way up.</summary>
    public SortedList<int, int[]> MonsterGroup { get; } = [];

    /// <summary>A group dies when it reaches the main city.</summary>
    public bool IsMonveEndDie { get; }

    /// <summary>The last row of its wave.</summary>
    public bool IsWaveEnd { get; private set; }

    /// <summary>The number of the last wave.</summary>
    public int TotalWave { get; private set; }

    public void SetWaveEnd() => IsWaveEnd = true;

    public void SetTotalWave(int totalWave) => TotalWave = totalWave;

    private static DamageInfo ParseDamageInfo(fix[]? numbers)
    {
        if (numbers == null)
            return new();
        if (numbers.Length < 2)
            throw new FormatException("damage takes two numbers");
        return new() { IsPercentage = numbers[0] > fix.Zero, Value = numbers[1] };
    }

    public class DamageInfo
    {
        /// <summary>The value is a share of the main city's greatest hit points.</summary>
        public bool IsPercentage;
        public fix Value;
    }
}
