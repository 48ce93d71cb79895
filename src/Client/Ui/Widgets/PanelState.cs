namespace ClientOnly.UI;

/// <summary>What the player sees of a panel.</summary>
public enum PanelState
{
    /// <summary>Nothing: it wasn't opened yet, or it is hidden or away. It takes no clicks.</summary>
    Closed,
    Opening,
    Open,
    Closing,
}
