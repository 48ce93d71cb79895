namespace CSCommon.Rogue;

/// <summary>By what a rule of an ability chooses units.</summary>
public enum ApplyToTargetType
{
    None,

    /// <summary>The main hero of the player who learnt it.</summary>
    Lord,
    Tag,
    Career,
    Country,
    Id,
    AllId,
}
