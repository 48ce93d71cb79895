namespace ClientOnly.Reward;

public sealed class GoldenBeanView : PickupView
{
    private readonly TemplateBody _body;

    public GoldenBeanView(string path, Transform parent) : base("GoldenBean", parent, Config.PropLayer) =>
        _body = new TemplateBody(path, View);

    protected override void Release() => _body.Release();
}
