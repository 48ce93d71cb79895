namespace ClientOnly.UI;

/// <summary>How a list is moved.</summary>
public enum ScrollType
{
    Common,

    /// <summary>One item further with each drag.</summary>
    Paging,

    /// <summary>By itself, until it comes to the wanted entry.</summary>
    Roll,
}
