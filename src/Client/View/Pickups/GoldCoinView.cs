namespace ClientOnly.UltraRapidFire;

public sealed class GoldCoinView : PickupView
{
    private readonly TemplateBody _body;

    public GoldCoinView(string path, Transform parent) : base("GoldCoin", parent, Config.PropLayer) => _body = new TemplateBody(path, View);

    protected override void Release() => _body.Release();
}
