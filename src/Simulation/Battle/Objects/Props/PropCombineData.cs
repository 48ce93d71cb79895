namespace CSCommon.Prop.Data;

/// <summary>A recipe: so many props of these kinds become a new one.</summary>
public class PropCombineData(RowCells cells)
{
    public const int Columns = 3;
    private const string BadRecipe = "道具合成新道具配置错误";

    private readonly WeightInfo?[]? _newProp = ParseNewProp(cells.Texts(2));

    /// <summary>Weights add up: each holds the sum of all before it too.</summary>
    public record WeightInfo(fix Weight, int Prop);

    public int[] Prop { get; } = cells.Ints(0) ?? [];

    public int MinCount { get; } = cells.Int(1);

    /// <summary>The new prop's drop id for a draw in [0, 1); 0 for none.</summary>
    public int GetNewProp(fix weight01)
    {
        if (_newProp == null)
            return 0;
        fix threshold = weight01 * (_newProp[^1]?.Weight ?? fix.Zero);
        foreach (WeightInfo? info in _newProp)
        {
            if (info != null && info.Weight > threshold)
                return info.Prop;
        }
        return 0;
    }

    private static WeightInfo?[]? ParseNewProp(string[]? texts)
    {
        if (texts == null)
        {
            Log.Error(BadRecipe);
            return null;
        }
        var result = new WeightInfo?[texts.Length];
        fix sum = fix.Zero;
        for (int i = 0; i < texts.Length; i++)
        {
            if (RowCells.Fixes(texts[i]) is { Length: >= 2 } numbers)
                result[i] = new WeightInfo(sum += numbers[0], fix.FloorToInt(numbers[1]));
            else
                Log.Error($"{BadRecipe} {texts[i]}");
        }
        return result;
    }
}
