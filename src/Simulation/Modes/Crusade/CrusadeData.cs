namespace CSCommon.Crusade.Data;

/// <summary>A field of training dummies.</summary>
public sealed class CrusadeData(RowCells cells) : IHuntConfig
{
    public const int Columns = 9;

    public int Id { get; } = cells.Int(0);
    public fix Time { get; } = cells.Fix(1);
    public int MapId { get; } = cells.Int(2);
    public long Power { get; } = cells.Long(3);
    public int RobotId { get; } = cells.Int(4);
    public int InitialSoldiers { get; } = cells.Int(5);
    public int[]? MonsterGroups { get; } = cells.Ints(6);

    /// <summary>What the units of troops have, and what all others have.</summary>
    public SkillData.BuffInfo[]? Buff { get; } = EquipmentDungeonData.ParseBuffInfo(cells.Texts(7));
    public SkillData.BuffInfo[]? MonsterBuff { get; } = EquipmentDungeonData.ParseMonsterBuffInfo(cells.Texts(8));
}
