namespace CSCommon.Rogue;

/// <summary>Design of an ability that a battle can grant.</summary>
public class RogueAbilityDef
{
    public static RogueAbilityDef? Get(int id) => null;
}
