namespace CSCommon.Prop.Data;

/// <summary>A kind of prop.</summary>
public class DropData
{
    /// <summary>When a troop without a player uses the prop.</summary>
    public enum UsageEnum
    {
        Immediate = 0,
        Fighting = 1,
        AttackTroop = 2,
        AttackMonster = 3,
        ChasingOrEscape = 4,
        Poison = 5,
    }

    /// <summary>Loot lies on the map for anybody to take.</summary>
    public enum LootsEnum
    {
        None = 0,
        Currency = 1,
        Equipment = 2,
        TecPoint = 3,
        BattleCurrency = 4,
    }

    public LootsEnum LootsType { get; set; }
}
