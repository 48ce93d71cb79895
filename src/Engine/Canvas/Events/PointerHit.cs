namespace Ombrel.Engine;

/// <summary>A graphic under a pointer, and the camera through which it is seen.</summary>
public readonly record struct PointerHit(Graphic Graphic, Camera? Camera)
{
    public SceneObject SceneObject => Graphic.SceneObject;
}
