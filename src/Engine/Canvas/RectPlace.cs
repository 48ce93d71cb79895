/*
 * Copies anchors, pivot, size, position, scale and rotation at construction, so it must be created
 * before the rectangle is changed; Restore writes them back.
 */
using System.Numerics;

namespace Ombrel.Engine;

/// <summary>Where a rectangle stood before a canvas laid it over the window.</summary>
internal sealed class RectPlace(RectTransform rect)
{
    private readonly Vector2 _anchorMin = rect.AnchorMin, _anchorMax = rect.AnchorMax, _pivot = rect.Pivot, _size = rect.SizeDelta;
    private readonly Vector3 _position = rect.AnchoredPosition3D, _scale = rect.LocalScale;
    private readonly Quaternion _rotation = rect.LocalRotation;

    /// <summary>
    /// Writes to the rectangle passed in, and the stored values stay, so it can be called again.
    /// </summary>
    public void Restore(RectTransform rect)
    {
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot, rect.SizeDelta) = (_anchorMin, _anchorMax, _pivot, _size);
        (rect.AnchoredPosition3D, rect.LocalScale, rect.LocalRotation) = (_position, _scale, _rotation);
    }
}
