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

    /// <summary>What the script of a panel in view needs for its widgets, onto the clipboard.</summary>
    /// <param name="byNumber">For the widgets that the panel numbers, instead of those that it names.</param>
    [CheatTip]
    public static void WritePanelScript(string panel, bool byNumber = false)
    {
        if (UIFramework.Instance?.SceneObject.GetComponentsInChildren<UiPanel>().Find(found => found.Name == panel) is not { } ui)
            throw new ArgumentException($"there is no panel {panel}");
        UIDictionaryAutoCreate.CreateAll(ui, byNumber);
    }
}
