using Scheduler = MVC.Scheduler.Scheduler;

namespace ClientOnly.RoleModule;

/// <summary>A unit that is a single sprite: towers, crystals and the like.</summary>
public sealed class RoleModelWithSpriteRender(Transform parent, ModelData modelData, Action created)
    : RoleModelBody(parent, modelData, created), IRoleModel
{
    private const float FlashAmount = 0.5f;
    private const float FlashFading = 4f;

    private SpriteRenderer? _renderer;
    private float _alpha = 1f;
    private float _flash;
    private float _scale = 1f;

    public bool IsPlaying => false;
    public float Rotation { get; set; }
    public bool Enabled { set => Root.SceneObject.SetActive(value); }

    protected override void BodyCreated(SceneObject body)
    {
        // Sprites stand upright; here they lie on the ground.
        body.Transform.LocalEulerAngles = new(90f, 0f, 0f);
        _renderer = body.GetComponentInChildren<SpriteRenderer>(includeInactive: true);
        if (_renderer == null)
            Log.Error("这个模型应该用 SpriteRenderer: " + ModelData.AssetPath);
        SetAlpha(_alpha);
        SetScale(_scale);
    }

    public void PlayAnimation(string name, float speed)
    {
    }

    public void SetPause(bool pause)
    {
    }

    public void SetAlpha(float value)
    {
        _alpha = value;
        if (_renderer != null)
            _renderer.Color = _renderer.Color with { A = value };
    }

    public void SetScale(float value)
    {
        _scale = value;
        if (Body != null)
            Body.LocalScale = ModelData.DefaultScale.ToFloatVec() * value;
    }

    /// <summary>A hit during a flash makes it last, not shine twice.</summary>
    public void Flash()
    {
        bool isFlashing = _flash > 0f;
        _flash = FlashAmount;
        if (!isFlashing)
            Scheduler.NeverPause.RepeatCall(0f, UpdateFlash);
    }

    private void UpdateFlash(float elapsed)
    {
        _flash -= FlashFading * elapsed;
        if (_flash <= 0f)
            StopFlash();
        else
            _renderer?.SetFloat("_HitEffectBlend", 1f);
    }

    private void StopFlash()
    {
        _flash = 0f;
        Scheduler.NeverPause.CancelCallback(UpdateFlash);
        _renderer?.SetFloat("_HitEffectBlend", 0f);
    }

    public void Reset(ModelData modelData)
    {
        ModelData = modelData;
        StopFlash();
        SetAlpha(1f);
    }

    public override void Destroy()
    {
        StopFlash();
        base.Destroy();
    }
}
