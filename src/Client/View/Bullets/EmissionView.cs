using System.Numerics;

namespace ClientOnly.Emission;

/// <summary>A weapon or mount that floats beside its unit and shoots with it.</summary>
public sealed class EmissionView
{
    /// <summary>The part of the way to its place that it goes in each drawn frame.</summary>
    private const float Approach = 0.2f;

    private const float AttackSpeed = 2f;

    private readonly SceneObject _view;
    private readonly SkillData.MountWeaponInfo _weapon;
    private SceneObject? _body;
    private SpriteSheetRenderer? _spriteSheetRenderer;

    public EmissionView(Transform parent, RoleData owner, SkillData skill, SkillData.MountWeaponInfo weapon)
    {
        Owner = owner;
        Skill = skill;
        _weapon = weapon;
        _view = new SceneObject(weapon.AssetPath, parent) { Layer = parent.SceneObject.Layer };
        _view.SetActive(false);
        AssetsFactory.Instance.LoadAssetAsync(weapon.AssetPath, LoadAssetDone);
    }

    public RoleData Owner { get; }

    public SkillData Skill { get; }

    /// <summary>The size of its unit.</summary>
    public fix ChangeScale { get; set; } = fix.One;

    private Vector3 Position
    {
        get => _view.Transform.Position;
        set => _view.Transform.Position = value with { Y = Utils.GetDepth(Config.BulletLayer, value.Z) };
    }

    /// <summary>Once a drawn frame.</summary>
    public void Update()
    {
        if (!_view.Alive())
            return;
        Position = Vector3.Lerp(Position, Skill.EmissionPosition.ToFloatVec(), Approach);
        if (_body.Alive())
            _body.Transform.EulerAngles = new(0f, MathUtils.RadToDeg(Skill.EmissionRotation), 0f);
        bool looksLeft = (MathUtils.RadToDeg(Owner.Rotation) + 360f) % 360f is >= 90f and < 270f;
        float scale = _weapon.PrefabScale * ChangeScale;
        _view.Transform.LocalScale = new(looksLeft ? -scale : scale, scale, scale);
    }

    public void PlayAnimation(string animationName)
    {
        if (_spriteSheetRenderer.Alive())
            _spriteSheetRenderer.Play(animationName, AttackSpeed);
    }

    public void Destroy()
    {
        if (_body != null)
            AssetsFactory.Instance.UnloadAsset(_weapon.AssetPath);
        else
            AssetsFactory.Instance.CancelLoad(_weapon.AssetPath, LoadAssetDone);
        if (_view.Alive())
            _view.DestroyNow();
    }

    private void LoadAssetDone(object? asset)
    {
        if (asset is not ObjectTemplate template)
            return;
        _body = template.Instantiate(_view.Transform);
        _spriteSheetRenderer = _body.GetComponent<SpriteSheetRenderer>();
        if (_spriteSheetRenderer != null)
        {
            _spriteSheetRenderer.UpdateDirection(0f);
            _spriteSheetRenderer.AnimationEndCallback = PlayAnimationEnd;
        }
        _view.SetActive(true);
        // It appears at its place instead of flying there.
        Position = Skill.EmissionPosition.ToFloatVec();
    }

    private void PlayAnimationEnd(string animationName)
    {
        if (animationName == "attack")
            _spriteSheetRenderer!.Play("idle", 1f);
    }
}
