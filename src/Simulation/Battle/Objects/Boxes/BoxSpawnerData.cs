namespace CSCommon.Box.Data;

/// <summary>One step of a timeline by which boxes appear.</summary>
public class BoxSpawnerData
{
    public const int Columns = 9;
    private const int AllSlices = 9;

    private readonly BoxInfo[]? _boxes;

    public BoxSpawnerData(RowCells row)
    {
        Id = row.Int(0);
        Time = row.Fix(1);
        LifeTime = row.Fix(2);
        Count = row.Ints(3);
        SliceCount = row.Int(4);
        SpawnPoint = row.Points(5);
        _boxes = ParseBoxInfo(row.Texts(6));
        IsBornInPoison = row.Bool(7);
        TipsId = row.Int(8);
        if (SliceCount < 1 && SpawnPoint == null && !IsBornInPoison)
        {
            Log.Error("刷宝箱表里面的九宫格不能配置0, 刷宝箱id：" + Id);
            SliceCount = AllSlices;
        }
        SliceCount = int.Clamp(SliceCount, 0, AllSlices);
        if (SpawnPoint == null && Count is not { Length: >= 2 })
            Log.Error("BoxSpawner: the count takes two numbers, id " + Id);
    }

    /// <summary>A kind of box, with the chance of all up to and including it in per cent.</summary>
    public record BoxInfo(int Id, int Weight);

    public int Id { get; }

    /// <summary>Seconds of the battle's clock.</summary>
    public fix Time { get; }

    /// <summary>Seconds that the boxes stay; 0 for as long as it takes.</summary>
    public fix LifeTime { get; }

    public int[]? Count { get; }

    /// <summary>How many ninths of the field get boxes.</summary>
    public int SliceCount { get; }

    /// <summary>Fixed places; none where they are random.</summary>
    public fix3[]? SpawnPoint { get; }

    public bool IsBornInPoison { get; }

    /// <summary>The hint that the scripts show for the boxes; 0 for none.</summary>
    public int TipsId { get; }

    /// <summary>The kind of box for a draw from 0 to 99; 0 for none.</summary>
    public int GetBox(int draw)
    {
        if (_boxes == null)
            return 0;
        foreach (BoxInfo box in _boxes)
        {
            if (box.Weight > draw)
                return box.Id;
        }
        return 0;
    }

    private BoxInfo[]? ParseBoxInfo(string[]? texts)
    {
        if (texts == null)
            return null;
        var boxes = new BoxInfo[texts.Length];
        int sum = 0;
        for (int i = 0; i < texts.Length; i++)
        {
            if (RowCells.Ints(texts[i]) is not { Length: >= 2 } numbers)
            {
                Log.Error($"BoxSpawner: a box takes a kind and its chance, id {Id}");
                numbers = [0, 0];
            }
            boxes[i] = new BoxInfo(numbers[0], sum += numbers[1]);
        }
        return boxes;
    }
}
