using System.Numerics;

namespace Ombrel.Engine;

/// <summary>A component that lets pointers through in places: asked for graphics on its object and below it.</summary>
public interface IHitFilter
{
    bool TakesPointer(Vector2 screenPoint, Camera? camera);
}
