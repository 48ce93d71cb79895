namespace CSCommon.Rogue;

/// <summary>By what a rule of an ability chooses units.</summary>
public enum ApplyToTargetType
{
    None,

    /// <summary>The local player's hero.</summary>
    Lord,
    Tag,
    Career,
    Country,
    Id,
    AllId,
}
