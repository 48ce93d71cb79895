using CSCommon.Box.Data;

namespace ClientOnly.Box;

public sealed class BoxView : PickupView
{
    private readonly TemplateBody _body;

    public BoxView(BoxConfig config, Transform parent) : base(config.AssetName, parent, Config.PropLayer) =>
        _body = new TemplateBody($"Assets/Res/Box/{config.AssetName}.prefab", View);

    protected override void Release() => _body.Release();
}
