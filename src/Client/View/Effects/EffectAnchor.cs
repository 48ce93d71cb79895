/*
 * Creates a scene object under a parent, on the parent's layer, and sets up audio for it.
 * Subclasses pass the name and parent, and Destroy releases the audio before the node.
 */
namespace ClientOnly.Effect.View;

/// <summary>A node of its own that carries effects and sounds but shows nothing itself.</summary>
public abstract class EffectAnchor : AudioComponent, IView
{
    private readonly SceneObject _gameObject;

    protected EffectAnchor(string name, Transform parent)
    {
        _gameObject = new SceneObject(name, parent) { Layer = parent.SceneObject.Layer };
        InitAudio(false);
    }

    /// <summary>
    /// Null once the node is gone, so callers have to check it.
    /// </summary>
    public Transform? Transform => _gameObject.Alive() ? _gameObject.Transform : null;

    public float Rotation { get; set; }
    public Transform? Foot { get; set; }
    public Transform? Foot1 { get; set; }
    public bool IsObserved { get; set; }

    public virtual void Destroy()
    {
        DestroyAudio();
        if (_gameObject.Alive())
            _gameObject.DestroyNow();
    }
}
