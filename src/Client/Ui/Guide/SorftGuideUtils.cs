namespace ClientOnly.UI;

/// <summary>A hint that moves whenever it is shown.</summary>
public sealed class SorftGuideUtils : Component
{
    protected override void OnEnabled() => GetComponent<Animator>()?.Play("move");
}
