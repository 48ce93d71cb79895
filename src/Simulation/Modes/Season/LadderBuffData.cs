namespace CSCommon.SeasonStage.Data;

/// <summary>Buffs that every unit has in the ladder's battles.</summary>
public class LadderBuffData
{
    public const int Columns = 2;

    public LadderBuffData(string[] cells)
    {
        var row = new RowCells(cells);
        Id = row.Int(0);
        Buff = EquipmentDungeonData.ParseBuffInfo(row.Texts(1));
    }

    public int Id { get; }
    public SkillData.BuffInfo[]? Buff { get; }
}
