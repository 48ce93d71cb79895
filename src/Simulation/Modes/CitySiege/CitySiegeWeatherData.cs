namespace CSCommon.CitySiege.Data;

/// <summary>What a weather does to the units of both sides.</summary>
public sealed class CitySiegeWeatherData(RowCells cells)
{
    public const int Columns = 3;

    public int Id { get; } = cells.Int(0);
    public SkillData.BuffInfo[]? Buff { get; } = EquipmentDungeonData.ParseBuffInfo(cells.Texts(1));
    public SkillData.BuffInfo[]? EnemyBuff { get; } = EquipmentDungeonData.ParseMonsterBuffInfo(cells.Texts(2));
}
