using System.Numerics;
using ClientOnly.SandTable.Data;

namespace ClientOnly.SandTable.View;

/// <summary>An actor: a disc with his hero's head, or a mounted figure while he does something.</summary>
public sealed class ActorView
{
    /// <summary>Of a mounted figure.</summary>
    public const float AvatarRadius = 1.5f;

    private const string AvatarPath = "Assets/Res/Effect/COmbat/Mounted.prefab";
    private const string IconPath = "Assets/Res/Sprite/HeroHandIcon/{0}.png";
    private const string HeroIcon = "_HeroIcon";
    private const float BaseActorIconScale = 0.4f;
    private const int MyOrder = 10;
    private const int OtherOrder = 2;

    private readonly Vector3 _baseScale;

    private readonly SceneObject _rootObject;
    private readonly SpriteRenderer? _spriteRenderer;
    private readonly ActorAnimation _animation;
    private string? _headIcon;
    private bool _isLoadingHeadIcon;
    private TemplateBody? _avatar;
    private int _avatarDir;
    private SceneObject? _arrow;

    public ActorView(Transform parent, ObjectTemplate prefab)
    {
        _rootObject = prefab.Instantiate(parent);
        _baseScale = View.LocalScale;
        if (ActorRadius == 0f)
            ActorRadius = _baseScale.X * BaseActorIconScale;
        _spriteRenderer = _rootObject.GetComponent<SpriteRenderer>();
        _animation = new ActorAnimation(this);
    }

    /// <summary>Of a disc, once there has been one.</summary>
    public static float ActorRadius { get; private set; }

    public ActorData Data { get; private set; } = null!;
    public Transform View => _rootObject.Transform;
    public WayLineView? WayLine => _animation.WayLine;
    public bool IsDying { get; private set; }

    /// <summary>-1 to the left, 1 to the right, 0 at rest.</summary>
    public int AvatarDir => _avatarDir;

    /// <summary>Every actor has a height of his own, so that those who stand together keep their order.</summary>
    public Vector3 Position
    {
        get => View.Position;
        set
        {
            Vector3 place = value with { Y = Data.Id % 1000 * 0.001f };
            View.Position = place;
            if (Avatar is { } avatar)
                avatar.Transform.Position = place;
            if (_arrow.Alive())
                _arrow.Transform.Position = place with { Z = place.Z + (IsAvatarShown ? 3.2f : 2f * ActorRadius + 0.2f) };
        }
    }

    /// <summary>Around the axis of view, in degrees.</summary>
    public float Rotation
    {
        get;
        set
        {
            field = value;
            View.EulerAngles = new(90f, 0f, value);
            if (Avatar is { } avatar)
                avatar.Transform.EulerAngles = new(90f, 0f, value);
        }
    }

    /// <summary>Of the disc and the figure, each against its own size.</summary>
    public float Scale
    {
        get;
        set
        {
            field = value;
            View.LocalScale = _baseScale * value;
            if (Avatar is { } avatar)
                avatar.Transform.LocalScale = new Vector3(_avatarDir < 1 ? -1f : 1f, 1f, 1f) * value;
        }
    } = 1f;

    private SceneObject? Avatar => _avatar?.Body;
    private bool IsAvatarShown => Avatar is { ActiveSelf: true };

    public void SetData(ActorData data)
    {
        Data = data;
        if (_spriteRenderer != null)
            _spriteRenderer.SortingOrder = data.IsMine ? MyOrder : OtherOrder;
        UpdateColor();
        SetIcon();
        SetAvatar();
    }

    public void UpdatePower() => UpdateColor();

    /// <summary>That of his league; the weaker, the paler.</summary>
    public void UpdateColor()
    {
        if (_spriteRenderer != null)
            _spriteRenderer.Color = Data.Color.ToColor().WithAlpha(Data.Power / 100f);
    }

    public void UpdateHeadIcon()
    {
        if (_headIcon != Data.HeadIcon)
            SetIcon();
    }

    public void SetArrow(SceneObject? arrow)
    {
        _arrow = arrow;
        if (arrow != null)
            arrow.Transform.EulerAngles = new(-90f, 0f, 0f);
    }

