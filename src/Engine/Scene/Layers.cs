namespace Ombrel.Engine;

/// <summary>The numbers of the named display layers.</summary>
public static class Layers
{
    public static readonly int UI = SceneLayers.ByName(nameof(UI));
    public static readonly int Scene = SceneLayers.ByName(nameof(Scene));
    public static readonly int Terrain = SceneLayers.ByName(nameof(Terrain));
    public static readonly int Invisible = SceneLayers.ByName(nameof(Invisible));
    public static readonly int Effect = SceneLayers.ByName(nameof(Effect));
    public static readonly int UIHideLayer = SceneLayers.ByName(nameof(UIHideLayer));
    public static readonly int Story = SceneLayers.ByName(nameof(Story));
}
