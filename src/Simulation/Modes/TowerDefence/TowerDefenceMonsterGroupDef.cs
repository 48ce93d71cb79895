namespace CSCommon.TowerDefence.Data;

/// <summary>Monsters of one wave.</summary>
public class TowerDefenceMonsterGroupDef
{
    public fix HpFactor { get; set; }
    public fix DamageFactor { get; set; }

    public class DamageInfo
    {
        public bool IsPercentage;
        public fix Value;
    }
}
