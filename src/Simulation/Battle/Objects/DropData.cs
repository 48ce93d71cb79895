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
}
