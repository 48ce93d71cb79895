namespace ClientOnly.UI;

/// <summary>Whether a panel covers the screen; one that does keeps away from a notch.</summary>
public enum UIModel
{
    FullScreen,
    NotFullScreen,
}
