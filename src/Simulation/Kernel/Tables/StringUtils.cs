/*
 * The public overloads pick a number parser and hand it to one of four helpers: Single for one
 * number, Components for a fixed count, List for a delimited row and Nested for lists in a list.
 * Single and Components are strict, so one bad piece fails the whole value, while List and Nested
 * put 0 in its place and still answer true. Errors go through RowCells, which knows the cell read
 * last and can name its place, so a cell should be parsed right after it is read.
 */
using System.Globalization;
using System.Numerics;

/// <summary>
/// Turns one cell of a design table into a value. An empty cell reads as nothing of its kind; a cell that doesn't parse
/// is reported and reads the same. Fixed-point numbers are written in thousandths.
/// </summary>
public static class StringUtils
{
    private const string BadCell =
        "@策划：表配错了，可能是有中文逗号，也可能是合表时字段对不上了，又或者没解决svn冲突就直接使用了冲突的配置文件，解析失败的字段值： ";

    /// <summary>
    /// Allows a sign and surrounding blanks but no decimal point, so "1.5" is no whole number.
    /// </summary>
    private const NumberStyles Whole = NumberStyles.Integer;
    /// <summary>
    /// Allows exponents and group commas, so a single float written "1,234" reads as 1234. Lists
    /// are cut at their delimiter before this applies.
    /// </summary>
    private const NumberStyles Decimal = NumberStyles.Float | NumberStyles.AllowThousands;

    /// <summary>
    /// The common shape of the Try methods below, which lets the helpers serve every number type.
    /// </summary>
    private delegate bool TryParse<T>(ReadOnlySpan<char> text, out T value);

    public static void Error(string? source)
    {
        // RowCells answers false when the text isn't in the cell read last, or when that row has
        // no table name. The message is then logged without a place.
        if (source == null || !RowCells.Report(BadCell, source))
            Log.Error(BadCell + source);
    }

    public static bool Parse(string? source, out bool value)
    {
        // Reads a whole number: 0 is false and any other, such as 2 or -1, is true. The word
        // "true" fails to parse and reads as false.
        bool parsed = Parse(source, out int number);
        value = number != 0;
        return parsed;
    }

    public static bool Parse(string? source, out int value) => Single(source, TryInt, out value);

    public static bool Parse(string? source, out uint value) => Single(source, TryUInt, out value);

    public static bool Parse(string? source, out long value) => Single(source, TryLong, out value);

    public static bool Parse(string? source, out float value) => Single(source, TryFloat, out value);

    public static bool Parse(string? source, out fix value) => Single(source, TryThousandths, out value);

    /// <summary>A decimal number, cut to three places.</summary>
    public static bool ParseDecimal(string? source, out fix value)
    {
        // Goes through the float overload, so "1.5" means one and a half here, while the fix
        // overload would reject it and wants "1500".
        bool parsed = Parse(source, out float number);
        value = CSCommon.Rogue.RogueUtils.ToFix(number);
        return parsed;
    }

    public static bool Parse(string? source, out string? value)
    {
        // Can't fail: even null passes through with true, unlike in the number overloads.
        value = source;
        return true;
    }

    public static bool Parse(string? source, out fix2 value)
    {
        // Needs exactly two pieces: "1500,2000" gives (1.5, 2), while "1500" or "1500,2000,0" is
        // reported and gives zeros.
        bool parsed = Components(source, 2, TryThousandths, out fix[] parts);
        value = new(parts[0], parts[1]);
        return parsed;
    }

    public static bool Parse(string? source, out fix3 value)
    {
        bool parsed = Components(source, 3, TryThousandths, out fix[] parts);
        value = new(parts[0], parts[1], parts[2]);
        return parsed;
    }

    public static bool Parse(string? source, out Vector2 value)
    {
        bool parsed = Components(source, 2, TryFloat, out float[] parts);
        value = new(parts[0], parts[1]);
        return parsed;
    }

    public static bool Parse(string? source, out Vector3 value)
    {
        bool parsed = Components(source, 3, TryFloat, out float[] parts);
        value = new(parts[0], parts[1], parts[2]);
        return parsed;
    }

    /// <summary>Red, green and blue from 0 to 255; alpha stays 0.</summary>
    public static bool Parse(string? source, out Vector4 colour)
    {
        bool parsed = Components(source, 3, TryFloat, out float[] parts);
        colour = new Vector4(parts[0], parts[1], parts[2], 0f) / 255f;
        // An empty cell gives black but answers false, so a caller can tell it from a colour that
        // was written as 0,0,0.
        return parsed && source!.Length > 0;
    }

