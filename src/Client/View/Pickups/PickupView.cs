using System.Numerics;
using ClientOnly.Movement;

namespace ClientOnly.Pickups;

/// <summary>The picture of something that lies on the map, flies, and serves again for the next of its kind.</summary>
public abstract class PickupView : AudioComponent, IMovable
{
    private readonly float _layer;

    /// <param name="layer">In front of what it is drawn.</param>
    protected PickupView(string name, Transform parent, float layer)
    {
        _layer = layer;
        View = new SceneObject(name, parent) { Layer = parent.SceneObject.Layer }.Transform;
    }

    public Transform View { get; }

    /// <summary>The height is its place among what else is drawn.</summary>
    public virtual Vector3 Position
    {
        get => View.Position;
        set => View.Position = value with { Y = Utils.GetDepth(_layer, value.Z) };
    }

    public Vector3 RealPosition => Position;

    public float Rotation
    {
        get => View.EulerAngles.Y;
        set => View.EulerAngles = new(0f, value, 0f);
    }

    public bool IsStatic { get; set; } = true;
    public float Speed { get; set; }

    public void SmoothSyncRotation()
    {
    }

    public virtual void Enable() => View.SceneObject.SetActive(true);

    public virtual void Disable() => View.SceneObject.SetActive(false);

    public void Destroy()
    {
        DestroyAudio();
        Release();
        if (View.Alive())
            View.SceneObject.DestroyNow();
    }

    /// <summary>Gives back what was loaded.</summary>
    protected abstract void Release();
}
