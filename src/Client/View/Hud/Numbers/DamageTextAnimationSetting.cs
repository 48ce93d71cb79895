namespace ClientOnly.HUD;

/// <summary>The styles of a battle's floating numbers. While it lives, numbers are shown in them.</summary>
public sealed class DamageTextAnimationSetting : Component
{
    /// <summary>The first one is drawn on top.</summary>
    [Stored] private DamageTextAnimationItem[] _settings = [];

    [Stored] private int _minSortingOrder;

    protected override void OnCreated()
    {
        for (int i = 0; i < _settings.Length; i++)
        {
            if (_settings[i].Setting is { } style)
                style.SortingOrder = _minSortingOrder + _settings.Length - i;
        }
        DamageTextManager.Instance.Init(_settings);
    }

    protected override void OnFrame() => DamageTextManager.Instance.Update();

    protected override void OnDestroyed() => DamageTextManager.Instance.Destroy(_settings);
}
