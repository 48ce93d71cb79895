namespace CSCommon.TowerDefence.Data;

/// <summary>The kinds of a player's talents.</summary>
public enum FlairTypeEnum
{
    None = 0,
    ExtraBuild = 1,
    BaseModify = 2,
    DawnRevive = 3,
    SlowField = 4,
    ArmorBreak = 5,
    SyncResonance = 6,
    LuckyStack = 7,
    GuardSummon = 8,
    WealthCycle = 9,
    Pioneer = 10,
    EndlessRage = 11,
}
