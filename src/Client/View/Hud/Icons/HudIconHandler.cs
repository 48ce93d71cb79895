using System.Globalization;
using System.Numerics;
using CSCommon.Buff;
using CSCommon.Buff.Data;

namespace ClientOnly.HUD;

/// <summary>Knows which icons units carry, and draws them all at once above the units.</summary>
public sealed class HudIconHandler : Renderer
{
    /// <summary>Turns an icon's plane into the ground.</summary>
    private static readonly Matrix4x4 Ground = new(1, 0, 0, 0, 0, 0, 1, 0, 0, 1, 0, 0, 0, 0, 0, 1);

    private readonly Dictionary<Role, HudIconView> _viewDic = [];
    private readonly Stack<HudIconView> _unused = [];
    private CustomAtlasData _atlas = null!;
    private RoleMediator _roleMediator = null!;
    private CameraMediator _cameraMediator = null!;

    public override Bounds Bounds => new(new(-1e9f), new(1e9f));

    private LogicFrame LogicFrame => _roleMediator.LogicFrame;

    public void Init(HudIconBundle bundle, HUDMediator mediator)
    {
        _atlas = bundle.atlas!;
        SharedMaterial = bundle.material;
        SortingOrder = 1;
        _roleMediator = mediator.RetrieveMediator<RoleMediator>()!;
        _cameraMediator = mediator.RetrieveMediator<CameraMediator>()!;
        _roleMediator.AddEventListener(MEventType.AddBuffIcon, OnAddBuffIcon, 0);
        _roleMediator.AddEventListener(MEventType.RemoveBuffIcon, OnRemoveBuffIcon, 0);
        _roleMediator.AddEventListener(MEventType.LevelUp, OnLevelUp, 0);
        ShowPresentBuffs();
    }

    protected override void OnDestroyed()
    {
        _roleMediator.RemoveEventListener(MEventType.AddBuffIcon, OnAddBuffIcon);
        _roleMediator.RemoveEventListener(MEventType.RemoveBuffIcon, OnRemoveBuffIcon);
        _roleMediator.RemoveEventListener(MEventType.LevelUp, OnLevelUp);
    }

    /// <summary>The battle's troops, and what they carry from the start, are there before the pictures.</summary>
    private void ShowPresentBuffs()
    {
        BuffManager buffs = _roleMediator.RetrieveProxy<BuffProxy>().Manager;
        foreach ((uint id, Role role) in _roleMediator.RoleDic)
        {
            foreach (BuffData buff in buffs.GetBuff(id) ?? [])
            {
                if (buff is { IsShown: true, StatusIcon.Length: > 0 })
                    GetView(role).AddBuffIcon(buff.StatusIcon, _atlas);
            }
        }
    }

    private void OnAddBuffIcon(MEventArgs args)
    {
        MEventType.BuffIconParamClass param = args.GetData<MEventType.BuffIconParamClass>();
        if (!LogicFrame.DontRender && _roleMediator.GetRole(param.Role!.Id) is { } role)
            GetView(role).AddBuffIcon(param.Icon!, _atlas);
    }

    private void OnRemoveBuffIcon(MEventArgs args)
    {
        MEventType.BuffIconParamClass param = args.GetData<MEventType.BuffIconParamClass>();
        if (_roleMediator.GetRole(param.Role!.Id) is { } role && _viewDic.TryGetValue(role, out HudIconView? view))
            view.RemoveBuffIcon(param.Icon!);
    }

    private void OnLevelUp(MEventArgs args)
    {
        TroopData troop = args.GetData<TroopData>();
        if (LogicFrame.DontRender)
            return;
        foreach (RoleData follower in troop.Followers)
            UpdateFollowerStar(_roleMediator.GetRole(follower.Id), troop.Star);
    }

    public void UpdateFollowerStar(Role? role, int star)
    {
        if (role != null && star != 0)
            GetView(role).Star = _atlas.GetSprite(star.ToString(CultureInfo.InvariantCulture));
    }

    internal HudIconView GetView(Role role)
    {
        if (!_viewDic.TryGetValue(role, out HudIconView? view))
            _viewDic.Add(role, view = _unused.Count > 0 ? _unused.Pop() : new());
        return view;
    }

    public void RemoveRole(RoleData roleData)
    {
        if (_roleMediator.GetRole(roleData.Id) is not { } role || !_viewDic.Remove(role, out HudIconView? view))
            return;
        view.Clear();
        _unused.Push(view);
    }

    public override void Draw(WorldPainter painter)
    {
        if (!HUDMediator.Enabled || LogicFrame.SkipView || LogicFrame.DontRender || _cameraMediator.MainCamera is not { } camera)
            return;
        float halfHeight = camera.OrthographicSize, halfWidth = halfHeight * camera.Aspect;
        Vector3 centre = camera.Transform.Position;
        foreach ((Role role, HudIconView view) in _viewDic)
        {
            Vector3 way = role.Position - centre;
            bool isHidden = role.Data.Group is { IsStealth: true } or { IsTransporting: true };
            if (!isHidden && float.Abs(way.X) <= halfWidth && float.Abs(way.Z) <= halfHeight)
                Draw(painter, view, role.HudWorldPoint);
        }
    }

    private void Draw(WorldPainter painter, HudIconView view, Vector3 place)
    {
        Draw(painter, view.Star, place, Vector2.Zero, HudIconView.StarSize);
        for (int i = 0; i < view.BuffCount; i++)
        {
            (Sprite? sprite, Vector2 offset) = view.GetBuffIcon(i);
            Draw(painter, sprite, place, offset, HudIconView.BuffIconSize);
        }
    }

    private void Draw(WorldPainter painter, Sprite? sprite, Vector3 place, Vector2 offset, Vector2 size)
    {
        if (sprite == null)
            return;
        Matrix4x4 matrix = Ground with { Translation = place + new Vector3(offset.X, 0f, offset.Y) };
        painter.AddRect(sprite.Texture, SharedMaterial, matrix, new(-size.X / 2f, 0f, size.X, size.Y), sprite.Uv, uint.MaxValue, Effect);
    }
}
