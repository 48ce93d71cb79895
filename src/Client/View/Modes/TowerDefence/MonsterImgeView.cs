using System.Globalization;
using System.Numerics;

namespace ClientOnly.TowerDefence.View;

/// <summary>Who comes on a way, how many groups, and when.</summary>
internal sealed class MonsterImgeView : IndicatorView
{
    private readonly Animator? _animator;
    private readonly Image? _icon;
    private readonly Transform? _yuan;
    private readonly Label? _numTxt;
    private readonly Transform? _bossEffect;
    private readonly Image? _edge;
    private readonly Transform? _dk;
    private string? _iconPath;
    private bool _hasIcon;

    public MonsterImgeView(ObjectTemplate template, Transform parent) : base(template, parent, Config.PropLayer)
    {
        _animator = Root.SceneObject.GetComponent<Animator>();
        _icon = TransformUtils.GetComponent<Image>(Root, "animatNode/icon");
        _yuan = Root.Find("animatNode/yuan");
        _numTxt = TransformUtils.GetComponent<Label>(Root, "animatNode/dk/numTxt");
        _bossEffect = Root.Find("bossEffect");
        _edge = TransformUtils.GetComponent<Image>(Root, "animatNode/edge");
        _dk = Root.Find("animatNode/dk");
    }

    /// <summary>A single group needs no number.</summary>
    public void SetInfo(TowerDefenceMediator.ImgInfo info)
    {
        if (_numTxt != null)
            _numTxt.Text = info.Count.ToString(CultureInfo.InvariantCulture);
        _dk?.SceneObject.SetActive(info.Count > 1);
        _bossEffect?.SceneObject.SetActive(info.IsBoss);
    }

    public void SetIcon(string? name)
    {
        string? path = string.IsNullOrEmpty(name) ? null : $"Assets/Res/Sprite/MonsterHeadIcon/{name}.png";
        if (path == _iconPath)
            return;
        ReleaseIcon();
        _iconPath = path;
        if (path != null)
            AssetsFactory.Instance.LoadAssetAsync(path, LoadIconDone);
    }

    public void PingPangView() => _animator?.Play("scale");

    public void ShakeView() => _animator?.Play("shake");

    public void SetEdgeFill(float share)
    {
        if (_edge != null)
            _edge.FillAmount = share;
    }

    /// <summary>Turns the pointer to where the monsters come from.</summary>
    public void LookAt(Vector3 target)
    {
        if (_yuan == null)
            return;
        Vector3 way = target - _yuan.Position;
        _yuan.LocalEulerAngles = new(0f, 0f, float.RadiansToDegrees(MathF.Atan2(way.Z, way.X)));
    }

    public override void Destroy()
    {
        ReleaseIcon();
        base.Destroy();
    }

    private void LoadIconDone(object? loaded)
    {
        _hasIcon = loaded != null;
        if (loaded is not Texture texture)
            Log.Error("加载资源失败 LoadTexture2DToImageAsync:" + _iconPath);
        else if (_icon.Alive())
            _icon.Sprite = new Sprite(texture);
    }

    private void ReleaseIcon()
    {
        if (_iconPath == null)
            return;
        if (_hasIcon)
            AssetsFactory.Instance.UnloadAsset(_iconPath);
        else
            AssetsFactory.Instance.CancelLoad(_iconPath, LoadIconDone);
        if (_icon.Alive())
            _icon.Sprite = null;
        _iconPath = null;
        _hasIcon = false;
    }
}
