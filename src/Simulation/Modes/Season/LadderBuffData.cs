namespace CSCommon.SeasonStage.Data;

/// <summary>Buffs that every unit has in the ladder's battles.</summary>
public class LadderBuffData(RowCells cells)
{
    public const int Columns = 2;

    public int Id { get; } = cells.Int(0);
    public SkillData.BuffInfo[]? Buff { get; } = EquipmentDungeonData.ParseBuffInfo(cells.Texts(1));
}
