namespace Ombrel.Engine;

/// <summary>A component that needs a rectangle: its object gets one when it has none.</summary>
public abstract class RectComponent : Component
{
    public new RectTransform RectTransform => (RectTransform)SceneObject.Transform;
}
