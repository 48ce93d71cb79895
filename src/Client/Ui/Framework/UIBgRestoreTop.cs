using System.Numerics;

namespace ClientOnly.UI;

/// <summary>Lets a panel's background reach up behind the notch.</summary>
public sealed class UIBgRestoreTop : Component
{
    protected override void OnEnabled()
    {
        if (RectTransform is not { } rect)
            return;
        (rect.AnchorMin, rect.AnchorMax) = (Vector2.Zero, Vector2.One);
        (rect.OffsetMin, rect.OffsetMax) = (Vector2.Zero, new(0f, GameGlobalSetting.OffsetHeight));
    }
}
