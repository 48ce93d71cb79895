namespace Ombrel.Engine;

/// <summary>Pressed where a drag would reach this object; nothing has moved yet.</summary>
public interface IDragPrepare
{
    void OnDragPrepare(PointerData e);
}
