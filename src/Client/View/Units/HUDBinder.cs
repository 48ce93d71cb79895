using System.Numerics;

namespace ClientOnly.HUD;

/// <summary>Turns places of the battle into places of the interface above them.</summary>
public static class HUDBinder
{
    private static Camera? _worldCamera;

    /// <summary>Units of the interface in a pixel.</summary>
    public static float Scale { get; private set; } = MeasureScale();

    public static Camera? WorldCamera => _worldCamera.Alive() ? _worldCamera : _worldCamera = Camera.Main;

    /// <summary>The window has another size.</summary>
    public static void UpdateScale() => Scale = MeasureScale();

    public static Vector3 GetHUDPoint(Vector3 position) => WorldCamera is { } camera ? camera.WorldToScreenPoint(position) * Scale : default;

    private static float MeasureScale() =>
        float.Max(Config.UIDesignWidth / Platform.Window.Width, Config.UIDesignHeight / Platform.Window.Height);
}
