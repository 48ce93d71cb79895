namespace Ombrel.Engine;

/// <summary>A button or finger went down on the object.</summary>
public interface IPointerPress
{
    void OnPointerPress(PointerData e);
}
