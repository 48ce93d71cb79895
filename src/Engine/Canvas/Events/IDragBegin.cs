namespace Ombrel.Engine;

/// <summary>The press became a drag.</summary>
public interface IDragBegin
{
    void OnDragBegin(PointerData e);
}
