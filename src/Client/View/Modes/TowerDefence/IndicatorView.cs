using System.Numerics;

namespace ClientOnly.TowerDefence.View;

/// <summary>A small panel that stands on the battlefield.</summary>
internal abstract class IndicatorView(ObjectTemplate template, Transform parent, float layer)
{
    protected Transform Root { get; } = template.Instantiate(parent).Transform;

    public Vector3 Position
    {
        get => Root.LocalPosition;
        set => Root.LocalPosition = value with { Y = Utils.GetDepth(layer, value.Z) };
    }

    public void SetActive(bool active)
    {
        if (Root.SceneObject.ActiveSelf != active)
            Root.SceneObject.SetActive(active);
    }

    public virtual void Destroy()
    {
        if (Root.Alive())
            Root.SceneObject.DestroyNow();
    }
}
