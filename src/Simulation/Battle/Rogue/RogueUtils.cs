namespace CSCommon.Rogue;

public static class RogueUtils
{
    /// <summary>No list matches every id; an entry below zero matches every id but its own.</summary>
    public static bool MatchId(IReadOnlyList<int>? matchIds, int id)
    {
        if (matchIds == null || matchIds.Count == 0)
            return true;
        for (int i = 0; i < matchIds.Count; i++)
        {
            int entry = matchIds[i];
            if (entry == id || (entry < 0 && entry != -id))
                return true;
        }
        return false;
    }

    /// <summary>Keeps three decimals. The cut follows the single-precision product, so that every machine cuts alike.</summary>
    public static fix ToFix(float value)
    {
        float thousandths = value * MathUtils.PrecisionInt;
        int whole = float.IsPositiveInfinity(thousandths) ? int.MinValue : Truncate(thousandths);
        return (fix)whole / MathUtils.PrecisionFix;
    }

    public static fix[] ConfigToFixArray(string? text, char separator)
    {
        if (string.IsNullOrEmpty(text))
            return [];
        string[] pieces = text.Split(separator);
        var values = new fix[pieces.Length];
        for (int i = 0; i < pieces.Length; i++)
        {
            StringUtils.Parse(pieces[i], out float value);
            values[i] = ToFix(value);
        }
        return values;
    }

    private static int Truncate(float value)
    {
        if (float.IsNaN(value))
            return 0;
        if (value >= int.MaxValue)
            return int.MaxValue;
        return value <= int.MinValue ? int.MinValue : (int)value;
    }
}
