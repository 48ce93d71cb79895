using System.Numerics;
using Scheduler = MVC.Scheduler.Scheduler;

namespace ClientOnly.RoleModule;

/// <summary>The usual picture of a unit: a sheet of frames.</summary>
public sealed class RoleModelWithSpriteSheet(
    Transform parent, ModelData modelData, Action<string> animationEnter, Action<string> animationEnd, Action created)
    : RoleModelBody(parent, modelData, created), IRoleModel
{
    private const float FlashStrength = 1.4f;
    private const float FlashFading = 4f;

    private SchedulerCallback? _updateFlash;
    private SpriteSheetRenderer? _renderer;
    private string? _animationName;
    private bool _isSimulatedAnimation;
    private float _animationSpeed = 1f;

    /// <summary>0 while the unit is frozen.</summary>
    private float _actionSpeed = 1f;
    private float _rotation;
    private Vector3 _baseScale = Vector3.One;
    private int _colorIndex;
    private Vector3? _color;
    private float _alpha = 1f;
    private bool _pause;

    public bool IsPlaying => _renderer is { IsPlaying: true };

    public bool Enabled
    {
        set
        {
            if (value)
                return;
            Root.SceneObject.SetActive(false);
            _isSimulatedAnimation = false;
        }
    }

    public float Rotation
    {
        get => _rotation;
        set
        {
            _rotation = value;
            if (Body == null || _renderer == null)
                return;
            float mirror = _renderer.UpdateDirection((value + 360f) % 360f);
            Body.LocalScale = _baseScale with { X = _baseScale.X * mirror };
            Vector3 foot = Foot!.LocalScale;
            Foot.LocalScale = foot with { X = value is > 112.5f or < -112.5f ? -float.Abs(foot.X) : float.Abs(foot.X) };
            Foot1!.LocalEulerAngles = new(0f, -value, 0f);
        }
    }

    protected override void BodyCreated(SceneObject body)
    {
        _renderer = body.GetComponentInChildren<SpriteSheetRenderer>(includeInactive: true);
        UpdateBaseScale();
        if (_renderer == null)
        {
            Log.Error("这个模型应该用 序列帧，但实际上他是骨骼动画 " + ModelData.AssetPath);
        }
        else
        {
            _renderer.SetPause(_pause);
            _renderer.ChangeSpeed(_actionSpeed);
            _renderer.Alpha = _alpha;
            ApplyColor();
            _renderer.AnimationEndCallback = animationEnd;
            _renderer.AnimationEnterCallback = animationEnter;
        }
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
        _animationSpeed = speed;
        if (_renderer != null)
        {
            _renderer.Play(name, speed * _actionSpeed);
            return;
        }
        _isSimulatedAnimation = true;
        animationEnter(name);
    }

    public void ChangeActionSpeed(float time, float speed)
    {
        _actionSpeed = speed;
        _renderer?.ChangeSpeed(_animationSpeed * speed);
        if (time < float.MaxValue)
            DelayCall(time, ResetActionSpeed);
    }

    public void ResetActionSpeed()
    {
        CancelCallback(ResetActionSpeed);
        _actionSpeed = 1f;
        _renderer?.ChangeSpeed(_animationSpeed);
    }

    private void ResetActionSpeed(float elapsed) => ResetActionSpeed();

    /// <summary>The camp's colour, unless the unit has one of its own.</summary>
    public void SetColorIndex(int index)
    {
        _colorIndex = index;
        _renderer?.SetColorIndex(index);
    }

    public void SetColor(float r, float g, float b)
    {
        _color = new(r, g, b);
        _renderer?.SetColor(r, g, b);
    }

    private void ApplyColor()
    {
        if (_color is { } color)
            _renderer!.SetColor(color.X, color.Y, color.Z);
        else
            _renderer!.SetColorIndex(_colorIndex);
    }

    public void SetAlpha(float value)
    {
        _alpha = value;
        if (_renderer != null)
            _renderer.Alpha = value;
    }

    public void SetPause(bool pause)
    {
        _pause = pause;
        _renderer?.SetPause(pause);
    }

    public void Flash()
    {
        if (_renderer is not { Flash: <= 0f })
            return;
        _renderer.Flash = FlashStrength;
        Scheduler.NeverPause.RepeatCall(0f, _updateFlash ??= UpdateFlash);
    }

    private void UpdateFlash(float elapsed)
    {
        if (_renderer.Alive())
            _renderer.Flash -= FlashFading * Clock.DeltaTime;
        if (_renderer is not { Flash: > 0f })
            FlashOff();
    }

    private void FlashOff()
    {
        if (_renderer != null)
            _renderer.Flash = 0f;
        if (_updateFlash != null)
            Scheduler.NeverPause.CancelCallback(_updateFlash);
    }

    public void SetScale(float value)
    {
        UpdateBaseScale();
        Rotation = _rotation;
    }

    private void UpdateBaseScale()
    {
        _baseScale = ModelData.DefaultScale.ToFloatVec() * (float)(fix.One + ModelData.AddScale);
        if (Body != null)
            Body.LocalScale = _baseScale;
    }

    public void Reset(ModelData modelData)
    {
        ModelData = modelData;
        _colorIndex = 0;
        _color = null;
        _pause = false;
        FlashOff();
        SetScale(1f);
        SetAlpha(1f);
        _renderer?.SetPause(false);
        _renderer?.SetColorIndex(0);
    }

    public override void Destroy()
    {
        FlashOff();
        _isSimulatedAnimation = false;
        base.Destroy();
    }
}
