using System.Collections;
using System.Numerics;
using static ClientOnly.UI.UiDropdown;

namespace ClientOnly.UI;

/// <summary>One choice of a <see cref="UiDropdown"/>; while the list is closed it lies unseen behind the head.</summary>
public sealed class UiDropdownItem : RectComponent, IPointerClick, IPointerPress, IPointerRelease
{
    private CanvasGroup? _canvasGroup;

    [Stored] public UiImage? m_Icon { get; set; }

    [Stored] public UiText? m_Text { get; set; }

    public UiDropdown? TD { get; private set; }

    /// <summary>Kept for the scripts.</summary>
    public Vector2 CacheAnchoredPosition { get; set; }

    public UiImage? Icon => m_Icon;

    public UiText? Text => m_Text;

    /// <summary>-1 before it belongs to a list.</summary>
    public int Index { get; private set; } = -1;

    private bool IsUpright => TD is { Direction: DropdownDirection.Top or DropdownDirection.Down };

    private bool IsLevel => TD is { Direction: DropdownDirection.Left or DropdownDirection.Right };

    public void InitItem(UiDropdown dropdown, int index)
    {
        StopAllRoutines();
        (TD, Index) = (dropdown, index);
        RectTransform.AnchoredPosition = default;
        _canvasGroup = SceneObject.GetOrAddComponent<CanvasGroup>();
        _canvasGroup.Alpha = 0f;
        _canvasGroup.BlocksPointers = false;
    }

    public void Open(float duration, float spacing, float interval)
    {
        StopAllRoutines();
        float end = TD?.Direction switch
        {
            DropdownDirection.Down or DropdownDirection.Left => -Index * spacing,
            DropdownDirection.Top or DropdownDirection.Right => Index * spacing,
            _ => 0f,
        };
        Start(0f, end, 1f, duration, Index * interval, interval);
    }

    public void Close(float duration, float interval)
    {
        StopAllRoutines();
        if (!TD.Alive() || !IsRunning)
            return;
        Vector2 place = RectTransform.AnchoredPosition;
        Start(IsUpright ? place.Y : IsLevel ? place.X : 0f, 0f, 0f, duration, interval, interval);
    }

    /// <summary>Slides along the list's direction.</summary>
    public IEnumerator SmoothValue(float start, float end, float duration, float delay)
    {
        if (delay > 0f)
            yield return Wait.Seconds(delay);
        for (float elapsed = 0f; elapsed < duration;)
        {
            elapsed += Clock.DeltaTime;
            Place(float.Lerp(start, end, Math.Clamp(elapsed / duration, 0f, 1f)));
            yield return Wait.EndOfFrame;
        }
        Place(end);
    }

    public IEnumerator DoAlpha(float end, float duration, float delay)
    {
        if (delay > 0f)
            yield return Wait.Seconds(delay);
        float start = _canvasGroup!.Alpha;
        for (float elapsed = 0f; elapsed < duration;)
        {
            elapsed += Clock.DeltaTime;
            _canvasGroup.Alpha = float.Lerp(start, end, Math.Clamp(elapsed / duration, 0f, 1f));
            yield return Wait.EndOfFrame;
        }
        _canvasGroup.Alpha = end;
    }

    public void OnPointerClick(PointerData e)
    {
        if (TD.Alive())
            TD.CellOnClick(Index, this);
    }

    public void OnPointerPress(PointerData e)
    {
        if (TD.Alive())
            TD.CellOnDown(Index, this);
    }

    public void OnPointerRelease(PointerData e)
    {
        if (TD.Alive())
            TD.CellOnUp(Index, this);
    }

    private void Start(float from, float to, float alpha, float duration, float delay, float fadeDelay)
    {
        if (!SceneObject.ActiveInHierarchy || !_canvasGroup.Alive())
            return;
        // An unseen item must not take the head's clicks.
        _canvasGroup.BlocksPointers = alpha > 0f;
        StartRoutine(SmoothValue(from, to, duration, delay));
        StartRoutine(DoAlpha(alpha, duration, fadeDelay));
    }

    private void Place(float along) =>
        RectTransform.AnchoredPosition = IsUpright ? new(0f, along) : IsLevel ? new(along, 0f) : default;
}
