/*
 * Changes the size of the camera on its own object, kept within minSize and maxSize. OnFrame reads
 * the wheel only while the size is set to manual, which is also when CameraTrace leaves the size
 * alone.
 */
namespace ClientOnly.BattleCamera;

/// <summary>Lets a developer choose the camera's size with the wheel or two fingers.</summary>
public sealed class PinchZoomCamera : Component
{
    private const float WheelFactor = -10f;

    [Stored] public float zoomSpeed = 0.5f;
    [Stored] public float minSize = 2f;
    [Stored] public float maxSize = 100f;

    private Camera _camera = null!;

    protected override void OnCreated() => _camera = GetComponent<Camera>()!;

    protected override void OnFrame()
    {
        if (GmTools.ManualCameraSize)
            HandleMouseWheelZoom();
    }

    public void HandleMouseWheelZoom()
    {
        float wheel = Platform.Input.Wheel.Y;
        // A wheel step of 1 at a speed of 0.5 changes the size by -5, which looks closer.
        if (wheel != 0f)
            ZoomCamera(wheel * zoomSpeed * WheelFactor);
    }

    public void HandleTouchZoom()
    {
        if (Platform.Input.Touches is not [var first, var second])
            return;
        // Earlier places are the present ones less their movement. Fingers going from 100 to 120
        // apart give -20, times the speed.
        float before = (first.Position - first.DeltaPosition - (second.Position - second.DeltaPosition)).Length();
        ZoomCamera((before - (first.Position - second.Position).Length()) * zoomSpeed);
    }

    public void ZoomCamera(float delta) => _camera.OrthographicSize = float.Clamp(_camera.OrthographicSize + delta, minSize, maxSize);
}
