/*
 * Lines up children along one main axis, 0 for x or 1 for y, which the subclass passes in. SizeOn
 * reports what the line wants from the wishes of its children, and Arrange uses those same wishes
 * to hand out the real size. Along the main axis children share the room; across it each one gets
 * its room by itself. Both ways end in PlaceIn, which either resizes a child or only moves it.
 */
namespace Ombrel.Engine;

/// <summary>Places children one after the other.</summary>
public abstract class LineLayout : LayoutGroup
{
    private readonly int _main;

    private protected LineLayout(int main) => _main = main;

    [Stored] public float Spacing { get; set => Set(ref field, value); }

    /// <summary>Gives the children the width they want; off, they keep their own.</summary>
    [Stored] public bool ControlsWidth { get; set => Set(ref field, value); }

    [Stored] public bool ControlsHeight { get; set => Set(ref field, value); }

    /// <summary>Children share the room that is left, whether they want it or not.</summary>
    [Stored] public bool ExpandsWidth { get; set => Set(ref field, value); }

    [Stored] public bool ExpandsHeight { get; set => Set(ref field, value); }

    /// <summary>
    /// Along the main axis wishes and gaps add up, across it the largest counts: preferred widths
    /// of 40 and 60 with a spacing of 10 give 110 along and 60 across, before padding.
    /// </summary>
    public override LayoutSize SizeOn(int axis)
    {
        List<RectTransform> children = CollectChildren();
        float min = 0f, preferred = 0f, flexible = 0f;
        for (int i = 0; i < children.Count; i++)
        {
            LayoutSize child = ChildSize(children[i], axis);
            float gap = axis == _main && i > 0 ? Spacing : 0f;
            if (axis == _main)
            {
                (min, preferred, flexible) = (min + child.Min + gap, preferred + child.Preferred + gap, flexible + child.Flexible);
                continue;
            }
            (min, preferred, flexible) = (Math.Max(min, child.Min), Math.Max(preferred, child.Preferred), Math.Max(flexible, child.Flexible));
        }
        return new(min + PaddingOn(axis), preferred + PaddingOn(axis), flexible);
    }

    internal override void Arrange(int axis)
    {
        if (axis == _main)
            ArrangeAlong(axis);
        else
            ArrangeAcross(axis);
    }

    private void ArrangeAlong(int axis)
    {
        LayoutSize wish = SizeOn(axis);
        List<RectTransform> children = CollectChildren();
        // The wish already holds padding and gaps, so it compares directly with the full size of
        // the rectangle.
        float size = RectTransform.Rect.Size[axis], over = size - wish.Preferred;
        // How far children grow from minimum to preferred: with a minimum of 100, a preferred size
        // of 200 and a size of 150 each gets half of its own difference. Equal sums give 1, which
        // avoids a division by zero.
        float toPreferred = wish.Preferred > wish.Min ? Math.Clamp((size - wish.Min) / (wish.Preferred - wish.Min), 0f, 1f) : 1f;
        // Room per unit of flexibility: 60 left over and a sum of 3 give 20 for each unit.
        float share = over > 0f && wish.Flexible > 0f ? over / wish.Flexible : 0f;
        // When flexible children take up what is left, the line counts as full and starts at the
        // padding; otherwise the alignment shifts it.
        float place = StartOn(axis, share > 0f ? size - PaddingOn(axis) : wish.Preferred - PaddingOn(axis));
        // With too little room the alignment would turn the negative rest into a start before the
        // edge, so the line starts at the padding and runs over the far end.
        if (over < 0f)
            place = axis == 0 ? Padding.X : Padding.W;
        for (int i = 0; i < children.Count; i++)
        {
            LayoutSize child = ChildSize(children[i], axis);
            float room = child.Min + (child.Preferred - child.Min) * toPreferred + child.Flexible * share;
            PlaceIn(children[i], axis, place, room);
            place += room + Spacing;
        }
    }

    private void ArrangeAcross(int axis)
    {
        List<RectTransform> children = CollectChildren();
        float inner = RectTransform.Rect.Size[axis] - PaddingOn(axis);
        for (int i = 0; i < children.Count; i++)
        {
            LayoutSize child = ChildSize(children[i], axis);
            // A flexible child fills the inner size; another gets at most its preferred and at
            // least its minimum size, even if that sticks out. The inner Max keeps the upper limit
            // from falling below the lower one, on which Math.Clamp throws.
            float room = child.Flexible > 0f ? inner : Math.Clamp(inner, child.Min, Math.Max(child.Min, child.Preferred));
            PlaceIn(children[i], axis, StartOn(axis, room), room);
        }
    }

    /// <summary>A child that keeps its size stands in its room by the alignment.</summary>
    private void PlaceIn(RectTransform child, int axis, float place, float room)
    {
        if (Controls(axis))
        {
            Place(child, axis, place, room);
            return;
        }
        float size = child.Rect.Size[axis];
        // 0 is the start, 1 the middle and 2 the end: a size of 40 in a room of 100 with share 1
        // is moved by 30.
        int share = axis == 0 ? (int)ChildAlignment % 3 : (int)ChildAlignment / 3;
        Place(child, axis, place + (room - size) * share / 2f, size);
    }

    private LayoutSize ChildSize(RectTransform child, int axis)
    {
        // A child whose size isn't controlled counts with its present size as both minimum and
        // preferred, so lack of room never shrinks its place.
        float own = child.Rect.Size[axis];
        LayoutSize size = Controls(axis) ? CanvasLayout.SizeOf(child, axis) : new(own, own, 0f);
        bool expands = axis == 0 ? ExpandsWidth : ExpandsHeight;
        // Expanding lifts flexibility to at least 1 and leaves a larger wish as it is.
        return expands ? size with { Flexible = Math.Max(size.Flexible, 1f) } : size;
    }

    private bool Controls(int axis) => axis == 0 ? ControlsWidth : ControlsHeight;
}
