namespace CSCommon.TroopsAI.Data;

/// <summary>How a robot's power splits into health and damage, by career.</summary>
public class RobotAttributeData(RowCells cells)
{
    public const int Columns = 7;

    public CareerData.CareerEnum Career { get; } = (CareerData.CareerEnum)cells.Int(0);
    public fix HpRatio { get; } = cells.Fix(1);
    public fix DamageRatio { get; } = cells.Fix(2);
    public fix HpFactor { get; } = cells.Fix(3);
    public fix DamageFactor { get; } = cells.Fix(4);
    public fix SoldierHpRatio { get; } = cells.Fix(5);
    public fix SoldierDamageRatio { get; } = cells.Fix(6);
}
