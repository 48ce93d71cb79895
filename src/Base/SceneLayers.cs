namespace Ombrel.Base;

/// <summary>The names of the scene's 32 layers, by which templates and constants find them.</summary>
public static class SceneLayers
{
    private static readonly string[] Names =
    [
        "Default", "TransparentFX", "Ignore Raycast", "", "Water", "UI", "", "",
        "Scene", "Terrain", "Invisible", "UICharacter", "CharacterShowcase",
    ];

    /// <summary>-1 for a name that no layer has.</summary>
    public static int ByName(string name) => name.Length == 0 ? -1 : Array.IndexOf(Names, name);

    public static string NameOf(int layer) => (uint)layer < (uint)Names.Length ? Names[layer] : "";
}
