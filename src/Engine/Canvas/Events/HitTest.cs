/*
 * Answers which graphics lie under a screen point. Sort gathers the canvases that stand alone and
 * can be seen, and puts them in drawing order; First and All then go through them backwards with
 * Walk, which also reads each canvas's elements from last to first. First stops at the first hit,
 * while All collects into the caller's list.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Ombrel.Engine;

/// <summary>Finds the graphics under a point of the screen, topmost first.</summary>
internal static class HitTest
{
    /// <summary>
    /// Refilled by Sort for each query, so its content is good for one search only.
    /// </summary>
    private static readonly List<Canvas> Canvases = [];

    public static PointerHit? First(Vector2 screenPoint)
    {
        Sort();
        for (int i = Canvases.Count - 1; i >= 0; i--)
        {
            if (Walk(Canvases[i], screenPoint, null) is { } hit)
                return hit;
        }
        return null;
    }

    public static void All(Vector2 screenPoint, List<PointerHit> hits)
    {
        Sort();
        for (int i = Canvases.Count - 1; i >= 0; i--)
            Walk(Canvases[i], screenPoint, hits);
    }

    private static void Sort()
    {
        Canvases.Clear();
        for (int i = 0; i < Canvas.All.Count; i++)
        {
            if (Canvas.All[i] is { StandsAlone: true } canvas && IsSeen(canvas))
                Canvases.Add(canvas);
        }
        CanvasOrder.Sort(Canvases);
    }

    private static bool IsSeen(Canvas canvas) =>
        canvas.IsOverlay || (canvas.EventCamera is { IsRunning: true } camera && camera.Sees(canvas.SceneObject.Layer));

    private static PointerHit? Walk(Canvas canvas, Vector2 point, List<PointerHit>? all)
    {
        Camera? camera = canvas.EventCamera;
        Vector2 inPlane = point;
        // The quick box test needs the point in the canvas plane. An overlay uses screen points as
        // they are; elsewhere a point that cannot be brought onto the plane hits nothing.
        if (!canvas.IsOverlay && !canvas.RectTransform.ScreenToLocal(point, camera, out inPlane))
            return null;
        Span<CanvasPicture.Element> elements = CollectionsMarshal.AsSpan(canvas.Picture.Elements);
        // Later elements are drawn over earlier ones, so the last match is the topmost. The stored
        // box may rule a graphic out only while its version matches the transform; after a move
        // the exact test decides.
        for (int i = elements.Length - 1; i >= 0; i--)
        {
            if (elements[i].Graphic is not { RaycastTarget: true } graphic)
                continue;
            // Most are told apart by the box that the last drawn frame left.
            if (graphic.SeenVersion == graphic.Transform.Version && !graphic.PlaneArea.Contains(inPlane))
                continue;
            if (elements[i].IsMaskShape || !graphic.RectTransform.ContainsScreenPoint(point, camera) || !TakesPointer(graphic, point, camera))
                continue;
            var hit = new PointerHit(graphic, camera);
            if (all == null)
                return hit;
            all.Add(hit);
        }
        return null;
    }

    /// <summary>Masks, groups and filters up to the canvas may let the pointer through.</summary>
    private static bool TakesPointer(Graphic graphic, Vector2 point, Camera? camera)
    {
        if (!CanvasGroup.AllowsPointers(graphic.Transform))
            return false;
        for (Transform? node = graphic.Transform; node != null; node = node.Parent)
        {
            IReadOnlyList<Component> components = node.SceneObject.Components;
            // Noted rather than returned at once, so that filters listed after the canvas on the
            // same object are still asked.
            bool isEnd = false;
            for (int i = 0; i < components.Count; i++)
            {
                Component component = components[i];
                if (!component.IsRunning)
                    continue;
                if (component is IHitFilter filter && !filter.TakesPointer(point, camera))
                    return false;
                if (component is Canvas canvas)
                {
                    if (!canvas.TakesPointers)
                        return false;
                    // The walk ends at a canvas that stands alone; a nested one can refuse the
                    // pointer but does not stop the search upward.
                    isEnd |= canvas.StandsAlone;
                }
            }
            if (isEnd)
                return true;
        }
        return true;
    }
}
