using System.Numerics;

namespace Ombrel.Engine;

/// <summary>Makes tweens and plays them.</summary>
public static class Tweens
{
    private static readonly List<TweenHandle> Playing = [];

    /// <summary>Tweens that have neither completed nor been killed.</summary>
    public static int Count => Playing.Count(static tween => tween.IsAlive);

    public static ValueTween<float> Value(Func<float> get, Action<float> set, float end, float duration) => Start(new ValueTween<float>(ValueKinds.Float, get, set, end, duration));

    public static ValueTween<int> Value(Func<int> get, Action<int> set, int end, float duration) => Start(new ValueTween<int>(ValueKinds.Int, get, set, end, duration));

    public static ValueTween<Vector2> Value(Func<Vector2> get, Action<Vector2> set, Vector2 end, float duration) => Start(new ValueTween<Vector2>(ValueKinds.Vector2, get, set, end, duration));

    public static ValueTween<Vector3> Value(Func<Vector3> get, Action<Vector3> set, Vector3 end, float duration) => Start(new ValueTween<Vector3>(ValueKinds.Vector3, get, set, end, duration));

    public static ValueTween<Color> Value(Func<Color> get, Action<Color> set, Color end, float duration) => Start(new ValueTween<Color>(ValueKinds.Color, get, set, end, duration));

    /// <summary>Types the new text over the present one.</summary>
    public static ValueTween<string> Value(Func<string> get, Action<string> set, string end, float duration) => Start(new ValueTween<string>(ValueKinds.Text, get, set, end, duration));

    public static TweenHandle Move(Transform node, Vector3 end, float duration) =>
        Value(() => node.Position, value => node.Position = value, end, duration).SetTarget(node);

    public static TweenHandle LocalMove(Transform node, Vector3 end, float duration) =>
        Value(() => node.LocalPosition, value => node.LocalPosition = value, end, duration).SetTarget(node);

    public static TweenHandle AnchorMove(RectTransform panel, Vector2 end, float duration) =>
        Value(() => panel.AnchoredPosition, value => panel.AnchoredPosition = value, end, duration).SetTarget(panel);

    public static TweenHandle Resize(RectTransform panel, Vector2 end, float duration) =>
        Value(() => panel.SizeDelta, value => panel.SizeDelta = value, end, duration).SetTarget(panel);

    public static TweenHandle Scale(Transform node, Vector3 end, float duration) =>
        Value(() => node.LocalScale, value => node.LocalScale = value, end, duration).SetTarget(node);

    /// <summary>The shortest way to the given angles in the world.</summary>
    public static TweenHandle Rotate(Transform node, Vector3 euler, float duration) =>
        Start(new ValueTween<Quaternion>(ValueKinds.Rotation, () => node.Rotation, value => node.Rotation = value, Transform.ToQuaternion(euler), duration)).SetTarget(node);

    public static TweenHandle LocalRotate(Transform node, Vector3 euler, float duration) =>
        Start(new ValueTween<Quaternion>(ValueKinds.Rotation, () => node.LocalRotation, value => node.LocalRotation = value, Transform.ToQuaternion(euler), duration)).SetTarget(node);

    /// <summary>Through the whole difference of the angles, also beyond a full turn.</summary>
    public static TweenHandle RotateFully(Transform node, Vector3 euler, float duration) =>
        Value(() => node.EulerAngles, value => node.EulerAngles = value, euler, duration).SetTarget(node);

    public static TweenHandle LocalRotateFully(Transform node, Vector3 euler, float duration) =>
        Value(() => node.LocalEulerAngles, value => node.LocalEulerAngles = value, euler, duration).SetTarget(node);

    public static TweenHandle CameraSize(Camera camera, float end, float duration) =>
        Value(() => camera.OrthographicSize, value => camera.OrthographicSize = value, end, duration).SetTarget(camera);

