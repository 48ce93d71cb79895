namespace CSCommon.TroopsAI.Data;

/// <summary>How a robot's power splits into health and damage, by career.</summary>
public class RobotAttributeData
{
    public const int Columns = 7;

    public RobotAttributeData(string[] cells)
    {
        StringUtils.Parse(cells[0], out int career);
        StringUtils.Parse(cells[1], out fix hpRatio);
        StringUtils.Parse(cells[2], out fix damageRatio);
        StringUtils.Parse(cells[3], out fix hpFactor);
        StringUtils.Parse(cells[4], out fix damageFactor);
        StringUtils.Parse(cells[5], out fix soldierHpRatio);
        StringUtils.Parse(cells[6], out fix soldierDamageRatio);
        Career = (CareerData.CareerEnum)career;
        HpRatio = hpRatio;
        DamageRatio = damageRatio;
        HpFactor = hpFactor;
        DamageFactor = damageFactor;
        SoldierHpRatio = soldierHpRatio;
        SoldierDamageRatio = soldierDamageRatio;
    }

    public CareerData.CareerEnum Career { get; }
    public fix HpRatio { get; }
    public fix DamageRatio { get; }
    public fix HpFactor { get; }
    public fix DamageFactor { get; }
    public fix SoldierHpRatio { get; }
    public fix SoldierDamageRatio { get; }
}