    /// <summary>Four numbers: x, y, width and height.</summary>
    public static bool Parse(string? source, out RectFix value)
    {
        value = RectFix.Zero;
        // Null answers false without a report here, unlike in the vector overloads.
        if (source == null)
            return false;
        if (source.Length == 0)
            return true;
        string[] pieces = source.Split(',');
        // Pieces after the fourth are ignored. A bad number among the four reads as 0 and the
        // answer is still true.
        if (pieces.Length < 4)
        {
            Error(source);
            return false;
        }
        value.x = Element<fix>(pieces[0], TryThousandths);
        value.y = Element<fix>(pieces[1], TryThousandths);
        value.width = Element<fix>(pieces[2], TryThousandths);
        value.height = Element<fix>(pieces[3], TryThousandths);
        return true;
    }

    public static bool Parse(string? source, out string[]? values, char delimiter)
    {
        // An empty text becomes null and not an array with one empty string, which Split would
        // give. It still answers true.
        values = string.IsNullOrEmpty(source) ? null : source.Split(delimiter);
        return source != null;
    }

    /// <summary>Unlike the other lists, an empty one answers false.</summary>
    public static bool Parse(string? source, out int[]? values, char delimiter) =>
        List(source, TryInt, out values, delimiter) && values != null;

    public static bool Parse(string? source, out uint[]? values, char delimiter) => List(source, TryUInt, out values, delimiter);

    public static bool Parse(string? source, out byte[]? values, char delimiter) => List(source, TryByte, out values, delimiter);

    public static bool Parse(string? source, out float[]? values, char delimiter) => List(source, TryFloat, out values, delimiter);

    public static bool Parse(string? source, out long[]? values, char delimiter) => List(source, TryLong, out values, delimiter);

    /// <summary>
    /// Parses 64-bit numbers, so a list can hold values that the single fix overload rejects as too
    /// large.
    /// </summary>
    public static bool Parse(string? source, out fix[]? values, char delimiter) =>
        List(source, TryLongThousandths, out values, delimiter);

    public static bool Parse(string? source, out int[]?[]? values, char delimiter, char delimeterOutter) =>
        Nested(source, TryInt, out values, delimiter, delimeterOutter);

    public static bool Parse(string? source, out float[]?[]? values, char delimiter, char delimeterOutter) =>
        Nested(source, TryFloat, out values, delimiter, delimeterOutter);

    public static bool Parse(string? source, out fix2[]? values)
    {
        Parse(source, out string[]? pieces, ';');
        values = pieces == null ? null : new fix2[pieces.Length];
        // Each piece goes through the strict pair overload, so a bad or empty one stays as (0, 0)
        // and the others keep their index. "1000,2000;;3000,4000" gives (1, 2), (0, 0), (3, 4).
        // When pieces is null the comparison is false and the loop doesn't run.
        for (int i = 0; i < pieces?.Length; i++)
            Parse(pieces[i], out values![i]);
        return source != null;
    }

    /// <summary>Points in whole units, not thousandths. An empty list answers false.</summary>
    public static bool ParseFix2Arr(string? source, out fix2[] values)
    {
        if (string.IsNullOrEmpty(source))
        {
            values = [];
            return false;
        }
        string[] pieces = source.Split(';');
        values = new fix2[pieces.Length];
        for (int i = 0; i < pieces.Length; i++)
        {
            string[] parts = pieces[i].Split(',');
            // A piece without a comma stays at the default pair, and parts after the second are
            // ignored: "3,4;5" gives (3, 4) and (0, 0). Unlike the other parsers this one throws
            // on text that is no whole number or overflows; RowCells.WholePairs catches that and
            // adds the column.
            if (parts.Length >= 2)
                values[i] = new(int.Parse(parts[0], Whole, CultureInfo.InvariantCulture), int.Parse(parts[1], Whole, CultureInfo.InvariantCulture));
        }
        return true;
    }

    /// <summary>Refills a list; pieces that aren't numbers are left out.</summary>
    public static bool Parse(string? source, List<int> values)
    {
        // Emptied before the null check, so the values of an earlier read never remain. Left-out
        // pieces shift the later ones: "1,x,3" gives 1 and 3.
        values.Clear();
        if (source == null)
            return false;
        foreach (string piece in source.Split(','))
        {
            if (TryInt(piece, out int value))
                values.Add(value);
        }
        return true;
    }

