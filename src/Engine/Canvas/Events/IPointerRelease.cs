namespace Ombrel.Engine;

/// <summary>What went down on the object came up again, wherever that is.</summary>
public interface IPointerRelease
{
    void OnPointerRelease(PointerData e);
}
