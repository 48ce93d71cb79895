namespace CSCommon.ClanBoss.Data;

/// <summary>A step of the damage that a troop does.</summary>
public sealed class ClanBossHpThresholdData(RowCells cells)
{
    public const int Columns = 4;

    /// <summary>The damage with which it is passed.</summary>
    public long Threshold { get; } = cells.Long(1);

    /// <summary>The rank score of whoever has passed it.</summary>
    public int Score { get; } = cells.Int(2);

    /// <summary>What the monsters gain while it is the next step.</summary>
    public SkillData.BuffInfo[]? MonsterBuff { get; } = EquipmentDungeonData.ParseMonsterBuffInfo(cells.Texts(3));
}
