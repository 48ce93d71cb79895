namespace CSCommon.Building.Data;

/// <summary>A kind of building.</summary>
public class BuildingData
{
    public enum TypeEnum
    {
        None = 0,
        Quicksand = 1,
        Snowstorm = 2,
        Swamp = 3,
        SpringWater = 4,
        Village = 5,
        Altar = 6,
        Barracks = 7,
        Transport = 8,
        Mine = 9,
        HeroTower = 10,
        BuildSlot = 11,
        RogueSlotMachine = 12,
        TowerBarracks = 13,
        TowerAltar = 14,
        Volcano = 15,
        Magma = 16,
    }

    public fix InnerRadius { get; set; }
}
