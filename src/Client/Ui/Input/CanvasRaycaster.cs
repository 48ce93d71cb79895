namespace ClientOnly.UI;

/// <summary>Lets pointers reach a canvas in the world that has no camera of its own: they see it through the interface's.</summary>
public sealed class CanvasRaycaster : Component
{
    private Canvas? cacheCanvas;

    public static Camera? UICamera => field.Alive() ? field : field = GameGlobalSetting.UIRoot?.SceneObject.GetComponentInParent<Canvas>()?.EventCamera;

    /// <summary>Through which its canvas is seen.</summary>
    public Camera? eventCamera => (cacheCanvas ??= GetComponent<Canvas>())?.EventCamera;

    protected override void OnStarted()
    {
        cacheCanvas = GetComponent<Canvas>();
        if (cacheCanvas is { Mode: CanvasMode.World } && !cacheCanvas.Camera.Alive())
            cacheCanvas.Camera = UICamera;
    }
}
