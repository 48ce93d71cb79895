using System.Numerics;

namespace ClientOnly.UI;

/// <summary>A red dot, or the mark of something new, on a corner of a widget.</summary>
public sealed class UISubjoinRedDotLogic : UISubjoinLogicBase
{
    private const int NewMark = 1;

    private UiImage? _redDotImg, _newImg;

    /// <param name="pos">1 to 4: top left, top right, bottom left, bottom right; otherwise the template's own anchors hold.</param>
    /// <param name="sortingOrder">It is drawn with its parent; scripts give it.</param>
    /// <param name="layerName">As the order.</param>
    public UiBase Init(Transform targetUI, int pos, float x, float y, int sortingOrder, string layerName)
    {
        PlaceBelow(targetUI);
        SetActive(true);
        SceneObject.Layer = Layers.UI;
        Vector2? corner = pos switch
        {
            1 => new(0f, 1f),
            2 => new(1f, 1f),
            3 => new(0f, 0f),
            4 => new(1f, 0f),
            _ => null,
        };
        if (corner is { } anchor)
            UIBase.SetAnchor(anchor.X, anchor.Y, anchor.X, anchor.Y);
        UIBase.SetAnchoredPositionXY(x, y);
        _redDotImg = Get<UiImage>("m_RedDot");
        _newImg = Get<UiImage>("m_New");
        _redDotImg?.RestoreMaterial();
        _newImg?.RestoreMaterial();
        SetStyle(0);
        return UIBase;
    }

    /// <param name="style">1 for the mark of something new; otherwise the red dot.</param>
    public void SetStyle(int style)
    {
        _redDotImg?.SceneObject.SetActive(style != NewMark);
        _newImg?.SceneObject.SetActive(style == NewMark);
    }

    public UiImage? GetRedDot() => _redDotImg;

    public UiImage? GetNew() => _newImg;
}
