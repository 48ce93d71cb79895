namespace ClientOnly.UI;

/// <summary>Lets the scripts choose the template of the next item.</summary>
public sealed class PreData
{
    /// <summary>Kept for the scripts.</summary>
    public string OldName { get; set; } = "";

    public string Name { get; set; } = "";
}
