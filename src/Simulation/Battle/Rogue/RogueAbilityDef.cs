namespace CSCommon.Rogue;

/// <summary>An ability that heroes can learn during a run. Equal rows stand for the same ability.</summary>
public sealed class RogueAbilityDef(RowCells cells) : IEquatable<RogueAbilityDef>
{
    public const int Columns = 17;

    public int Id { get; } = cells.Int(0);

    /// <summary>Text ids.</summary>
    public int Name { get; } = cells.Int(1);
    public int Desc { get; } = cells.Int(2);
    public string Icon { get; } = cells.Text(3);
    public int Quality { get; } = cells.Int(4);
    public int Branch { get; } = cells.Int(5);
    public int BranchGroup { get; } = cells.Int(6);

    /// <summary>How often it can be learnt; 0 counts as once.</summary>
    public int StackLimit { get; } = cells.Int(7);

    /// <summary>Rules that name the units it reaches: a kind and its values. No rules: all of the camp.</summary>
    public int[]?[]? AddToTarget { get; } = Rules(cells.Text(8));

    /// <summary>The same for the units that are marked.</summary>
    public int[]?[]? PreviewTarget { get; } = Rules(cells.Text(9));
    public int[]? SkillPassive { get; } = cells.Ints(10);
    public BuffInfo[]? BuffList { get; } = Buffs(cells.Text(11));
    public int SkillActive { get; } = cells.Int(12);
    public int[]? CustomAbility { get; } = cells.Ints(13);

    /// <summary>Applied once more for each day since it was learnt.</summary>
    public bool ApplyMultipleTimes { get; } = cells.Int(14) == 1;
    public int[]? ChildrenAbilities { get; } = cells.Ints(15);

    /// <summary>Lasts one night.</summary>
    public bool DayMask { get; } = cells.Int(16) == 0;

    public readonly record struct BuffInfo(int Id, int Level);

    public bool Equals(RogueAbilityDef? other) => other?.Id == Id;

    public override bool Equals(object? obj) => Equals(obj as RogueAbilityDef);

    public override int GetHashCode() => Id;

    private static int[]?[]? Rules(string cell)
    {
        StringUtils.Parse(cell, out int[]?[]? rules, ',', ';');
        return rules;
    }

    private static BuffInfo[]? Buffs(string cell) => Rules(cell) is { } entries ? Array.ConvertAll(entries, Buff) : null;

    private static BuffInfo Buff(int[]? entry) =>
        entry is [var id, var level, ..] ? new(id, level) : throw new FormatException("a buff takes an id and a level");
}
