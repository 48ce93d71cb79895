namespace ClientOnly.HUD;

/// <summary>A style under the name by which it is asked for.</summary>
public sealed class DamageTextAnimationItem
{
    public string Key = "";
    public DamageTextAnimation? Setting;
}
