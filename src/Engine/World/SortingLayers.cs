namespace Ombrel.Engine;

/// <summary>The coarse order in which things are drawn; within one, the sorting order counts.</summary>
public static class SortingLayers
{
    public const int Default = 0;
    public const int UI = 1;

    /// <summary>The number of a named sorting layer; unknown names are the default one.</summary>
    public static int NumberOf(string name) => name == nameof(UI) ? UI : Default;

    public static string NameOf(int number) => number == UI ? nameof(UI) : nameof(Default);
}
