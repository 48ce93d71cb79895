namespace Ombrel.Engine;

/// <summary>A component that knows how large its rectangle should be.</summary>
public interface ILayoutElement
{
    /// <summary>Among several on one object the highest counts, for each value that it has an opinion on.</summary>
    int LayoutPriority { get; }

    /// <summary>Width (axis 0) or height (axis 1). Heights are asked for when the widths are settled.</summary>
    LayoutSize SizeOn(int axis);
}
