namespace Ombrel.Engine;

/// <summary>The wheel turned over the object.</summary>
public interface IScroll
{
    void OnScroll(PointerData e);
}
