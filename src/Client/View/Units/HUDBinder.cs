using System.Numerics;

namespace ClientOnly.HUD;

/// <summary>Turns places of the battle into places of the interface above them.</summary>
public static class HUDBinder
{
    private static Camera? _worldCamera;

    /// <summary>Units of the interface in a pixel of the window, which may change its size.</summary>
    public static float Scale =>
        float.Max(Config.UIDesignWidth / Platform.Window.Width, Config.UIDesignHeight / Platform.Window.Height);

    public static Camera? WorldCamera => _worldCamera.Alive() ? _worldCamera : _worldCamera = Camera.Main;

    public static Vector3 GetHUDPoint(Vector3 position) => WorldCamera is { } camera ? camera.WorldToScreenPoint(position) * Scale : default;
}
