namespace CSCommon.TowerDefenceRoom;

/// <summary>What a fight yields.</summary>
public enum TowerDefenceCostId
{
    BuildCoinId = 20001,
    ExpItemId = 20002,
    ReviveCoinId = 20003,
}
