namespace ClientOnly.UI;

/// <summary>Where a list goes on.</summary>
public enum ListDirection
{
    TopToBottom,
    BottomToTop,
    LeftToRight,
    RightToLeft,
}
