namespace CSCommon.TowerDefence.Data;

public enum TDBelongType
{
    None = 0,
    Hero = 1,
    Building = 2,

    /// <summary>A hero that a stage lends.</summary>
    TempHero = 3,
}
