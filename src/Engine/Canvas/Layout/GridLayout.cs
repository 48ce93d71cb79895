/*
 * Arranges children in cells of equal size, and tells the layout how much room they need. SizeOn
 * and Arrange both rely on Count, so the wished size and the places agree. With neither Rows nor
 * Columns set, the count follows the rectangle's current width, so widths must be settled before
 * heights.
 */
using System.Numerics;

namespace Ombrel.Engine;

/// <summary>Equal cells in rows, from the upper left.</summary>
public sealed class GridLayout : LayoutGroup
{
    [Stored] public Vector2 CellSize { get; set => Set(ref field, value); } = new(100);

    [Stored] public Vector2 Spacing { get; set => Set(ref field, value); }

    /// <summary>Cells in a row; 0 takes as many as fit.</summary>
    [Stored] public int Columns { get; set => Set(ref field, value); }

    /// <summary>With this many rows set, columns are filled first.</summary>
    [Stored] public int Rows { get; set => Set(ref field, value); }

    public override LayoutSize SizeOn(int axis)
    {
        (int columns, int rows) = Count(CollectChildren().Count);
        int cells = axis == 0 ? columns : rows;
        float size = PaddingOn(axis) + Used(cells, axis), least = size;
        // A grid that chooses its own columns can shrink to a single one.
        if (axis == 0 && Columns <= 0 && Rows <= 0)
            least = PaddingOn(0) + CellSize.X;
        return new(least, size, -1f);
    }

    internal override void Arrange(int axis)
    {
        List<RectTransform> children = CollectChildren();
        (int columns, int rows) = Count(children.Count);
        float start = StartOn(axis, Used(axis == 0 ? columns : rows, axis));
        for (int i = 0; i < children.Count; i++)
        {
            // With Rows at 2 and five children, child 3 lands in column 1, row 1.
            int column = Rows > 0 ? i / rows : i % columns, row = Rows > 0 ? i % rows : i / columns;
            Place(children[i], axis, start + (axis == 0 ? column : row) * (CellSize[axis] + Spacing[axis]), CellSize[axis]);
        }
    }

    private float Used(int cells, int axis) => cells * CellSize[axis] + Math.Max(0, cells - 1) * Spacing[axis];

    private (int Columns, int Rows) Count(int cells)
    {
        // Rows wins over Columns; the division rounds up.
        if (Rows > 0)
            return (Math.Max(1, (cells + Rows - 1) / Rows), Rows);
        int columns = Columns;
        if (columns <= 0)
        {
            float pitch = CellSize.X + Spacing.X, inner = RectTransform.Rect.Width - PaddingOn(0);
            // The last cell needs no gap, hence the added spacing: 320 units with cells of 100 and
            // gaps of 10 give 330 / 110 = 3 columns. At least 1 keeps the division below valid.
            columns = pitch > 0f ? Math.Clamp((int)((inner + Spacing.X + 0.001f) / pitch), 1, Math.Max(1, cells)) : Math.Max(1, cells);
        }
        return (columns, (cells + columns - 1) / columns);
    }
}
