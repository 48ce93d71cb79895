/*
 * Turns table entries into a lookup of factors by opponent number, and answers 1 where nothing is
 * listed, a null table included.
 */
namespace CSCommon.Role.Data;

/// <summary>Lists of "against whom, how much": 200000,1500 is factor 1.5 against number 200.</summary>
internal static class DamageFactors
{
    public static Dictionary<int, fix>? Parse(string[]? entries, string errorLabel)
    {
        if (entries == null)
            return null;
        var factors = new Dictionary<int, fix>();
        foreach (string entry in entries)
        {
            fix[]? numbers = RowCells.Fixes(entry);
            // An entry without exactly two numbers is logged and skipped. If an opponent is listed
            // twice, the first entry counts.
            if (numbers is { Length: 2 })
                factors.TryAdd(fix.FloorToInt(numbers[0]), numbers[1]);
            else
                Log.Error(errorLabel + " 配置值： " + entry);
        }
        return factors;
    }

    public static fix Get(Dictionary<int, fix>? factors, int against) =>
        factors != null && factors.TryGetValue(against, out fix factor) ? factor : fix.One;
}
