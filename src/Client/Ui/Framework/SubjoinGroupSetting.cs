namespace ClientOnly.UI;

/// <summary>Pieces of one kind: their logic is the class of the group's name with "Logic" behind it.</summary>
public sealed class SubjoinGroupSetting
{
    [Stored] public string Name { get; set; } = "";

    /// <summary>Hidden; what nobody uses waits below it.</summary>
    public SceneObject? Root { get; set; }
}
