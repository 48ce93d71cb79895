namespace CSCommon.Troops.Data;

/// <summary>A level of a troop.</summary>
public class TroopLevelData
{
    public const int Columns = 8;

    public TroopLevelData(RowCells row)
    {
        Level = row.Int(0);
        HpFactor = new GrowthFactor(row.Text(1), Level);
        DamageFactor = new GrowthFactor(row.Text(2), Level);
        DecCd = row.Fix(3);
        UpgradeExp = row.Int(4);
        ExpPropWhenHeroDie = row.Int(5);
        ExpPropWhenFollowerDie = row.Int(6);
        StarFactor = row.Fix(7);
    }

    public int Level { get; }
    public GrowthFactor HpFactor { get; }
    public GrowthFactor DamageFactor { get; }
    public fix DecCd { get; }

    /// <summary>Experience needed to leave the level.</summary>
    public int UpgradeExp { get; }

    /// <summary>Experience props that the troop's dead drop.</summary>
    public int ExpPropWhenHeroDie { get; }

    public int ExpPropWhenFollowerDie { get; }
    public fix StarFactor { get; }

    /// <summary>What a unit gains at a level: a part of the season grade's value and a part of its own base value.</summary>
    public readonly struct GrowthFactor
    {
        public readonly fix GradeForHero;
        public readonly fix GradeForSoldier;
        public readonly fix Hero;
        public readonly fix Soldier;

        public GrowthFactor(string cell, int level)
        {
            if (RowCells.Fixes(cell) is not { Length: >= 4 } values)
            {
                Log.Error($"TroopLevel: level {level} needs four growth factors, has \"{cell}\"");
                return;
            }
            GradeForHero = values[0];
            GradeForSoldier = values[1];
            Hero = values[2];
            Soldier = values[3];
        }
    }
}
