namespace CSCommon.Common;

/// <summary>The cells of one table row, read by column. What a cell may look like stands with <see cref="StringUtils"/>.</summary>
public sealed class RowCells(string[] cells)
{
    public string Text(int column) => cells[column];

    public int Int(int column)
    {
        StringUtils.Parse(cells[column], out int value);
        return value;
    }

    public long Long(int column)
    {
        StringUtils.Parse(cells[column], out long value);
        return value;
    }

    public bool Bool(int column)
    {
        StringUtils.Parse(cells[column], out bool value);
        return value;
    }

    public float Float(int column)
    {
        StringUtils.Parse(cells[column], out float value);
        return value;
    }

    public fix Fix(int column)
    {
        StringUtils.Parse(cells[column], out fix value);
        return value;
    }

    public fix2 Fix2(int column)
    {
        StringUtils.Parse(cells[column], out fix2 value);
        return value;
    }

    public fix2[]? Fix2s(int column)
    {
        StringUtils.Parse(cells[column], out fix2[]? values);
        return values;
    }

    /// <summary>A whole number of ten-thousandths.</summary>
    public fix TenThousandths(int column) => Int(column) / Properties.Scale;

    /// <summary>Pairs of whole numbers; none for an empty cell.</summary>
    public fix2[] WholePairs(int column)
    {
        StringUtils.ParseFix2Arr(cells[column], out fix2[] values);
        return values;
    }

    public int[]? Ints(int column) => Ints(cells[column]);

    public fix[]? Fixes(int column) => Fixes(cells[column]);

    public float[]? Floats(int column)
    {
        StringUtils.Parse(cells[column], out float[]? values, ',');
        return values;
    }

    public long[]? Longs(int column)
    {
        StringUtils.Parse(cells[column], out long[]? values, ',');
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
        StringUtils.Parse(cells[column], out byte[]? values, ',');
        return values;
    }

    /// <summary>The outer parts of a nested list.</summary>
    public string[]? Texts(int column)
    {
        StringUtils.Parse(cells[column], out string[]? values, ';');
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
}
