namespace CSCommon.Campaign.Data;

/// <summary>One enemy of a campaign.</summary>
public sealed class CampaignWaveData(RowCells cells)
{
    public const int Columns = 6;

    public int Id { get; } = cells.Int(0);

    /// <summary>Of one fight against it.</summary>
    public fix Time { get; } = cells.Fix(1);
    public long Power { get; } = cells.Long(2);
    public int RobotId { get; } = cells.Int(3);
    public SkillData.BuffInfo[]? MyBuff { get; } = EquipmentDungeonData.ParseBuffInfo(cells.Texts(4));
    public SkillData.BuffInfo[]? EnemyBuff { get; } = EquipmentDungeonData.ParseBuffInfo(cells.Texts(5));
}
