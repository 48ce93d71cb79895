using System.Numerics;
using ClientOnly.Movement;
using Scheduler = MVC.Scheduler.Scheduler;

namespace ClientOnly.RoleModule;

/// <summary>A unit as it is seen: its place, its picture and its animations. A view that is free serves the next unit of its kind.</summary>
public sealed partial class Role : AudioComponent, IMovable, IView
{
    private const float FadeTime = 0.9f;
    private const float FlashInterval = 1f;

    private readonly SceneObject _gameObject;
    private readonly IRoleModel _model;
    private readonly RoleStateMachine _stateMachine;
    private readonly Action<Role> _roleCreateDone;
    private readonly SchedulerCallback _fade;
    private bool _isViceHero;
    private bool _isHiddenForEffect;
    private float _scale = 1f;
    private float _followerScale = 1f;
    private float _depth;
    private float _alpha = 1f;
    private float _nextFlash;

    public Role(RoleData roleData, int layer, Action<Role> roleCreateDone)
    {
        Data = roleData;
        _roleCreateDone = roleCreateDone;
        _moveDone = MoveEnd;
        _fade = Fade;
        SerialNumber = roleData.SerialNumber;
        SkinName = roleData.Model.SkinName;
        _depth = roleData.Depth;
        _gameObject = new SceneObject(NameOf(roleData)) { Layer = layer };
        InitAudio(false);
        Transform = _gameObject.Transform;
        _model = CreateModel(Transform, roleData.Model);
        Position = RealPosition;
        SyncRotation();
        _stateMachine = new(this, _model);
        Reset();
    }

    /// <summary>What the view was made for: it serves units of the same kind and look only.</summary>
    public int SerialNumber { get; }

    public string? SkinName { get; }

    public RoleData Data { get; private set; }
    public IRoleModel Model => _model;
    public Transform Transform { get; }
    public Transform Foot => _model.Foot ?? Transform;
    public Transform Foot1 => _model.Foot1 ?? Transform;
    public bool IsObserved => Data.Group is { IsObserved: true };
    public float JumpHeight { get; set; }

    /// <summary>Told when the unit begins to die.</summary>
    public Action<Role>? DeathCallback { private get; set; }

    // Marks of a mode's view around the unit.
    public SceneObject? AttackRangeGo { get; set; }
    public SceneObject? PreviewAttackRangeGo { get; set; }

    public bool ActiveSelf => _gameObject.Alive() && _gameObject.ActiveSelf;
    public bool IsLoadingModel => _model.IsLoadingModel;
    public bool IsModeHidden => !_isHiddenForEffect && _model.IsHidden;

    private static string NameOf(RoleData role) => $"{role.Name}({role.Id})";

    private IRoleModel CreateModel(Transform parent, ModelData model)
    {
        string path = model.AssetPath ?? "";
        if (path.EndsWith("_sr.prefab", StringComparison.Ordinal))
            return new RoleModelWithSpriteRender(parent, model, ModelCreateDone);
        if (path.EndsWith("_sk.prefab", StringComparison.Ordinal))
            return new RoleModelWithSkeletal(true, parent, model, AnimationEnter, AnimationEnd, ModelCreateDone);
        if (path.Contains("/COmbat", StringComparison.Ordinal))
            return new RoleModelWithEffect(parent, model, ModelCreateDone);
        return new RoleModelWithSpriteSheet(parent, model, AnimationEnter, AnimationEnd, ModelCreateDone);
    }

    private void ModelCreateDone()
    {
        if (Data.IsDead)
        {
            Any(true);
            Death(null);
        }
        else
        {
            _stateMachine.Update();
        }
        _roleCreateDone(this);
    }

    private void Reset()
    {
        _isHiddenForEffect = false;
        IsStatic = true;
        _isViceHero = false;
        _depth = 0f;
        _scale = 1f;
        ScaleBeforeAttack = null;
        _followerScale = 1f;
    }

