using CSCommon.Role.Data;

namespace CSCommon.Rogue;

/// <summary>Where the rogue-like abilities listen to the battle.</summary>
public class RogueHooks
{
    public static RogueHooks Instance { get; } = new();

    public Action<RoleData>? OnRoleAddedToMap { get; set; }

    public Action? OnDayToNight { get; set; }
}
