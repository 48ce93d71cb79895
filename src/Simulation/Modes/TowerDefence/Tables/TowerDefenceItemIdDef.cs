namespace CSCommon.TowerDefence.Data;

/// <summary>The coins in a room's list of items.</summary>
public static class TowerDefenceItemIdDef
{
    public const int BuildCoinId = 20001;
    public const int RogueCoinId = 20002;
    public const int ReviveCoinId = 20003;
}
