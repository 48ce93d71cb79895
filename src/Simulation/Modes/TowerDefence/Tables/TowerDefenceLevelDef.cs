namespace CSCommon.TowerDefence.Data;

/// <summary>A placed unit at one level.</summary>
public sealed class TowerDefenceLevelDef(RowCells cells)
{
    public const int Columns = 14;

    public int Id { get; } = cells.Int(0);

    /// <summary>The unit.</summary>
    public int CheckId { get; } = cells.Int(1);
    public int Level { get; } = cells.Int(2);
    public int PropertyScalingId { get; } = cells.Int(3);

    /// <summary>For the scripts.</summary>
    public int MaxHp { get; } = cells.Int(4);

    /// <summary>Buffs with their levels for a unit that was revived.</summary>
    public fix2[] ReviveAddBuff { get; } = cells.WholePairs(5);
    public string DayBuildModelName { get; } = cells.Text(6);
    public string NightBuildModelName { get; } = cells.Text(7);

    /// <summary>Where a building stands from its slot, as x and z.</summary>
    public fix[]? Offset { get; } = cells.Fixes(8);

    /// <summary>Items with their counts that the unit yields at the end of a fight.</summary>
    public fix2[] EndItem { get; } = cells.WholePairs(9);
    public int TowerDefenceAttackId { get; } = cells.Int(10);
    public int ShadowEffectSkinId { get; } = cells.Int(11);
    public int BuildEffectId { get; } = cells.Int(12);

    /// <summary>For the behaviour of a building.</summary>
    public fix[]? Parameters { get; } = cells.Fixes(13);
}
