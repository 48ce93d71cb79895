namespace ClientOnly.HUD;

/// <summary>The pictures of the icons above units.</summary>
public sealed class HudIconBundle : Component
{
    [Stored] public CustomAtlasData? atlas;
    [Stored] public Material? material;
}
