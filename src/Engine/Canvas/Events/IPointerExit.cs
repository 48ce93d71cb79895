namespace Ombrel.Engine;

/// <summary>The pointer left the object and everything below it.</summary>
public interface IPointerExit
{
    void OnPointerExit(PointerData e);
}
