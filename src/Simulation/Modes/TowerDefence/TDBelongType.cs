namespace CSCommon.TowerDefence.Data;

/// <summary>What an item of the tower defence puts on a slot.</summary>
public enum TDBelongType
{
    None = 0,
    Hero = 1,
    Building = 2,

    /// <summary>Of the stage, for as long as it lasts.</summary>
    TempHero = 3,
}
