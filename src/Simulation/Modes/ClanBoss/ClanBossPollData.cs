namespace CSCommon.ClanBoss.Data;

/// <summary>What a day's fight against a clan's boss is about.</summary>
public sealed class ClanBossPollData(RowCells cells)
{
    public const int Columns = 5;

    private readonly int[]? _monsterId = cells.Ints(3);

    /// <summary>What is worth points.</summary>
    public enum StatisticsEnum
    {
        None = 0,

        /// <summary>Damage to the poll's monsters.</summary>
        SpecificMonster = 1,

        Damage = 2,

        /// <summary>All damage, and the death of the poll's monsters.</summary>
        DamageAndKillMonsters = 3,
    }

    public int Id { get; } = cells.Int(0);
    public int StageId { get; } = cells.Int(1);
    public StatisticsEnum Statistics { get; } = (StatisticsEnum)cells.Int(2);
    public int HpThresholdGroup { get; } = cells.Int(4);

    public bool ContainsMonster(int serialNumber) => _monsterId != null && Array.IndexOf(_monsterId, serialNumber) >= 0;
}
