namespace CSCommon.Rogue;

public class RogueHooks
{
    public static RogueHooks Instance { get; } = new();

    /// <summary>Hears of every unit that comes onto the map.</summary>
    public Action<RoleData>? OnRoleAddedToMap { get; set; }
}
