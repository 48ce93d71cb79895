namespace CSCommon.MysteryLand.Data;

/// <summary>Which kills may carry loot of a quality: for each choice a grade of monsters, how many kills of it, and a weight.</summary>
public sealed class DropConfig
{
    public const int Columns = 5;

    public DropConfig(RowCells row)
    {
        Quality = row.Int(1);
        Category = Array.ConvertAll(row.Ints(2) ?? [], grade => (MonsterData.MonsterEnum)grade);
        KillCount = row.Ints(3);
        Weight = row.Ints(4);
        if (KillCount == null || KillCount.Length != Weight?.Length)
            Log.Error("这个大秘境掉落配置不正确, 品质id" + Quality);
    }

    public int Quality { get; }
    public MonsterData.MonsterEnum[] Category { get; }
    public int[]? KillCount { get; }
    public int[]? Weight { get; }

    public bool IsUsable => KillCount != null && KillCount.Length == Weight?.Length && KillCount.Length <= Category.Length;
}
