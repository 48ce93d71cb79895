namespace ClientOnly.Effect;

/// <summary>Changes the whole picture of the camera beside it while it is switched on. The order is that of switching on.</summary>
public abstract class AfterEffectBase : Component, IPostEffect
{
    private Camera? _camera;

    [Stored] public Material? Material { get; set; }

    public abstract bool Draw(IGraphics graphics, Texture source);

    protected override void OnCreated()
    {
        _camera = GetComponent<Camera>();
        if (_camera != null)
            return;
        Log.Error("Require camera Component: " + Name);
        Destroy();
    }

    protected override void OnEnabled() => _camera?.AddPostEffect(this);

    protected override void OnDisabled() => _camera?.RemovePostEffect(this);
}
