namespace ClientOnly.UI;

/// <summary>Kinds of widgets, by the scripts' numbers.</summary>
public enum UIComType
{
    UiButton = 1,
    UiDictionary,
    UiToggle,
    UiText,
    UiInputField,
    UiSlider,
    UiScrollView,
    UiItemCell,
    UiImage,
    UiRawImage,
    UiDropdown,
    UiDropdownItem,
    Transform,
    UiBase,
    AnimatorHelper,
}
