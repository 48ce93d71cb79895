using System.Numerics;

namespace ClientOnly.Bullet.View;

/// <summary>The picture of one bullet. It flies to where the battle has the bullet, and serves another one of its kind later.</summary>
public abstract class BulletBaseView : AudioComponent
{
    private const string AssetPath = "Assets/Res/Effect/Bullet/{0}.prefab";

    private readonly SceneObject _view;
    private readonly string _assetPath;
    private SceneObject? _body;
    private Vector3 _rotation;

    protected BulletBaseView(string assetName, Transform parent)
    {
        InitAudio(false);
        _view = new SceneObject(assetName, parent) { Layer = parent.SceneObject.Layer };
        _view.SetActive(false);
        _assetPath = string.Format(System.Globalization.CultureInfo.InvariantCulture, AssetPath, assetName);
        AssetsFactory.Instance.LoadAssetAsync(_assetPath, LoadAssetDone);
    }

    public BulletData Data { get; private set; } = null!;

    public BulletBase BulletBaseData { get; private set; } = null!;

    /// <summary>The height is its place among what else is drawn.</summary>
    public Vector3 Position
    {
        get => _view.Transform.Position;
        protected set => _view.Transform.Position = value with { Y = Utils.GetDepth(Config.BulletLayer, value.Z) };
    }

    protected float Rotation
    {
        set
        {
            _rotation.Y = -value;
            if (!Data.IgnoreRotation)
                _view.Transform.EulerAngles = _rotation;
        }
    }

    public virtual void Init(BulletData bulletData, BulletBase bulletBase)
    {
        Data = bulletData;
        BulletBaseData = bulletBase;
        Position = bulletData.Position.ToFloatVec();
        UpdateView(bulletBase);
        if (!bulletData.IgnoreRotation)
            Rotation = MathUtils.RadToDeg(bulletData.Rotation);
    }

    /// <summary>Once a drawn frame.</summary>
    public abstract void Update(float dt);

    public virtual void Enable() => _view.SetActive(true);

    public virtual void Disable() => _view.SetActive(false);

    /// <summary>Takes the bullet's size.</summary>
    public void UpdateView(BulletBase bulletBase) =>
        _view.Transform.LocalScale = new((float)Data.BaseScale * (float)(fix.One + bulletBase.RadiusIncMul));

    public void Destroy()
    {
        DestroyAudio();
        if (_body != null)
            AssetsFactory.Instance.UnloadAsset(_assetPath);
        else
            AssetsFactory.Instance.CancelLoad(_assetPath, LoadAssetDone);
        if (_view.Alive())
            _view.DestroyNow();
    }

    /// <summary>At the bullet's own speed, never past it.</summary>
    protected void SyncPosition(float dt)
    {
        Vector3 from = Position with { Y = 0f }, way = Data.Position.ToFloatVec() with { Y = 0f } - from;
        float step = (float)Data.Speed * dt, distance = way.Length();
        Position = distance <= step || distance == 0f ? from + way : from + way * (step / distance);
    }

    protected void LookAlong(Vector3 way) => Rotation = MathF.Atan2(way.Z, way.X) * (180f / MathF.PI);

    private void LoadAssetDone(object? asset)
    {
        if (asset is ObjectTemplate template)
            _body = template.Instantiate(_view.Transform);
    }
}
