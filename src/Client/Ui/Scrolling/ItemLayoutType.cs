namespace ClientOnly.UI;

/// <summary>How a <see cref="ScrollView"/> arranges its items. The odd ones scroll up and down.</summary>
public enum ItemLayoutType
{
    Vertical = 1,
    Horizontal = 2,

    /// <summary>Columns, filled from the top.</summary>
    VerticalThenHorizontal = 4,

    /// <summary>Rows, filled from the left.</summary>
    HorizontalThenVertical = 5,
}
