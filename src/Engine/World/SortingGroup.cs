namespace Ombrel.Engine;

/// <summary>Everything below it is sorted among itself and then drawn as one item. The outermost group counts.</summary>
public sealed class SortingGroup : Component
{
    [Stored] public int SortingOrder { get; set; }

    public int SortingLayer { get; set; }

    [Stored]
    public string SortingLayerName
    {
        get => SortingLayers.NameOf(SortingLayer);
        set => SortingLayer = SortingLayers.NumberOf(value);
    }

    private protected override void OnRunningChanged(bool running) =>
        SceneObject.SortingGroup = running ? this : null;

    internal static SortingGroup? Around(Renderer renderer)
    {
        SortingGroup? outermost = null;
        for (Transform? node = renderer.Transform; node != null; node = node.Parent)
            outermost = node.SceneObject.SortingGroup ?? outermost;
        return outermost;
    }
}
