namespace Ombrel.Engine;

public class Button : Selectable, IPointerClick
{
    /// <summary>Setting it replaces all listeners.</summary>
    public Action? Clicked { get; set; }

    public virtual void OnPointerClick(PointerData e)
    {
        if (e.Button == PointerButton.Left && IsInteractable)
            Clicked?.Invoke();
    }
}
