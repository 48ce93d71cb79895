using System.Numerics;

namespace ClientOnly.BlackHole;

/// <summary>A piece of gold. It trembles when a hole is too small for it, and shrinks when it is swallowed.</summary>
public sealed class GoldView : PickupView
{
    private const float ShakeDuration = 0.2f;
    private const float ShakeInterval = 1f;
    private const float DevourDuration = 0.8f;

    private readonly TemplateBody _body;
    private float _lastShakeTime = -ShakeInterval;

    public GoldView(GoldConfig kind, Transform parent) : base("Gold", parent, 0f) => _body = new TemplateBody(kind.AssetPath, View, Arrived);

    public override void Enable()
    {
        base.Enable();
        Tweens.KillTarget(View);
    }

    public void Shake()
    {
        if (Clock.UnscaledTime - _lastShakeTime < ShakeInterval)
            return;
        _lastShakeTime = Clock.UnscaledTime;
        Tweens.Punch(View, Vector3.UnitX, ShakeDuration);
    }

    /// <summary>A piece whose picture hasn't come vanishes at once.</summary>
    public void Devour(Action done)
    {
        Action hide = () =>
        {
            Disable();
            done();
        };
        if (_body.Body is not { } body || body.GetComponentInChildren<Renderer>() is not { } picture)
        {
            hide();
            return;
        }
        Vector3 scale = body.Transform.LocalScale;
        Tweens.Scale(body.Transform, Vector3.Zero, DevourDuration);
        Tweens.Value(() => picture.Alpha, alpha => picture.Alpha = alpha, 0f, DevourDuration).SetTarget(View).OnComplete(() =>
        {
            body.Transform.LocalScale = scale;
            picture.Alpha = 1f;
            hide();
        });
    }

    protected override void Release()
    {
        Tweens.KillTarget(View);
        if (_body.Body is { } body)
            Tweens.KillTarget(body.Transform);
        _body.Release();
    }

    private static void Arrived(SceneObject body) =>
        body.GetComponentInChildren<SpriteSheetRenderer>()?.SetColorIndex(Config.BlueCamp);
}
