using System.Numerics;

namespace ClientOnly.UI;

/// <summary>Scales a panel's background so that it covers the whole window.</summary>
public sealed class UIPanelBackgroup : RectComponent
{
    protected override void OnEnabled()
    {
        Platform.Window.Resized += CoverScreen;
        CoverScreen();
    }

    protected override void OnDisabled() => Platform.Window.Resized -= CoverScreen;

    private void CoverScreen()
    {
        RectTransform rect = RectTransform;
        Vector2 size = rect.Rect.Size;
        rect.Pivot = rect.AnchorMin = rect.AnchorMax = new(0.5f);
        float factor = ScreenCover.Factor(size.X, size.Y);
        rect.LocalScale = new(factor, factor, 1f);
        (rect.SizeDelta, rect.AnchoredPosition) = (size, new(0f, GameGlobalSetting.OffsetHeight * 0.5f));
    }
}
