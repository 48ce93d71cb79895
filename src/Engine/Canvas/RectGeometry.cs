using System.Numerics;

namespace Ombrel.Engine;

/// <summary>Questions about rectangles, the screen and each other. Without a camera, world places are pixels.</summary>
public static class RectGeometry
{
    /// <summary>Where a point of the screen lies in the rectangle's own space; false when the plane is seen from its edge.</summary>
    public static bool ScreenToLocal(this RectTransform rect, Vector2 screenPoint, Camera? camera, out Vector2 local)
    {
        local = default;
        Matrix4x4 m = rect.LocalToWorld;
        if (camera.Alive())
            m *= camera.WorldToScreen;
        if (!Matrix3x2.Invert(new(m.M11, m.M12, m.M21, m.M22, m.M41, m.M42), out Matrix3x2 inverse))
            return false;
        local = Vector2.Transform(screenPoint, inverse);
        return true;
    }

    public static bool ContainsScreenPoint(this RectTransform rect, Vector2 screenPoint, Camera? camera) =>
        rect.ScreenToLocal(screenPoint, camera, out Vector2 local) && rect.Rect.Contains(local);

    public static Vector2 WorldToScreen(Camera? camera, Vector3 world)
    {
        Vector3 point = camera.Alive() ? camera.WorldToScreenPoint(world) : world;
        return new(point.X, point.Y);
    }

    /// <summary>The box around another rectangle and everything below it, in this one's space.</summary>
    public static Bounds BoundsOf(this RectTransform rect, RectTransform other)
    {
        Bounds? bounds = null;
        Encapsulate(other, rect.WorldToLocal, ref bounds);
        return bounds ?? default;
    }

    /// <summary>Ties an edge to the parent's (0 left, 1 right, 2 top, 3 bottom) at a distance, with a size along that axis.</summary>
    public static void SetInsetFromEdge(this RectTransform rect, int edge, float inset, float size)
    {
        int axis = edge < 2 ? 0 : 1;
        bool isEnd = edge is 1 or 2;
        float anchor = isEnd ? 1f : 0f;
        Vector2 min = rect.AnchorMin, max = rect.AnchorMax, delta = rect.SizeDelta, place = rect.AnchoredPosition;
        min[axis] = max[axis] = anchor;
        delta[axis] = size;
        place[axis] = isEnd ? -inset - size * (1f - rect.Pivot[axis]) : inset + size * rect.Pivot[axis];
        (rect.AnchorMin, rect.AnchorMax, rect.SizeDelta, rect.AnchoredPosition) = (min, max, delta, place);
    }

    /// <summary>Fills the parent, or leaves a margin to it.</summary>
    public static void Stretch(this RectTransform rect, float margin = 0f)
    {
        (rect.AnchorMin, rect.AnchorMax) = (Vector2.Zero, Vector2.One);
        (rect.OffsetMin, rect.OffsetMax) = (new(margin), new(-margin));
    }

    /// <summary>The upright rectangle around a moved and turned one.</summary>
    internal static Rect Transform(Rect rect, in Matrix3x2 matrix)
    {
        Vector2 a = Vector2.Transform(rect.Min, matrix), b = Vector2.Transform(new(rect.X, rect.YMax), matrix);
        Vector2 c = Vector2.Transform(rect.Max, matrix), d = Vector2.Transform(new(rect.XMax, rect.Y), matrix);
        var min = Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d));
        return new(min, Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d)) - min);
    }

    private static void Encapsulate(Transform node, in Matrix4x4 toSpace, ref Bounds? bounds)
    {
        if (node is RectTransform rect)
        {
            Rect area = rect.Rect;
            Bounds box = new Bounds(new(area.Min, 0), new(area.Max, 0)).Transformed(rect.LocalToWorld * toSpace);
            if (bounds is { } known)
            {
                known.Encapsulate(box);
                bounds = known;
            }
            else
            {
                bounds = box;
            }
        }
        foreach (Transform child in node.Children)
        {
            if (child.SceneObject.ActiveSelf)
                Encapsulate(child, toSpace, ref bounds);
        }
    }
}
