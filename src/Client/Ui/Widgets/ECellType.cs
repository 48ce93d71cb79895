namespace ClientOnly.UI;

/// <summary>Kinds of list cells, for the scripts.</summary>
public enum ECellType
{
    Common,
    Drawer,
    Dropdown,
}
