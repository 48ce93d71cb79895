namespace Ombrel.Engine;

/// <summary>A dragging pointer moved. Only objects with this take drags at all.</summary>
public interface IDrag
{
    void OnDrag(PointerData e);
}
