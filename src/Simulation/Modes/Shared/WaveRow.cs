namespace CSCommon.Stage;

/// <summary>The monster groups that a wave brings at one time, by way. The rows of one wave stand together.</summary>
public abstract class WaveRow
{
    protected WaveRow(RowCells cells, int firstWay, int ways)
    {
        GroupId = cells.Int(0);
        WaveId = cells.Int(1);
        Duration = cells.Fix(2);
        Time = cells.Fix(3);
        Score = cells.Int(5);
        for (int way = 0; way < ways; way++)
        {
            if (cells.Ints(firstWay + way) is { } groups)
                MonsterGroup.Add(way, groups);
        }
    }

    /// <summary>The list of waves to which the row belongs.</summary>
    public int GroupId { get; }
    public int WaveId { get; }

    /// <summary>The countdown of the wave that begins with the row, in seconds.</summary>
    public fix Duration { get; }

    /// <summary>Seconds after the start of the wave.</summary>
    public fix Time { get; }

    /// <summary>What each monster is worth to the troop that kills it.</summary>
    public int Score { get; }

    /// <summary>Monster groups by way, from the first way up.</summary>
    public SortedList<int, int[]> MonsterGroup { get; } = [];

    /// <summary>The last row of its wave.</summary>
    public bool IsWaveEnd { get; private set; }

    /// <summary>The number of the last wave.</summary>
    public int TotalWave { get; private set; }

    /// <summary>The lists of waves. A row that stands apart from its list doesn't know the list's end.</summary>
    public static Dictionary<int, List<T>> Group<T>(List<T> rows) where T : WaveRow
    {
        Dictionary<int, List<T>> lists = [];
        List<T>? last = null;
        foreach (T row in rows)
        {
            if (!lists.TryGetValue(row.GroupId, out List<T>? list))
            {
                Finish(last);
                lists.Add(row.GroupId, last = list = []);
            }
            list.Add(row);
        }
        Finish(last);
        return lists;
    }

    private static void Finish<T>(List<T>? waves) where T : WaveRow
    {
        for (int i = 0; i < waves?.Count; i++)
        {
            waves[i].TotalWave = waves[^1].WaveId;
            waves[i].IsWaveEnd = i == waves.Count - 1 || waves[i + 1].WaveId != waves[i].WaveId;
        }
    }
}