    /// <summary>A whole table's text: rows at CR LF, cells at '|'.</summary>
    public static List<string[]> Parse(string config)
    {
        var rows = new List<string[]>();
        // Blank lines are dropped, but empty cells are kept, so "1||3" has three cells and the
        // columns stay in place. A lone LF doesn't end a row.
        foreach (string row in config.Split("\r\n", StringSplitOptions.RemoveEmptyEntries))
            rows.Add(row.Split('|'));
        return rows;
    }

    private static bool Single<T>(string? source, TryParse<T> parse, out T value) where T : struct
    {
        // Set first because the parser isn't run for a null or empty text. Empty is a valid
        // default, whereas null is reported and answers false.
        value = default;
        if (source != null && (source.Length == 0 || parse(source, out value)))
            return true;
        value = default;
        Error(source);
        return false;
    }

    /// <summary>
    /// The array has the asked length whatever happens, so callers index it without a check.
    /// </summary>
    private static bool Components<T>(string? source, int count, TryParse<T> parse, out T[] values) where T : struct
    {
        values = new T[count];
        if (source != null && source.Length == 0)
            return true;

        string[]? pieces = source?.Split(',');
        // A null source makes this comparison false and so takes the failing path.
        bool good = pieces?.Length == count;
        for (int i = 0; good && i < count; i++)
            good = parse(pieces![i], out values[i]);
        if (good)
            return true;

        // Wipes the pieces parsed before the bad one, so "1000,x" gives (0, 0) and not (1, 0).
        Array.Clear(values);
        Error(source);
        return false;
    }

    // A list takes anything for 0, and only a table's row says that somebody wrote a wrong number there.
    private static T Element<T>(ReadOnlySpan<char> piece, TryParse<T> parse) where T : struct
    {
        if (parse(piece, out T value))
            return value;
        // Calls RowCells directly and ignores its answer, so a bad piece that comes from no table
        // row is not logged. An empty piece is 0 without any report.
        if (piece.Length > 0)
            RowCells.Report(BadCell, piece);
        return default;
    }

    private static bool List<T>(string? source, TryParse<T> parse, out T[]? values, char delimiter) where T : struct
    {
        values = null;
        // Null and empty both give a null array; only the answer differs, false for null and true
        // for empty.
        if (string.IsNullOrEmpty(source))
            return source != null;

        string[] pieces = source.Split(delimiter);
        values = new T[pieces.Length];
        for (int i = 0; i < pieces.Length; i++)
            values[i] = Element(pieces[i], parse);
        return true;
    }

    private static bool Nested<T>(string? source, TryParse<T> parse, out T[]?[]? values, char delimiter, char outer) where T : struct
    {
        values = null;
        if (string.IsNullOrEmpty(source))
            return source != null;

        string[] pieces = source.Split(outer);
        values = new T[pieces.Length][];
        for (int i = 0; i < pieces.Length; i++)
            List(pieces[i], parse, out values[i], delimiter);
        return true;
    }

    private static bool TryInt(ReadOnlySpan<char> text, out int value) => int.TryParse(text, Whole, CultureInfo.InvariantCulture, out value);

    private static bool TryUInt(ReadOnlySpan<char> text, out uint value) => uint.TryParse(text, Whole, CultureInfo.InvariantCulture, out value);

    private static bool TryByte(ReadOnlySpan<char> text, out byte value) => byte.TryParse(text, Whole, CultureInfo.InvariantCulture, out value);

    private static bool TryLong(ReadOnlySpan<char> text, out long value) => long.TryParse(text, Whole, CultureInfo.InvariantCulture, out value);

    private static bool TryFloat(ReadOnlySpan<char> text, out float value) =>
        float.TryParse(text, Decimal, CultureInfo.InvariantCulture, out value);

    private static bool TryThousandths(ReadOnlySpan<char> text, out fix value)
    {
        bool parsed = TryInt(text, out int number);
        // Converted before dividing, so the fraction survives: 1500 gives 1.5, where whole-number
        // division would give 1.
        value = (fix)number / MathUtils.PrecisionFix;
        return parsed;
    }

    // Lists take 64-bit numbers; their whole thousands become exact whole numbers.
    private static bool TryLongThousandths(ReadOnlySpan<char> text, out fix value)
    {
        bool parsed = TryLong(text, out long number);
        // Dividing whole thousands as integers keeps a large number from being converted to fix at
        // full size: 5000000000 is reduced to 5000000 first. Others, such as 1500, are divided as
        // fix.
        value = number % MathUtils.PrecisionInt == 0 ? (fix)(number / MathUtils.PrecisionInt) : (fix)number / MathUtils.PrecisionFix;
        return parsed;
    }
}
