namespace CSCommon.TroopsAI.Data;

/// <summary>Points for and against a fight, by five sides of how things stand.</summary>
public class TroopAIComprehensiveScale(RowCells cells)
{
    public const int Columns = 6;

    /// <summary>A range, its end not included, and its points for running away and for attacking.</summary>
    public readonly record struct Score(int Min, int Max, int RunAway, int Attack);

    public int Id { get; } = cells.Int(0);

    /// <summary>By how many more aim at the troop than at the other one.</summary>
    public Score[] AttackerCount { get; } = ParseScores(cells.Text(1));

    /// <summary>By how many places the troop stands behind the other one.</summary>
    public Score[] Ranking { get; } = ParseScores(cells.Text(2));

    public Score[] AliveAI { get; } = ParseScores(cells.Text(3));
    public Score[] IsPlayer { get; } = ParseScores(cells.Text(4));
    public Score[] IsFighting { get; } = ParseScores(cells.Text(5));

    /// <summary>Of the first range that holds the value, else of the last one.</summary>
    public static Score GetScore(int value, Score[] scores)
    {
        for (int i = 0; i < scores.Length; i++)
        {
            if (scores[i].Min <= value && value < scores[i].Max)
                return scores[i];
        }
        return scores.Length == 0 ? default : scores[^1];
    }

    private static Score[] ParseScores(string cell)
    {
        StringUtils.Parse(cell, out int[]?[]? entries, ',', ';');
        var scores = new Score[entries?.Length ?? 0];
        for (int i = 0; i < scores.Length; i++)
            scores[i] = ParseScore(entries![i] ?? [], cell);
        return scores;
    }

    private static Score ParseScore(int[] numbers, string cell)
    {
        switch (numbers.Length)
        {
            case 4 when numbers[0] == numbers[1]:
                Log.Error("AI综合修正的范围不能相等 " + cell);
                return new(numbers[0], numbers[0] + 1, numbers[2], numbers[3]);
            case 4:
                return new(numbers[0], numbers[1], numbers[2], numbers[3]);
            // An empty range: it only counts as the last of its list.
            case 3:
                return new(numbers[0], numbers[0], numbers[1], numbers[2]);
            default:
                Log.Error("AI综合修正表配置错误 " + cell);
                return default;
        }
    }
}
