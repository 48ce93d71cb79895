namespace Ombrel.Engine;

/// <summary>The dragging pointer came up.</summary>
public interface IDragEnd
{
    void OnDragEnd(PointerData e);
}
