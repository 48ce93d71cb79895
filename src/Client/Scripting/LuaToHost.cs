using System.Numerics;

namespace ClientOnly.Scripting;

/// <summary>
/// A second set of functions for the scripts: movements of what they show, and questions about the battle. They call them
/// by these names.
/// </summary>
public static partial class LuaToHost
{
    private const string CheatCanvas = Content.AddressPrefix + "UI/GM/CheatCanvas.prefab";

    private static SceneObject? _cheatCanvas;

    /// <summary>The loader that is still at work on the panel.</summary>
    private static AssetsFactory? _loader;

    /// <summary>Shows the panel for developers, or takes it away, as they have chosen.</summary>
    public static void AfterLogin()
    {
        if (GmTools.Enabled)
        {
            if (_cheatCanvas.Alive() || _loader == AssetsFactory.Instance)
                return;
            _loader = AssetsFactory.Instance;
            _loader.LoadAssetAsync(CheatCanvas, ShowCheatCanvas);
        }
        else if (_cheatCanvas.Alive())
        {
            _cheatCanvas.Destroy();
            _cheatCanvas = null;
            AssetsFactory.Instance.UnloadAsset(CheatCanvas);
        }
    }

    private static void ShowCheatCanvas(object? template)
    {
        _loader = null;
        _cheatCanvas = (template as ObjectTemplate)?.Instantiate();
        if (_cheatCanvas.Alive())
            AfterLogin(); // the choice may have changed meanwhile
    }

    public static void Test()
    {
    }

    /// <summary>Leaves the object where it is.</summary>
    public static void TweenKill(TweenHandle? tween) => tween?.Kill();

    public static void KillTransformTween(Transform transform) => Tweens.KillTarget(transform);

    /// <summary>Turns through the whole difference, also beyond a full circle.</summary>
    public static TweenHandle TweenRotate(Transform transform, Vector3 angle, float duration, Action? onComplete, Ease ease) =>
        Tweens.RotateFully(transform, angle, duration).SetEase(ease).OnComplete(onComplete);

    public static TweenHandle TweenLocalRotate(Transform transform, Vector3 angle, float duration, Action? onComplete, Ease ease) =>
        Tweens.LocalRotateFully(transform, angle, duration).SetEase(ease).OnComplete(onComplete);

    /// <summary>Turns the shortest way.</summary>
    public static TweenHandle TweenLocalRotateFast(Transform transform, Vector3 angle, float duration, Action? onComplete, Ease ease) =>
        Tweens.LocalRotate(transform, angle, duration).SetEase(ease).OnComplete(onComplete);

    /// <summary>There and back, so many ways in all.</summary>
    public static TweenHandle TweenLocalMove(Transform transform, Vector3 endPosition, float duration, int times, Action? onComplete) =>
        Tweens.LocalMove(transform, endPosition, duration).SetEase(Ease.InOutSine).SetLoops(times, LoopKind.Yoyo).OnComplete(onComplete);

    public static TweenHandle SwingObject(Transform transform, Vector3 angle, float duration, int times, Action? onComplete) =>
        Tweens.Rotate(transform, angle, duration).SetEase(Ease.InOutSine).SetLoops(times, LoopKind.Yoyo).OnComplete(onComplete);

    /// <summary>Flies in an arc to the left or right, as chance will have it.</summary>
    public static TweenHandle DoParaPath(Transform transform, Vector3 endPos, float height, float duration, Action? onComplete)
    {
        Vector3 start = transform.Position, way = endPos - start;
        Vector3 aside = way.LengthSquared() > 0f ? Vector3.Normalize(Vector3.Cross(way, Vector3.UnitZ)) : Vector3.UnitX;
        float side = Random.Shared.NextSingle() > 0.5f ? -height : height;
        float lift = 0.7f + 0.3f * Random.Shared.NextSingle();
        Vector3 middle = (start + endPos) / 2f + aside * side + new Vector3(0f, lift, 0f);
        return Tweens.Along(transform, [start, middle, endPos], duration).SetEase(Ease.InOutSine).OnComplete(onComplete);
    }

    public static void RecalculateSize(RectTransform? rect)
    {
        if (rect.Alive())
            CanvasLayout.Rebuild(rect);
    }

    /// <summary>The upright rectangle in the world around a panel.</summary>
    public static Rect GetRect(RectTransform rectTransform)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        rectTransform.GetWorldCorners(corners);
        Vector3 min = corners[0], max = corners[0];
        foreach (Vector3 corner in corners)
            (min, max) = (Vector3.Min(min, corner), Vector3.Max(max, corner));
        return new(min.X, min.Y, max.X - min.X, max.Y - min.Y);
    }

    /// <summary>Panels that only touch do not overlap.</summary>
    public static bool IsRectsOverlapping(SceneObject obj1, SceneObject obj2) =>
        GetRect((RectTransform)obj1.Transform).Overlaps(GetRect((RectTransform)obj2.Transform));
}
