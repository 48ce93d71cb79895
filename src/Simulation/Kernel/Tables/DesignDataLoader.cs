using System.Globalization;

/// <summary>
/// Reads design tables: rows at line ends, cells at '|', nothing quoted or trimmed. Our own tables begin with a line
/// that names the columns; a first line that starts with '#' is no row.
/// </summary>
public static class DesignDataLoader
{
    public const string AssetPath = "Assets/Res/Config/Config.txt";

    private const string BundleExtension = ".ab";
    private const char ColumnDelimiter = '|';
    private static readonly char[] LineDelimiter = ['\r', '\n'];

    /// <summary>What parts a column's name from what its first line tells about it.</summary>
    private static readonly string[] NameEnds = ["(", ": ", ", ", "; "];

    /// <summary>The number of the last reload of each table that was reloaded.</summary>
    private static readonly Dictionary<string, int> Reloads = [];

    /// <summary>What the first line of each table that names its columns there calls them.</summary>
    private static readonly Dictionary<string, string[]> Headers = [];

    private static int _reloadCount;

    /// <summary>The text of a table, or none. The program reads files below the content folder.</summary>
    public static Func<string, string?> Source { get; set; } = Content.ReadText;

    /// <summary>Opens the tables; the answer is true when that failed. Plain files need no opening.</summary>
    public static void Init(Action<bool> loadDone) => loadDone(false);

    /// <summary>Forgets where the tables came from.</summary>
    public static void Destroy() => Source = Content.ReadText;

    /// <summary>
    /// A table's file has changed: whoever keeps rows of it reads them anew at the next question. Units and skills in a battle
    /// are copies and stay as they are; tables that are read whole at the start wait for the next one.
    /// </summary>
    public static void Reload(string table)
    {
        Reloads[table] = ++_reloadCount;
        if (table == MiscConfig.Table)
            MiscConfig.Load();
    }

    /// <summary>Whether the table was reloaded since <paramref name="seen"/>, which is brought up to date.</summary>
    public static bool WasReloaded(string table, ref int seen)
    {
        if (seen == _reloadCount)
            return false;
        bool reloaded = Reloads.GetValueOrDefault(table) > seen;
        seen = _reloadCount;
        return reloaded;
    }

    public static List<string[]> Load(string path)
    {
        string[] lines = LoadAllLines(path);
        int columns = Headers.TryGetValue(path, out string[]? header) ? header.Length : int.MaxValue;
        var rows = new List<string[]>(lines.Length);
        foreach (string line in lines)
        {
            string[] cells = line.Split(ColumnDelimiter);
            // A '|' too many moves all that follows into wrong columns, where most numbers can be read, too.
            if (cells.Length > columns)
                Log.Error($"{Path.GetFileNameWithoutExtension(path)}: the row {cells[0]} has {cells.Length} cells for {columns} columns");
            rows.Add(cells);
        }
        return rows;
    }

    /// <summary>A table that doesn't exist is logged and has no rows.</summary>
    public static List<string[]> LoadIfPresent(string path)
    {
        try
        {
            return Load(path);
        }
        catch (FileNotFoundException)
        {
            return [];
        }
    }

    public static string[] LoadAllLines(string path)
    {
        string? text = Source(path);
        if (text == null)
        {
            string bundle = path.ToLowerInvariant() + BundleExtension;
            Log.Error("找不到配置表： " + bundle);
            throw new FileNotFoundException("There is no design table " + path);
        }
        string[] lines = text.Split(LineDelimiter, StringSplitOptions.RemoveEmptyEntries);
        if (lines.Length == 0 || lines[0][0] != '#')
        {
            Headers.Remove(path);
            return lines;
        }
        Headers[path] = lines[0][1..].Split(ColumnDelimiter);
        return lines[1..];
    }

    /// <summary>What a table calls a column, without what it tells about it; empty where it names none.</summary>
    public static string NameOfColumn(string? table, int column)
    {
        string[] names = Headers.GetValueOrDefault($"Assets/Res/Config/{table}.txt", []);
        return column < names.Length ? names[column].Split(NameEnds, StringSplitOptions.None)[0] : "";
    }

    public static byte[]? LoadConfigBytes(string path)
    {
        string? text = Source(path);
        if (text != null)
            return System.Text.Encoding.UTF8.GetBytes(text);
        Log.Info("找不到配置表： " + path.ToLowerInvariant() + BundleExtension);
        return null;
    }

    /// <summary>The number of the design data by which this client plays; 0 until it has been read.</summary>
    public static int Revision { get; private set; }

    public static int ReadRevision()
    {
        StringUtils.Parse(Load("Assets/Res/Config/Revision.txt")[0][0], out int revision);
        return Revision = revision;
    }

    public static int ParseKey(string line) => ParseWhole(Cell(line, 0, out _));

    public static void ParseDoubleKey(string line, out int key1, out int key2)
    {
        key1 = ParseWhole(Cell(line, 0, out int end));
        key2 = ParseWhole(end < line.Length ? Cell(line, end + 1, out _) : default);
    }

    private static ReadOnlySpan<char> Cell(string line, int start, out int end)
    {
        end = line.IndexOf(ColumnDelimiter, start);
        if (end < 0)
            end = line.Length;
        return line.AsSpan(start, end - start);
    }

    private static int ParseWhole(ReadOnlySpan<char> cell) => int.Parse(cell, NumberStyles.Integer, CultureInfo.InvariantCulture);
}
