using System.Globalization;
using Utilities;

namespace CSCommon.Role.Data;

/// <summary>The cells of one table row, read by column.</summary>
public readonly struct RowCells(string[] cells)
{
    public string Text(int column) => cells[column];

    public int Int(int column) => Whole(cells[column]);

    public bool Bool(int column) => Int(column) != 0;

    public float Float(int column)
    {
        float.TryParse(cells[column], NumberStyles.Float, CultureInfo.InvariantCulture, out float value);
        return value;
    }

    /// <summary>Written in thousandths, as all fixed-point cells are.</summary>
    public fix Fix(int column) => Int(column) / MathUtils.PrecisionFix;

    public fix2 Fix2(int column) => Fixes(cells[column]) is { Length: 2 } pair ? new fix2(pair[0], pair[1]) : fix2.zero;

    /// <summary>A whole number of ten-thousandths.</summary>
    public fix TenThousandths(int column) => Int(column) / Properties.Scale;

    public int[]? Ints(int column) => Ints(cells[column]);

    public byte[]? Bytes(int column) => Ints(column) is { } numbers ? Array.ConvertAll(numbers, number => (byte)number) : null;

    public fix[]? Fixes(int column) => Fixes(cells[column]);

    /// <summary>The outer parts of a nested list.</summary>
    public string[]? Texts(int column) => cells[column].Length == 0 ? null : cells[column].Split(';');

    public static int[]? Ints(string text) => text.Length == 0 ? null : Array.ConvertAll(text.Split(','), Whole);

    public static fix[]? Fixes(string text) => Ints(text) is { } numbers ? Array.ConvertAll(numbers, number => number / MathUtils.PrecisionFix) : null;

    // TODO units
    private static int Whole(string text)
    {
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out int value);
        return value;
    }
}
