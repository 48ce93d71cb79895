/*
 * Helpers for the interface that keep no state of their own. GetComponentById turns a number from
 * UIComType into the matching component of an object, FadeToAlpha changes a group's opacity frame
 * by frame as a coroutine, and CloseUIForm passes a panel's form on to the manager.
 */
using System.Collections;

namespace ClientOnly.UI;

public static class UIExtension
{
    /// <summary>None when the object has no such widget, and for numbers that are no kind.</summary>
    public static Component? GetComponentById(SceneObject go, int typeName) => (UIComType)typeName switch
    {
        UIComType.UiButton => go.GetComponent<UiButton>(),
        UIComType.UiDictionary => go.GetComponent<UiDictionary>(),
        UIComType.UiToggle => go.GetComponent<UiToggle>(),
        UIComType.UiText => go.GetComponent<UiText>(),
        UIComType.UiInputField => go.GetComponent<UiInputField>(),
        UIComType.UiSlider => go.GetComponent<UiSlider>(),
        UIComType.UiScrollView => go.GetComponent<UiScrollView>(),
        UIComType.UiItemCell => go.GetComponent<UiItemCell>(),
        UIComType.UiImage => go.GetComponent<UiImage>(),
        UIComType.UiRawImage => go.GetComponent<UiRawImage>(),
        UIComType.UiDropdown => go.GetComponent<UiDropdown>(),
        UIComType.UiDropdownItem => go.GetComponent<UiDropdownItem>(),
        UIComType.Transform => go.Transform,
        UIComType.UiBase => go.GetComponent<UiBase>(),
        UIComType.AnimatorHelper => go.GetComponent<AnimatorHelper>(),
        _ => null,
    };

    public static IEnumerator FadeToAlpha(this CanvasGroup? group, float alpha, float duration)
    {
        if (!group.Alive())
            yield break;
        float start = group.Alpha;
        // Time is added before the opacity is set, so the first frame already shows a change: from
        // 1 to 0 in 0.5 seconds, frames of 0.1 seconds give 0.8, 0.6 and so on. The clamp keeps a
        // long last frame from going past the target.
        for (float elapsed = 0f; elapsed < duration;)
        {
            elapsed += Clock.DeltaTime;
            group.Alpha = float.Lerp(start, alpha, Math.Clamp(elapsed / duration, 0f, 1f));
            yield return Wait.EndOfFrame;
        }
        // With a duration of 0 or less the loop is skipped, and this alone sets the target.
        group.Alpha = alpha;
    }

    /// <summary>
    /// Does nothing without a manager or when the panel has no form.
    /// </summary>
    public static void CloseUIForm(this UIFormComponent? manager, UiPanel panel)
    {
        if (panel.UIForm is { } form)
            manager?.CloseUIForm(form);
    }
}
