namespace ClientOnly.UI;

/// <summary>What a press of a button ends in.</summary>
public enum ButtonType
{
    Click,

    /// <summary>After a click the button is closed for a while.</summary>
    Interva,
    LongPressOn,
    ClickAndLongPressOn,

    /// <summary>The long press comes again and again while the button is held.</summary>
    LongPressOnLoop,
    ClickAndLongPressOnLoop,
}
