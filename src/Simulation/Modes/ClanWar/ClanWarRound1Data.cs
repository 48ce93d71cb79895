namespace CSCommon.ClanWarRound1.Data;

public sealed class ClanWarRound1Data(RowCells cells) : ClanWarData(cells, 6)
{
    public const int Columns = 16;

    /// <summary>What a troop gains by defeating another.</summary>
    public SkillData.BuffInfo[]? BuffInfo { get; } = EquipmentDungeonData.ParseBuffInfo(cells.Texts(15));
}
