using System.Numerics;

// The interface is designed for 1080 by 1920; the camera of its canvas, if it has one, stands between it and the screen.
public static partial class TransformUtils
{
    /// <summary>Where a panel belongs on the screen.</summary>
    public enum ResolutionPolicy
    {
        LeftTop = 1,
        MiddleTop = 2,
        RightTop = 3,
        LeftMiddle = 4,
        Middle = 5,
        RightMiddle = 6,
        LeftBottom = 7,
        MiddleBottom = 8,
        RightBottom = 9,
    }

    private static Camera? CanvasCamera => GameGlobalSetting.UIRoot?.SceneObject.GetComponentInParent<Canvas>()?.EventCamera;

    /// <summary>Below the notch of the screen.</summary>
    public static void NotchFit(RectTransform rect)
    {
        Vector3 place = rect.LocalPosition;
        rect.LocalPosition = new(place.X, place.Y - GameGlobalSetting.OffsetHeight, 0f);
    }

    /// <summary>Scales a panel to the screen: all of it is seen, or with <paramref name="isFullScreen"/> it covers everything.</summary>
    public static void ResizeRectTransform(ResolutionPolicy type, RectTransform rect, bool isFullScreen)
    {
        float across = Platform.Window.Width / GameGlobalSetting.DesignWidth;
        float up = Platform.Window.Height / GameGlobalSetting.DesignHeight;
        rect.LocalScale = new(isFullScreen ? MathF.Max(across, up) : MathF.Min(across, up));
        if (type < ResolutionPolicy.LeftBottom && GameGlobalSetting.OffsetHeight > 0f)
            NotchFit(rect);
    }

    public static void ResizeRectTransform(int type, RectTransform rect, bool isFullScreen) =>
        ResizeRectTransform((ResolutionPolicy)type, rect, isFullScreen);

    /// <summary>Makes it the selected element of the interface.</summary>
    public static void Focus(Transform target) => PointerEvents.Select(target.SceneObject);

    /// <summary>What a camera sees where the interface shows this point.</summary>
    public static Vector3 UItoWorldPos(Transform camera, Vector3 uiPos) =>
        Project(GameGlobalSetting.UICamera!, camera.SceneObject.GetComponent<Camera>()!, uiPos);

    /// <summary>Where the interface lies over a point that a camera sees.</summary>
    public static Vector3 WorldtoUIPos(Transform camera, Vector3 worldPos) =>
        Project(camera.SceneObject.GetComponent<Camera>()!, GameGlobalSetting.UICamera!, worldPos);

    /// <summary>A point of the world in the interface's own measure. Without a camera of the interface it is a pixel already.</summary>
    public static Vector2 WorldPosToUIPos(Camera camera, float x, float y, float z) =>
        ScreenPointToUIPos(CanvasCamera == null ? new(x, y) : RectGeometry.WorldToScreen(camera, new(x, y, z)));

    public static Vector2 ScreenPointToUIPos(Vector2 screenPos) =>
        GameGlobalSetting.UIRoot is RectTransform root && root.ScreenToLocal(screenPos, CanvasCamera, out Vector2 local) ? local : default;

    /// <summary>In pixels of the design, whatever the window's size.</summary>
    public static Vector3 WorldToScreen(Camera camera, float x, float y, float z) =>
        camera.WorldToScreenPoint(new(x, y, z)) * MathF.Max(
            GameGlobalSetting.DesignWidth / Platform.Window.Width, GameGlobalSetting.DesignHeight / Platform.Window.Height);

    public static bool RectContainsScreenPos(RectTransform rect, Vector2 screenPos) => rect.ContainsScreenPoint(screenPos, CanvasCamera);

    private static Vector3 Project(Camera from, Camera to, Vector3 point) =>
        to.ScreenToWorldPoint(from.WorldToScreenPoint(point)) with { Z = 0f };
}