    public void StopMove(bool disableWayLine) => _animation.Stop(disableWayLine);

    public void Move(WayLineView? wayLine, Vector3 start, Vector3 end, float time)
    {
        StopMove(false);
        _animation.Move(wayLine, start, end, time);
    }

    public void AttackCity(BuildingView city) => _animation.AttackCity(city);

    public void AttackOrDefend(BuildingView city)
    {
        if (IsWaiting(city.Data))
            _animation.WaitingForFighting(city);
        else
            _animation.ActorVsActor(city);
    }

    public bool IsFighting(BuildingView city) => city.Data.State is BuildState.Pvp or BuildState.Pvn && !IsWaiting(city.Data);

    /// <summary>The first of each side fight, the others wait for their turn.</summary>
    public bool IsWaiting(BuildingData city) =>
        !(city.Attackers.Count > 0 && city.Attackers[0] == Data.Id)
        && !(city.Defenders.Count > 0 && city.Defenders[0] == Data.Id)
        && city.DefenderNpc != Data.Id;

    public void Die(Action? callback)
    {
        UpdatePower();
        IsDying = true;
        _animation.Die(() =>
        {
            IsDying = false;
            callback?.Invoke();
        });
    }

    /// <summary>An actor with a figure shows it while he does something, and his disc at rest.</summary>
    public void SwitchAvatar(int dir)
    {
        _avatarDir = dir;
        if (Avatar is not { } avatar)
            return;
        Scale = Scale;
        avatar.SetActive(dir != 0);
        _rootObject.SetActive(dir == 0);
    }

    public void Destroy()
    {
        _animation.Destroy();
        ReleaseIcon();
        ReleaseAvatar();
        if (_arrow.Alive())
            _arrow.DestroyNow();
        _rootObject.DestroyNow();
    }

    private void SetIcon()
    {
        if (!_isLoadingHeadIcon && _headIcon != null && _headIcon == Data.HeadIcon)
            return;
        ReleaseIcon();
        _headIcon = Data.HeadIcon;
        if (_headIcon == null)
            return;
        _isLoadingHeadIcon = true;
        AssetsFactory.Instance.LoadAssetAsync(string.Format(IconPath, _headIcon), LoadIconDone);
    }

    private void LoadIconDone(object? loaded)
    {
        _isLoadingHeadIcon = false;
        if (loaded is Texture texture && _spriteRenderer.Alive())
            _spriteRenderer.OwnMaterial.SetTexture(HeroIcon, texture);
    }

    private void ReleaseIcon()
    {
        if (_headIcon == null)
            return;
        string path = string.Format(IconPath, _headIcon);
        if (_isLoadingHeadIcon)
            AssetsFactory.Instance.CancelLoad(path, LoadIconDone);
        else
            AssetsFactory.Instance.UnloadAsset(path);
        _isLoadingHeadIcon = false;
        _headIcon = null;
    }

    private void SetAvatar()
    {
        if (!Data.HasAvatar)
            ReleaseAvatar();
        else if (_avatar == null)
            _avatar = new TemplateBody(AvatarPath, View.Parent!, AvatarArrived);
        else
            SwitchAvatar(_avatarDir);
    }

    private void AvatarArrived(SceneObject avatar)
    {
        avatar.Transform.Position = View.Position;
        avatar.Transform.EulerAngles = new(90f, 0f, 0f);
        TransformUtils.ChangeLayer(avatar.Transform, Config.LayerScene);
        // On other maps the figure stands in front of its ground; here its height orders it among the others.
        if (avatar.Transform.ChildCount > 0)
            avatar.Transform.Child(0).LocalPosition *= new Vector3(1f, 1f, 0f);
        // When it was there at once, it isn't known yet.
        if (_avatar != null)
            SwitchAvatar(_avatarDir);
    }

    private void ReleaseAvatar()
    {
        if (_avatar == null)
            return;
        SceneObject? avatar = Avatar;
        _avatar.Release();
        _avatar = null;
        if (avatar.Alive())
            avatar.DestroyNow();
        _rootObject.SetActive(true);
    }
}
