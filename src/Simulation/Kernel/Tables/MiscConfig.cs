/*
 * Load splits each row's second cell at commas into Data and keeps the row itself in Rows under
 * the same id. Every Get goes through TryFind, which marks that row as the place being parsed, and
 * then turns the texts into numbers with StringUtils on each call. Until Load has run, each lookup
 * logs a missing id and answers false or null.
 */
namespace Client.Common;

/// <summary>
/// The loose tuning values: an id with a list of numbers, fixed-point ones in thousandths. A whole number is the floor
/// of such a value, so 3 is written 3000.
/// </summary>
public static class MiscConfig
{
    public const string Table = "Misc";
    public const string Path = $"Assets/Res/Config/{Table}.txt";

    private const string MissingId = "杂项表中找不到这个id： ";

    /// <summary>
    /// Holds the same ids as Data, since TryFind indexes it without a check after finding the id in
    /// Data.
    /// </summary>
    private static readonly Dictionary<int, RowCells> Rows = [];

    public static Dictionary<int, string[]> Data { get; } = [];

    public static void Load()
    {
        Data.Clear();
        Rows.Clear();
        foreach (string[] cells in DesignDataLoader.Load(Path))
        {
            var row = new RowCells(cells, Table);
            int id = row.Int(0);
            // TryAdd stands last so that only a usable row enters Data. For a repeated id the
            // first row stays and the later one is logged.
            if (row.Count < 2 || row.Text(1).Length == 0 || !Data.TryAdd(id, row.Text(1).Split(',')))
                Log.Error("杂项表解析错误 " + string.Join('|', cells));
            else
                Rows.Add(id, row);
        }
    }

    public static string? GetConfig(int id, int index)
    {
        if (!TryFind(id, out string[] texts))
            return null;
        // As unsigned, a negative index becomes huge, so one comparison rejects both ends.
        if ((uint)index < (uint)texts.Length)
            return texts[index];
        Log.Error($"杂项表中这个id配置的值长度不对 {id}, 请求索引： {index}");
        return null;
    }

    public static bool Get(int id, int index, out int value)
    {
        bool found = Get(id, index, out fix number);
        // Floors downwards, so 3500 gives 3 and -1500 gives -2. A failed read leaves 0.
        value = fix.FloorToInt(number);
        return found;
    }

    public static bool Get(int id, int index, out float value)
    {
        bool found = Get(id, index, out fix number);
        value = number;
        return found;
    }

    public static bool Get(int id, int index, out fix value)
    {
        value = fix.Zero;
        string? text = GetConfig(id, index);
        return text != null && StringUtils.Parse(text, out value);
    }

    public static bool Get(int id, out int[]? values)
    {
        bool found = Get(id, out fix[]? numbers);
        values = numbers == null ? null : Array.ConvertAll(numbers, fix.FloorToInt);
        return found;
    }

    public static bool Get(int id, out fix[]? values)
    {
        values = null;
        if (!TryFind(id, out string[] texts))
            return false;
        values = new fix[texts.Length];
        // The answer is ignored: a bad piece is reported and stays 0, keeping the later numbers at
        // their index.
        for (int i = 0; i < texts.Length; i++)
            StringUtils.Parse(texts[i], out values[i]);
        return true;
    }

    public static bool Get(int id, out fix2 value)
    {
        value = fix2.zero;
        if (!Get(id, out fix[]? numbers))
            return false;
        // Numbers after the second are ignored.
        if (numbers!.Length < 2)
        {
            Log.Error($"杂项表中这个id配置的值长度不对 {id}, 请求索引： 1");
            return false;
        }
        value = new(numbers[0], numbers[1]);
        return true;
    }

    /// <summary>Points on the ground from pairs of numbers.</summary>
    public static bool GetCoord(int id, out fix3[]? values)
    {
        values = null;
        if (!Get(id, out fix[]? numbers))
            return false;
        // Fewer than two numbers give an empty array and still true; only a missing id answers
        // false. Five numbers give two points.
        values = RowCells.Points(numbers) ?? [];
        return true;
    }

    private static bool TryFind(int id, out string[] texts)
    {
        if (Data.TryGetValue(id, out texts!))
        {
            // Lets a parse error that follows be reported with this row and column, so it must
            // come before the texts are parsed.
            Rows[id].Enter(1);
            return true;
        }
        Log.Error(MissingId + id);
        return false;
    }
}
