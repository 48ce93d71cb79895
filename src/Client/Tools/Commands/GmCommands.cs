[assembly: ClientOnly.Tools.CheatTipsAssembly(typeof(ClientOnly.Tools.RogueGmCommands), typeof(ClientOnly.Tools.GmCommands))]

namespace ClientOnly.Tools;

public static class GmCommands
{
    /// <summary>The scripts decide what the name opens.</summary>
    [CheatTip]
    public static void ShowOverlay(string name) => HostToLua.Instance?.ShowOverlay(name);

    /// <summary>Again takes them away.</summary>
    [CheatTip]
    public static void ShowColliders() => RoleColliderVisualizer.Switch();
}
