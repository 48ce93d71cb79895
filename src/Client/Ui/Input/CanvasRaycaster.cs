namespace ClientOnly.UI;

/// <summary>Lets pointers reach a canvas in the world that has no camera of its own: they see it through the interface's.</summary>
public sealed class CanvasRaycaster : Component
{
    private Canvas? _cacheCanvas;

    public static Camera? UICamera => field.Alive() ? field : field = GameGlobalSetting.UIRoot?.SceneObject.GetComponentInParent<Canvas>()?.EventCamera;

    /// <summary>Through which its canvas is seen.</summary>
    public Camera? eventCamera => (_cacheCanvas ??= GetComponent<Canvas>())?.EventCamera;

    protected override void OnStarted()
    {
        _cacheCanvas = GetComponent<Canvas>();
        if (_cacheCanvas is { Mode: CanvasMode.World } && !_cacheCanvas.Camera.Alive())
            _cacheCanvas.Camera = UICamera;
    }
}
