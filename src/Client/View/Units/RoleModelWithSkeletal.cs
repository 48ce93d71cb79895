using System.Numerics;

namespace ClientOnly.RoleModule;

/// <summary>A unit whose body is made of moving parts. It faces left or right.</summary>
/// <param name="defaultRight">The body looks to the right as it is painted.</param>
public sealed class RoleModelWithSkeletal(
    bool defaultRight, Transform parent, ModelData modelData, Action<string> animationEnter, Action<string> animationEnd, Action created)
    : RoleModelBody(parent, modelData, created), IRoleModel
{
    private SkeletalRenderer? _renderer;
    private RoleModelEffect? _effect;
    private string? _animationName;
    private bool _isSimulatedAnimation;
    private float _alpha = 1f;
    private float _rotation;
    private bool _pause;

    public bool IsPlaying => _renderer is { IsPlaying: true };

    public bool Enabled
    {
        set
        {
            Root.SceneObject.SetActive(value);
            _isSimulatedAnimation &= value;
        }
    }

    public float Rotation
    {
        get => _rotation;
        set
        {
            _rotation = value;
            if (Body == null)
                return;
            bool isRight = value is >= -90f and <= 90f;
            Vector3 scale = ModelData.DefaultScale.ToFloatVec();
            Body.LocalScale = isRight == defaultRight ? scale : scale with { X = -scale.X };
        }
    }

    protected override void BodyCreated(SceneObject body)
    {
        _renderer = body.GetComponent<SkeletalRenderer>();
        if (_renderer == null)
            Log.Error("这个模型应该用 骨骼动画，但实际上他是序列帧动画 " + ModelData.AssetPath);
        else
            _renderer.AnimationEndCallback = animationEnd;
        _effect?.Destroy();
        _effect = new(body.GetComponentsInChildren<Renderer>(includeInactive: true));
        _effect.SetAlpha(_alpha);
        SetPause(_pause);
        Rotation = _rotation;
        // Whoever waits for an animation that began before there was a body gets his end.
        if (!_isSimulatedAnimation)
            return;
        _isSimulatedAnimation = false;
        animationEnd(_animationName!);
    }

    public void PlayAnimation(string name, float speed)
    {
        if (!Root.Alive())
            return;
        _animationName = name;
        _isSimulatedAnimation = _renderer == null;
        animationEnter(name);
        _renderer?.Play(name, RoleActionDefine.IsLoop(name));
    }

    public void SetPause(bool pause)
    {
        _pause = pause;
        _renderer?.SetSpeed(pause ? 0f : 1f);
    }

    public void SetAlpha(float value)
    {
        _alpha = value;
        _effect?.SetAlpha(value);
    }

    public void Flash() => _effect?.Flash(true);

    public void Reset(ModelData modelData)
    {
        ModelData = modelData;
        SetPause(false);
        SetAlpha(1f);
    }

    public override void Destroy()
    {
        _effect?.Destroy();
        _isSimulatedAnimation = false;
        base.Destroy();
    }
}
