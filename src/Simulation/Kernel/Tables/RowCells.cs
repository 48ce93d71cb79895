namespace CSCommon.Common;

/// <summary>The cells of one table row, read by column. What a cell may look like stands with <see cref="StringUtils"/>.</summary>
/// <param name="table">None for rows that code makes: nobody could mend them.</param>
public sealed class RowCells(string[] cells, string? table = null)
{
    /// <summary>The cell that was read last, for whoever parses its text can't say where that stands.</summary>
    private static (RowCells? Row, int Column) _latest;

    private HashSet<(int Column, string Text)>? _reported;

    public int Count => cells.Length;

    /// <summary>
    /// Reports a text that doesn't parse, once and with its place. It has to be in the latest cell: one that isn't comes from no
    /// table, and the answer is false.
    /// </summary>
    public static bool Report(string message, ReadOnlySpan<char> text)
    {
        (RowCells? row, int column) = _latest;
        if (row?.HasText(column, text) != true)
            return false;
        row.Report(column, message, text.ToString());
        return true;
    }

    public string Text(int column)
    {
        Enter(column);
        return cells[column];
    }

    /// <summary>What is parsed from now on stands in this cell.</summary>
    public void Enter(int column) => _latest = (this, column);

    public int Int(int column)
    {
        StringUtils.Parse(Text(column), out int value);
        return value;
    }

    public long Long(int column)
    {
        StringUtils.Parse(Text(column), out long value);
        return value;
    }

    public bool Bool(int column)
    {
        StringUtils.Parse(Text(column), out bool value);
        return value;
    }

    public float Float(int column)
    {
        StringUtils.Parse(Text(column), out float value);
        return value;
    }

    public fix Fix(int column)
    {
        StringUtils.Parse(Text(column), out fix value);
        return value;
    }

    public fix2 Fix2(int column)
    {
        StringUtils.Parse(Text(column), out fix2 value);
        return value;
    }

    public fix2[]? Fix2s(int column)
    {
        StringUtils.Parse(Text(column), out fix2[]? values);
        return values;
    }

    /// <summary>A whole number of ten-thousandths.</summary>
    public fix TenThousandths(int column) => Int(column) / Properties.Scale;

    /// <summary>Pairs of whole numbers; none for an empty cell.</summary>
    public fix2[] WholePairs(int column)
    {
        try
        {
            StringUtils.ParseFix2Arr(Text(column), out fix2[] values);
            return values;
        }
        catch (Exception e) when (e is FormatException or OverflowException)
        {
            throw new FormatException($"{NameOf(column)}: {e.Message}", e);
        }
    }

    public int[]? Ints(int column) => Ints(Text(column));

    public fix[]? Fixes(int column) => Fixes(Text(column));

    public float[]? Floats(int column)
    {
        StringUtils.Parse(Text(column), out float[]? values, ',');
        return values;
    }

    public long[]? Longs(int column)
    {
        StringUtils.Parse(Text(column), out long[]? values, ',');
        return values;
    }

    public fix3[]? Points(int column) => Points(Fixes(column));

    /// <summary>Points on the ground from pairs of numbers; none without a pair, and a last number without a partner is left out.</summary>
    public static fix3[]? Points(fix[]? numbers)
    {
        if (numbers is not { Length: >= 2 })
            return null;
        var points = new fix3[numbers.Length / 2];
        for (int i = 0; i < points.Length; i++)
            points[i] = new(numbers[2 * i], fix.Zero, numbers[2 * i + 1]);
        return points;
    }

    public byte[]? Bytes(int column)
    {
        StringUtils.Parse(Text(column), out byte[]? values, ',');
        return values;
    }

    /// <summary>The outer parts of a nested list.</summary>
    public string[]? Texts(int column)
    {
        StringUtils.Parse(Text(column), out string[]? values, ';');
        return values;
    }

    public static int[]? Ints(string? text)
    {
        StringUtils.Parse(text, out int[]? values, ',');
        return values;
    }

    public static fix[]? Fixes(string? text)
    {
        StringUtils.Parse(text, out fix[]? values, ',');
        return values;
    }

    private void Report(int column, string message, string text)
    {
        _reported ??= [];
        if (_reported.Add((column, text)))
            Log.Error($"{table}: the row {cells[0]}, {NameOf(column)}: {message}{text}");
    }

    // For people: counted from 1.
    private string NameOf(int column)
    {
        string name = DesignDataLoader.NameOfColumn(table, column);
        return name.Length > 0 ? $"column {column + 1} ({name})" : $"column {column + 1}";
    }

    // As a whole piece of its list: what comes from elsewhere may be part of a name here.
    private bool HasText(int column, ReadOnlySpan<char> text) =>
        table != null && column < Count && Pieces(cells[column]).Contains(Pieces(text), StringComparison.Ordinal);

    private static string Pieces(ReadOnlySpan<char> text) => $",{text},".Replace(';', ',');
}