    /// <summary>From the present position through the points at an even pace.</summary>
    public static TweenHandle Along(Transform node, ReadOnlySpan<Vector3> points, float duration, PathKind kind = PathKind.CatmullRom, bool local = false)
    {
        TweenPath? path = null;
        Vector3[] stops = points.ToArray();
        return Value(() => 0f, Place, 1f, duration).SetTarget(node);

        void Place(float share)
        {
            path ??= new(local ? node.LocalPosition : node.Position, stops, kind);
            if (local)
                node.LocalPosition = path.At(share);
            else
                node.Position = path.At(share);
        }
    }

    /// <summary>To a place in so many jumps, each as high along y.</summary>
    public static TweenSequence LocalJump(Transform node, Vector3 end, float height, int jumps, float duration)
    {
        Vector3? start = null;
        jumps = Math.Max(1, jumps);
        return Sequence().Append(Value(() => 0f, Place, 1f, duration).SetEase(Ease.Linear).SetTarget(node));

        void Place(float share)
        {
            start ??= node.LocalPosition;
            float inJump = share >= 1f ? 1f : share * jumps % 1f;
            node.LocalPosition = Vector3.Lerp(start.Value, end, share) + Vector3.UnitY * (4f * height * inJump * (1f - inJump));
        }
    }

    /// <summary>Random swings around the present place that die away.</summary>
    public static TweenHandle Shake(Transform node, float duration, Vector3 strength, int swings) =>
        Swing(node, duration, swings, (_, left) => strength * left * new Vector3(Spread(), Spread(), Spread()));

    /// <summary>Thrown to one side, then back and forth ever less; an elasticity of 0 never swings to the other side.</summary>
    public static TweenHandle Punch(Transform node, Vector3 strength, float duration, int swings = 10, float elasticity = 1f) =>
        Swing(node, duration, swings, (swing, left) => strength * left * (swing % 2 == 0 ? 1f : -elasticity));

    /// <summary>An empty sequence; it starts with the next frame, so fill it at once.</summary>
    public static TweenSequence Sequence() => Start(new TweenSequence());

    /// <summary>Kills every tween of one target.</summary>
    public static int KillTarget(object target, bool complete = false)
    {
        int killed = 0;
        for (int i = 0; i < Playing.Count; i++)
        {
            if (Playing[i] is not { IsAlive: true } tween || tween.Target != target)
                continue;
            tween.Kill(complete);
            killed++;
        }
        return killed;
    }

    public static void KillAll()
    {
        for (int i = 0; i < Playing.Count; i++)
            Playing[i].Kill();
    }

    internal static void Step()
    {
        int count = Playing.Count;
        for (int i = 0; i < count; i++)
        {
            TweenHandle tween = Playing[i];
            if (tween.IsNested || tween.BornInFrame == Clock.FrameCount)
                continue;
            tween.Advance(tween.IsUnscaled ? Clock.UnscaledDeltaTime : Clock.DeltaTime);
        }
        Playing.RemoveAll(static tween => !tween.IsAlive || tween.IsNested);
    }

    private static T Start<T>(T tween) where T : TweenHandle
    {
        Playing.Add(tween);
        return tween;
    }

    private static float Spread() => Random.Shared.NextSingle() * 2f - 1f;

    /// <param name="offset">From the swing's number and the share of strength left.</param>
    private static TweenHandle Swing(Transform node, float duration, int swings, Func<int, float, Vector3> offset)
    {
        swings = Math.Max(1, swings);
        var stops = new Vector3[swings + 2];
        for (int i = 1; i <= swings; i++)
            stops[i] = offset(i - 1, 1f - (i - 1f) / swings);
        Vector3? rest = null;
        return Value(() => 0f, Place, 1f, duration).SetEase(Ease.Linear).SetTarget(node);

        void Place(float share)
        {
            rest ??= node.LocalPosition;
            float at = share * (swings + 1);
            int swing = Math.Min((int)at, swings);
            node.LocalPosition = rest.Value + Vector3.Lerp(stops[swing], stops[swing + 1], Easing.Apply(Ease.OutQuad, at - swing));
        }
    }
}
