/*
 * Gathers changed rectangles in Dirty and, in Update, lays out the outermost rectangle that each
 * of them affects. Every pass asks the controllers for changes, turns the marks into Roots and
 * rebuilds these, first along axis 0, then along axis 1. Laying out may mark more rectangles, so
 * passes repeat until nothing is marked or the limit is reached. Rebuild does the same work for
 * one rectangle at once, without looking at the marks. The lists are static and shared by all
 * canvases.
 */
namespace Ombrel.Engine;

/// <summary>Runs the layout components whose rectangles changed, outermost first: all widths, then all heights.</summary>
public static class CanvasLayout
{
    /// <summary>
    /// Bounds the work when layouts keep marking each other; marks left after the last pass wait
    /// for the next Update.
    /// </summary>
    private const int MostPasses = 4;

    private static readonly List<LayoutController> Controllers = [];
    private static readonly HashSet<RectTransform> Dirty = [];
    private static readonly List<RectTransform> Roots = [];

    /// <summary>The wished size of this rectangle may have changed.</summary>
    public static void MarkDirty(RectTransform rect)
    {
        // Without controllers nothing would be arranged, so marks aren't collected.
        if (Controllers.Count > 0)
            Dirty.Add(rect);
    }

    /// <summary>Lays out this rectangle and everything below it at once.</summary>
    public static void Rebuild(RectTransform rect)
    {
        // Widths must be final in the whole subtree first, since heights can depend on them, as
        // with a wrapping Label.
        Arrange(rect, 0);
        Arrange(rect, 1);
    }

    /// <summary>How large a rectangle wants to be by its components.</summary>
    public static LayoutSize SizeOf(RectTransform rect, int axis)
    {
        LayoutSize size = LayoutSize.None;
        // Each of the three values keeps its own priority, so an element can override one and
        // leave the others. If an image wishes a preferred 64 at priority 0 and another element
        // 100 at priority 1 with a negative minimum, the result is 100 with the image's minimum.
        int min = int.MinValue, preferred = int.MinValue, flexible = int.MinValue;
        IReadOnlyList<Component> components = rect.SceneObject.Components;
        for (int i = 0; i < components.Count; i++)
        {
            if (components[i] is not ILayoutElement element || !components[i].IsRunning)
                continue;
            LayoutSize wish = element.SizeOn(axis);
            int priority = element.LayoutPriority;
            size = new(
                Better(size.Min, ref min, wish.Min, priority),
                Better(size.Preferred, ref preferred, wish.Preferred, priority),
                Better(size.Flexible, ref flexible, wish.Flexible, priority));
        }
        size = new(Math.Max(0f, size.Min), Math.Max(0f, size.Preferred), Math.Max(0f, size.Flexible));
        return size with { Preferred = Math.Max(size.Min, size.Preferred) };
    }

    internal static void Add(LayoutController controller)
    {
        Controllers.Add(controller);
        Dirty.Add(controller.RectTransform);
    }

    internal static void Remove(LayoutController controller)
    {
        Controllers.Remove(controller);
        // The group above has to place its children anew without this controller's influence.
        if (Outer(controller.RectTransform) is { } outer)
            Dirty.Add(outer);
    }

    internal static void Update()
    {
        for (int pass = 0; pass < MostPasses; pass++)
        {
            for (int i = 0; i < Controllers.Count; i++)
            {
                if (Controllers[i].CheckChanged())
                    Dirty.Add(Controllers[i].RectTransform);
            }
            if (Dirty.Count == 0)
                return;
            Roots.Clear();
            foreach (RectTransform rect in Dirty)
            {
                // A marked rectangle may have been destroyed since. Many marks can share one root,
                // which is rebuilt once in a pass.
                if (rect.Alive() && RootOf(rect) is { } root && !Roots.Contains(root))
                    Roots.Add(root);
            }
            // Cleared before the rebuild, so that marks made during it survive for the next pass.
            Dirty.Clear();
            for (int i = 0; i < Roots.Count; i++)
                TryRebuild(Roots[i]);
        }
    }

    private static void TryRebuild(RectTransform root)
    {
        // One failing layout is logged and doesn't keep the other roots from being arranged.
        try
        {
            Rebuild(root);
        }
        catch (Exception error)
        {
            Log.Error($"the layout of {root.SceneObject.Path} failed: {error}");
        }
    }

    private static float Better(float known, ref int knownPriority, float wish, int priority)
    {
        // A negative wish means none, and doesn't raise the known priority either. A higher
        // priority replaces the value even with a smaller one; equal priorities keep the larger.
        if (wish < 0f || priority < knownPriority)
            return known;
        bool isHigher = priority > knownPriority;
        knownPriority = priority;
        return isHigher ? wish : Math.Max(known, wish);
    }

    /// <summary>The outermost rectangle whose layout this one takes part in; null when none does.</summary>
    private static RectTransform? RootOf(RectTransform rect)
    {
        RectTransform? root = Controls(rect) ? rect : null;
        // Climbs only while the direct parent has a running group; a plain rectangle between two
        // groups ends the chain.
        for (RectTransform? outer = Outer(rect); outer != null; outer = Outer(outer))
            root = outer;
        return root;
    }

    private static RectTransform? Outer(RectTransform rect) =>
        rect.Parent is RectTransform outer && outer.SceneObject.GetComponent<LayoutGroup>() is { IsRunning: true } ? outer : null;

    private static bool Controls(RectTransform rect) => rect.SceneObject.GetComponent<LayoutController>() is { IsRunning: true };

    private static void Arrange(RectTransform rect, int axis)
    {
        // An inactive object is skipped together with everything below it.
        if (!rect.SceneObject.ActiveInHierarchy)
            return;
        IReadOnlyList<Component> components = rect.SceneObject.Components;
        // The own size comes before the children's places.
        for (int i = 0; i < components.Count; i++)
        {
            if (components[i] is SizeFitter { IsRunning: true } fitter)
                fitter.Arrange(axis);
        }
        for (int i = 0; i < components.Count; i++)
        {
            if (components[i] is LayoutGroup { IsRunning: true } group)
                group.Arrange(axis);
        }
        // Children come last, so that they arrange their own content within the size this
        // rectangle's group gave them.
        List<Transform> children = rect.Children;
        for (int i = 0; i < children.Count; i++)
        {
            if (children[i] is RectTransform child)
                Arrange(child, axis);
        }
    }
}
