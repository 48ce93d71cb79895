namespace CSCommon.Map;

/// <summary>The kinds of things on a map that players interact with.</summary>
public enum InteractType : byte
{
    None = 0,
    Money = 1,
    MainBuild = 2,
    MeleeHeroSlot = 3,
    RangedHeroSlot = 4,
    GoldOre = 5,
    Altar = 6,
    Barracks = 7,
    Institute = 8,
    Trap = 9,
    RogueShop = 10,
    MonsterShop = 11,
    RoundShop = 12,
    SquareShop = 13,
    MoonWell = 14,
}
