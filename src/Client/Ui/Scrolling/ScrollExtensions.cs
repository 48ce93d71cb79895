using System.Globalization;
using System.Numerics;

namespace ClientOnly.UI;

/// <summary>What the lists of cells have in common.</summary>
internal static class ScrollExtensions
{
    private static readonly Vector2 TopLeft = new(0f, 1f);

    public static void AnchorTopLeft(this RectTransform rect, Vector2 pivot) =>
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (TopLeft, TopLeft, pivot);

    /// <summary>The same size, placed by its upper left corner.</summary>
    public static void TieToTopLeft(this RectTransform rect)
    {
        Vector2 size = rect.Rect.Size;
        rect.AnchorTopLeft(TopLeft);
        (rect.SizeDelta, rect.AnchoredPosition) = (size, Vector2.Zero);
    }

    /// <summary>The first child, which every authored list has.</summary>
    public static RectTransform FirstChild(this Transform parent) => (RectTransform)parent.Child(0);

    /// <summary>A copy of a list's hidden template.</summary>
    public static RectTransform CloneCell(this RectTransform template, Transform parent)
    {
        RectTransform cell = template.SceneObject.Clone(parent).RectTransform!;
        cell.LocalScale = Vector3.One;
        return cell;
    }

    /// <summary>Cells carry the number of what they show as their name.</summary>
    public static int Number(this RectTransform cell) => int.Parse(cell.Name, CultureInfo.InvariantCulture);

    public static void SetNumber(this RectTransform cell, int number) =>
        cell.SceneObject.Name = number.ToString(CultureInfo.InvariantCulture);
}
