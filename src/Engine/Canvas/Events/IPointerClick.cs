namespace Ombrel.Engine;

/// <summary>Pressed and released on the object, without dragging something else in between.</summary>
public interface IPointerClick
{
    void OnPointerClick(PointerData e);
}
