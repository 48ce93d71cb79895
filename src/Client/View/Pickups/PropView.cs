using CSCommon.Prop.Data;

namespace ClientOnly.Prop;

/// <summary>A drop, with a glow that tells its quality.</summary>
public sealed class PropView : PickupView
{
    private readonly TemplateBody _body;
    private readonly TemplateBody? _qualityEffect;

    public PropView(DropData drop, Transform parent) : base(drop.AssetName, parent, Config.PropLayer)
    {
        _body = new TemplateBody(PathOf(drop.AssetName), View);
        if (drop.Quality > 0)
            _qualityEffect = new TemplateBody(PathOf(drop.Quality.ToString(System.Globalization.CultureInfo.InvariantCulture)), View);
    }

    protected override void Release()
    {
        _body.Release();
        _qualityEffect?.Release();
    }

    private static string PathOf(string name) => $"Assets/Res/Drop/{name}.prefab";
}
