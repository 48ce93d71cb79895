namespace Ombrel.Base;

/// <summary>The names of the scene's 32 layers, by which cameras choose what they draw.</summary>
public static class SceneLayers
{
    private static readonly string[] Names = NamesByNumber(
        (0, "Default"), (5, "UI"), (6, "Scene"), (7, "Terrain"), (8, "UICharacter"), (9, "CharacterShowcase"),
        (10, "Invisible"), (11, "Effect"), (12, "UIHideLayer"),
        (31, "Story")); // free for units that a story shows alone

    /// <summary>-1 for a name that no layer has.</summary>
    public static int ByName(string name) => name.Length == 0 ? -1 : Array.IndexOf(Names, name);

    private static string[] NamesByNumber(params ReadOnlySpan<(int Number, string Name)> layers)
    {
        string[] names = new string[32];
        Array.Fill(names, "");
        foreach ((int number, string name) in layers)
            names[number] = name;
        return names;
    }
}
