using System.Numerics;

/// <summary>
/// The scripts' animations. Each call starts one and returns its handle, on which the scripts set the rest (ease, loops,
/// relative ends). What happens to a tween reaches them as a call with a number of their choice.
/// </summary>
public static partial class Tween
{
    public static TweenHandle TweenMove(Transform node, Vector3 end, float duration) => Tweens.Move(node, end, duration);

    public static TweenHandle TweenMoveX(Transform node, float end, float duration) =>
        Tweens.Value(() => node.Position.X, x => node.Position = node.Position with { X = x }, end, duration).SetTarget(node);

    public static TweenHandle TweenMoveY(Transform node, float end, float duration) =>
        Tweens.Value(() => node.Position.Y, y => node.Position = node.Position with { Y = y }, end, duration).SetTarget(node);

    public static TweenHandle TweenLocalMove(Transform node, Vector3 end, float duration) => Tweens.LocalMove(node, end, duration);

    public static TweenHandle TweenLocalMoveX(Transform node, float end, float duration) =>
        Tweens.Value(() => node.LocalPosition.X, x => node.LocalPosition = node.LocalPosition with { X = x }, end, duration).SetTarget(node);

    public static TweenHandle TweenLocalMoveY(Transform node, float end, float duration) =>
        Tweens.Value(() => node.LocalPosition.Y, y => node.LocalPosition = node.LocalPosition with { Y = y }, end, duration).SetTarget(node);

    public static TweenHandle TweenScale(Transform node, Vector3 end, float duration) => Tweens.Scale(node, end, duration);

    public static TweenHandle TweenScaleX(Transform node, float end, float duration) =>
        Tweens.Value(() => node.LocalScale.X, x => node.LocalScale = node.LocalScale with { X = x }, end, duration).SetTarget(node);

    public static TweenHandle TweenScaleY(Transform node, float end, float duration) =>
        Tweens.Value(() => node.LocalScale.Y, y => node.LocalScale = node.LocalScale with { Y = y }, end, duration).SetTarget(node);

    /// <summary>The shortest way to the angles.</summary>
    public static TweenHandle TweenRotate(Transform node, Vector3 end, float duration) => Tweens.Rotate(node, end, duration);

    public static TweenHandle TweenLocalRotate(Transform node, Vector3 end, float duration) => Tweens.LocalRotate(node, end, duration);

    /// <summary>Through all the turns, also more than one.</summary>
    public static TweenHandle TweenRotateAround(Transform node, Vector3 axis, float turns, float duration) =>
        Tweens.LocalRotateFully(node, node.LocalEulerAngles + axis * (turns * 360f), duration);

    /// <param name="pathType">0 straight from point to point, 1 in a curve.</param>
    /// <param name="pathMode">For paths that also turn the node; none of the scripts' paths does.</param>
    public static TweenHandle TweenPath(Transform node, Vector3[] path, int pathType, int pathMode, float duration) =>
        Tweens.Along(node, path, duration, (PathKind)pathType);

    public static TweenHandle TweenLocalPath(Transform node, Vector3[] path, int pathType, int pathMode, float duration) =>
        Tweens.Along(node, path, duration, (PathKind)pathType, local: true);

    public static TweenHandle TweenLocalJump(Transform node, Vector3 end, float jumpPower, int numJumps, float duration) =>
        Tweens.LocalJump(node, end, jumpPower, numJumps, duration);

    public static TweenHandle TweenShakePosition(Transform node, float duration, Vector3 strength, int vibrato) =>
        Tweens.Shake(node, duration, strength, vibrato);

    public static TweenHandle TweenCameraSize(Camera camera, float end, float duration) => Tweens.CameraSize(camera, end, duration);

    public static TweenHandle TweenFade(Material material, float end, float duration) => Tweens.Value(
        () => material.Color.A, alpha => material.Color = material.Color.WithAlpha(alpha), end, duration).SetTarget(material);
}