    /// <summary>Serves another unit of the same kind and look.</summary>
    public void InitWithRoleData(RoleData roleData)
    {
        Data = roleData;
        StopFade();
        _gameObject.SetActive(true);
        Position = RealPosition;
        Transform.LocalScale = Vector3.One;
        Transform.LocalEulerAngles = Vector3.Zero;
        _gameObject.Name = NameOf(roleData);
        SyncRotation();
        _model.Reset(roleData.Model);
        Reset();
        AttackRangeGo?.SetActive(false);
        PreviewAttackRangeGo?.SetActive(false);
        for (int i = 0; i < _model.Head!.ChildCount; i++)
            _model.Head.Child(i).SceneObject.SetActive(false);
        if (roleData.IsSummoned)
            SetColor(0f, 0f, 1f);
    }

    public void Enable()
    {
        _model.Enabled = true;
        Any(false);
    }

    public void Disable()
    {
        if (!ActiveSelf)
            return;
        StopFade();
        _model.Enabled = false;
        StopAudio();
        _gameObject.SetActive(false);
        _stateMachine.Exit();
    }

    public void Destroy()
    {
        DestroyAudio();
        Disable();
        _model.Destroy();
        if (_gameObject.Alive())
            _gameObject.DestroyNow();
    }

    public void ReloadModel() => _model.ReloadModel();

    public void HideModel(bool highFrequency) => _model.Hide(highFrequency);

    public void ShowModel()
    {
        if (_model.Show())
            _stateMachine.Update();
    }

    public void HideModelForEffect(bool highFrequency)
    {
        _isHiddenForEffect = true;
        _gameObject.SetActive(false);
    }

    public void ShowModelForEffect()
    {
        if (!_gameObject.Alive())
            return;
        _isHiddenForEffect = false;
        if (_gameObject.ActiveSelf)
            return;
        _gameObject.SetActive(true);
        _stateMachine.Update(); // a picture that wakes is idle
    }

    // ---- the look

    public void SetAlpha(float value) => _model.SetAlpha(_alpha = value);

    /// <summary>Who is hit all the time isn't white all the time.</summary>
    public void Flash()
    {
        if (Clock.UnscaledTime < _nextFlash)
            return;
        _nextFlash = Clock.UnscaledTime + FlashInterval;
        _model.Flash();
    }

    public void SetPause(bool pause) => _model.SetPause(pause);

    public void SetColorIndex(int index) => (_model as RoleModelWithSpriteSheet)?.SetColorIndex(index);

    public void SetColor(float r, float g, float b) => (_model as RoleModelWithSpriteSheet)?.SetColor(r, g, b);

    /// <summary>The size of the body alone.</summary>
    public void SetScale(float value) => _model.SetScale(value);

    public float Scale
    {
        get => _scale;
        set => UpdateRoleScale(value);
    }

    /// <summary>The size that the unit has again after the attack that changes it; none without one.</summary>
    public float? ScaleBeforeAttack { get; set; }

    public bool IsViceHero
    {
        get => _isViceHero;
        set
        {
            _isViceHero = value;
            UpdateRoleScale(_scale);
        }
    }

    public void UpdateRoleScale(float value)
    {
        _scale = value;
        Transform.LocalScale = new(_scale * (_isViceHero ? Config.ViceHeroScale : _followerScale));
    }

    public void SetFollowerScale(float scale)
    {
        _followerScale = scale;
        Transform.LocalScale = new(_scale * scale);
    }

    /// <summary>Where the interface shows the unit's bar.</summary>
    public Vector3 HudWorldPoint => Transform.Alive() ? Transform.Position + new Vector3(0f, 0f, Data.Model.HudHeight) : default;

    public Vector3 HudUIPoint => HUDBinder.GetHUDPoint(HudWorldPoint);

    private void StartFade()
    {
        _alpha = 1f;
        Scheduler.Instance.RepeatCall(0f, _fade);
    }

    private void Fade(float elapsed)
    {
        SetAlpha(float.Max(_alpha - elapsed / FadeTime, 0f));
        if (_alpha <= 0f)
            Scheduler.Instance.CancelCallback(_fade);
    }

    // The next unit in this view must not go on fading.
    private void StopFade()
    {
        Scheduler.Instance.CancelCallback(_fade);
        SetAlpha(1f);
    }
}
