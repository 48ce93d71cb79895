namespace ClientOnly.HUD;

/// <summary>The styles of a battle's floating numbers. While it lives, numbers are shown in them.</summary>
public sealed class DamageTextAnimationSetting : Component
{
    /// <summary>The first one is drawn on top.</summary>
    [Stored] private DamageTextAnimationItem[] settings = [];

    [Stored] private int minSortingOrder;

    protected override void OnCreated()
    {
        for (int i = 0; i < settings.Length; i++)
        {
            if (settings[i].Setting is { } style)
                style.SortingOrder = minSortingOrder + settings.Length - i;
        }
        DamageTextManager.Instance.Init(settings);
    }

    protected override void OnFrame() => DamageTextManager.Instance.Update();

    protected override void OnDestroyed() => DamageTextManager.Instance.Destroy(settings);
}
