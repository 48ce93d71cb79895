namespace CSCommon.SoldierSpawner.Data;

/// <summary>One step of a timeline by which free soldiers appear.</summary>
public class SoldierSpawnerData
{
    public const int Columns = 5;
    private const int AllSlices = 9;

    public SoldierSpawnerData(RowCells row)
    {
        Id = row.Int(0);
        Time = row.Fix(1);
        int[]? count = row.Ints(2);
        if (count is { Length: >= 2 })
            Count = (count[0], count[1]);
        else
            Log.Error("SoldierSpawner: the count takes two numbers, id " + Id);
        SliceCount = row.Int(3);
        if (SliceCount == 0)
            Log.Error("刷兵表里面的九宫格不能配置0, 刷兵id：" + Id);
        if (SliceCount is < 1 or > AllSlices)
            SliceCount = AllSlices;
        DistanceToSafeArea = row.Fix(4);
    }

    public int Id { get; }

    /// <summary>Seconds of the battle's clock.</summary>
    public fix Time { get; }

    /// <summary>At least the first number, fewer than the second.</summary>
    public (int Min, int Max) Count { get; }

    /// <summary>How many ninths of the safe area get soldiers.</summary>
    public int SliceCount { get; }

    /// <summary>Above 0 they appear in a band of this width around the safe area instead.</summary>
    public fix DistanceToSafeArea { get; }
}
