namespace ClientOnly.Assets;

/// <summary>
/// Design tables in the player's language. Its form of a table stands row for row beside the original and gives what is read, heard
/// or seen; rows and numbers stay the original's, because all clients compute with them.
/// </summary>
public static class LanguageTables
{
    private const char Delimiter = '|';

    /// <summary>The columns with which no battle computes.</summary>
    private static readonly Dictionary<string, int[]> Shown = new()
    {
        ["RobotName"] = [0, 1],
        ["ArenaAiDef"] = [3],
        ["ArenaTopRobotDef"] = [3],
        ["ArenaSeasonAiDef"] = [3],
        ["SandboxNpcAiDef"] = [4],
        ["Effect"] = [1],
        ["Sound"] = [1],
    };

    public static string? Read(string address)
    {
        string? original = Ombrel.Kernal.Content.ReadText(address);
        if (original == null || LanguageConfig.IsOriginal || !Shown.TryGetValue(Path.GetFileNameWithoutExtension(address), out int[]? columns) ||
            Ombrel.Kernal.Content.ReadText(LanguageConfig.VariantOf(address)) is not { } translated)
        {
            return original;
        }
        string[] rows = original.ReplaceLineEndings("\n").Split('\n'), others = translated.ReplaceLineEndings("\n").Split('\n');
        for (int i = 0; i < rows.Length && i < others.Length; i++)
        {
            string[] cells = rows[i].Split(Delimiter), texts = others[i].Split(Delimiter);
            if (cells.Length != texts.Length || cells.Length <= columns[^1])
                continue;
            foreach (int column in columns)
                cells[column] = texts[column];
            rows[i] = string.Join(Delimiter, cells);
        }
        return string.Join('\n', rows);
    }
}
