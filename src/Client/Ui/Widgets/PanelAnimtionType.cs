namespace ClientOnly.UI;

/// <summary>How a panel comes and goes.</summary>
public enum PanelAnimtionType
{
    Null,

    /// <summary>A state of its animator.</summary>
    Animtor,
    LeftIn,
    RightOut,
    RightIn,
    LeftOut,
    Magnify,
    Lessen,
}
