namespace ClientOnly.CommanderSealDungeon;

/// <summary>An arrow of the squad. A new one is hidden until its picture has come.</summary>
public sealed class BulletView : PickupView
{
    private const string AssetPath = "Assets/Res/Effect/Bullet/Arrow1.prefab";

    private readonly TemplateBody _body;
    private bool _isFlying;

    public BulletView(Transform parent) : base("Arrow1", parent, Config.PropLayer)
    {
        InitAudio(false);
        base.Disable();
        _body = new TemplateBody(AssetPath, View, _ => Show());
    }

    public override void Enable()
    {
        _isFlying = true;
        Show();
    }

    public override void Disable()
    {
        _isFlying = false;
        base.Disable();
    }

    protected override void Release() => _body.Release();

    private void Show()
    {
        if (_isFlying && _body?.Body != null)
            base.Enable();
    }
}
