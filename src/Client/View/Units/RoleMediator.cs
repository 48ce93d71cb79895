using System.Numerics;
using ClientOnly.Movement;
using Ombrel.Kernal;
using Protocol;
using Scheduler = MVC.Scheduler.Scheduler;

namespace ClientOnly.RoleModule;

/// <summary>Keeps a view for every unit on the map, and lets it do what the battle says.</summary>
public sealed partial class RoleMediator(GameFacade facade, Transform[] layers) : Mediator(facade, layers)
{
    /// <summary>The camera sees nothing else while a story shows single units.</summary>
    private const int StoryLayer = 31;

    private const int StoryMask = 1 << StoryLayer;

    private readonly Dictionary<uint, Role> _roleDic = [];
    private readonly List<Role> _disabledRoleList = [];
    private readonly List<Role> _waitShow = [];
    private readonly MotionMediator.MotionParams _moveParams = new();
    private int _otherMask;
    private RoleProxy _roleProxy = null!;
    private GroupAdapterProxy _groupAdapterProxy = null!;
    private MotionMediator _motionMediator = null!;
    private EffectMediator _effectMediator = null!;
    private CameraMediator _cameraMediator = null!;
    private StageProxy _stageProxy = null!;
    private ScaleAndRotateHandle _scaleAndRotateHandle = null!;

    public Dictionary<uint, Role> RoleDic => _roleDic;

    /// <summary>The view of the player's hero.</summary>
    public Role? MyRole => _roleProxy.Manager.MyRole is { } hero ? GetRole(hero.Id) : null;

    private bool IsSkipped => LogicFrame.SkipView || LogicFrame.DontRender;

    public Role? GetRole(uint id) => _roleDic.GetValueOrDefault(id);

    public override void Start()
    {
        _motionMediator = RetrieveMediator<MotionMediator>()!;
        _roleProxy = RetrieveProxy<RoleProxy>();
        _effectMediator = RetrieveMediator<EffectMediator>()!;
        _cameraMediator = RetrieveMediator<CameraMediator>()!;
        _groupAdapterProxy = RetrieveProxy<GroupAdapterProxy>();
        _stageProxy = RetrieveProxy<StageProxy>();
        _scaleAndRotateHandle = new(this);
        // The scripts may choose the player's colour later.
        if (Config.ColorTeam.Count == 0)
            Config.SetColorTeamIndex(0);
        AddListener();
    }

    private void EnterScene(MEventArgs args)
    {
        if (_stageProxy.Mode.Holes != null)
            return;
        Scheduler.NeverPause.RepeatCall(0f, OnTick);
        PreloadLineups();
    }

    /// <summary>Line-ups that enter in the middle of the battle have their bodies at once.</summary>
    private void PreloadLineups()
    {
        var paths = new HashSet<string>();
        foreach (CsPworldPlayer player in _stageProxy.CsPlayers ?? [])
        {
            foreach (CsFormationItem item in player.Info?.Formation.SelectMany(lineup => lineup.FormationItems.Values) ?? [])
            {
                if (item.Hero is not { DefId: not 0, Hero: { SoliderId: not 0 } hero })
                    continue;
                Add(_roleProxy.Manager.GetHeroConfig(item.Hero.DefId));
                Add(_roleProxy.Manager.GetSoldierConfig(hero.SoliderId));
            }
        }
        foreach (string path in paths)
        {
            // The graphics card keeps the picture.
            RetrieveMediator<MapMediator>()?.PreloadAssets(path, loaded =>
            {
                if (loaded != null)
                    UnloadAsset(path);
            });
        }

        void Add(RoleData? unit)
        {
            if (unit?.Model.AssetPath is { Length: > 0 } path)
                paths.Add(path);
        }
    }

    private void ExitScene(MEventArgs args)
    {
        CharacterScale.Instance.Clear();
        Scheduler.NeverPause.CancelCallback(OnTick);
        _waitShow.Clear();
        foreach (Role role in _roleDic.Values)
            role.Destroy();
        _roleDic.Clear();
        foreach (Role role in _disabledRoleList)
            role.Destroy();
        _disabledRoleList.Clear();
        SpriteSheetRenderer.Clear();
        _scaleAndRotateHandle.Clear();
        ShowStoryOnly(false);
    }

    private void ShowStoryOnly(bool isStory)
    {
        if (_cameraMediator.MainCamera is not { } camera || camera.CullingMask == StoryMask == isStory)
            return;
        (camera.CullingMask, _otherMask) = (isStory ? StoryMask : _otherMask, camera.CullingMask);
    }

    private void OnTick(float deltaTime)
    {
        ShowWaitingRoles();
        CharacterScale.Instance.Update(deltaTime);
        _scaleAndRotateHandle.Update(deltaTime);
    }

    private void AddRole(MEventArgs args)
    {
        RoleData roleData = args.GetData<RoleData>();
        Role role = GetUnusedRole(roleData) ?? CreateRole(roleData);
        role.Enable();
        _roleDic[roleData.Id] = role;
        if (_stageProxy.Mode.Holes == null)
        {
            if (IsInScreen(role))
                role.ShowModel();
            else
                _waitShow.Add(role);
        }
        if (ShadowOf(roleData) is not 0 and var shadow)
            _effectMediator.AddEffect(role, shadow);
        DispatchEvent(MEventType.RoleAddedToMap, role);
        HostLuaBridge.RoleAddedToMap(role, roleData.SerialNumber);
    }

    private static int ShadowOf(RoleData roleData) => roleData switch
    {
        HeroData hero => hero.ShadowEffectId,
        MonsterData monster => monster.ShadowEffectId,
        _ => 0,
    };

    private Role? GetUnusedRole(RoleData roleData)
    {
        for (int i = 0; i < _disabledRoleList.Count; i++)
        {
            Role role = _disabledRoleList[i];
            if (role.ActiveSelf || role.SerialNumber != roleData.SerialNumber || role.SkinName != roleData.Model.SkinName)
                continue;
            _disabledRoleList.RemoveAt(i);
            role.InitWithRoleData(roleData);
            return role;
        }
        return null;
    }

    private Role CreateRole(RoleData roleData)
    {
        var role = new Role(roleData, Layers[0].SceneObject.Layer, RoleCreateDone);
        role.Transform.SetParent(Layers[0], keepWorldPlacement: false);
        return role;
    }

    private static void RoleCreateDone(Role role)
    {
    }

    /// <summary>Far outside the picture a unit needs no body yet.</summary>
    private bool IsInScreen(Role role)
    {
        if (IsSkipped)
            return false;
        return _stageProxy.Mode.IsGuideStage || IsNearPicture(role);
    }

    private bool IsNearPicture(Role role)
    {
        if (_cameraMediator.MainCamera is not { } camera)
            return true;
        float reach = 2f * camera.OrthographicSize;
        Vector3 way = camera.Transform.Position - role.Position;
        return float.Abs(way.X) <= reach * camera.Aspect && float.Abs(way.Z) <= reach;
    }

    private void ShowWaitingRoles()
    {
        if (IsSkipped)
            return;
        for (int i = _waitShow.Count - 1; i >= 0; i--)
        {
            Role role = _waitShow[i];
            if (!IsNearPicture(role))
                continue;
            role.ShowModel();
            _waitShow.RemoveAt(i);
        }
    }

    public void ShowRoleFromWaitingList(RoleData roleData)
    {
        if (IsSkipped || _stageProxy.Mode.Holes != null || GetRole(roleData.Id) is not { } role)
            return;
        if (_waitShow.Remove(role))
            role.ShowModel();
    }

    private void RemoveRole(uint id)
    {
        if (GetRole(id) is not { } role)
            return;
        _waitShow.Remove(role);
        HostLuaBridge.RemoveRoleFromMap(role, role.SerialNumber);
        _effectMediator.RemoveEffect(role, false);
        role.StopMove(_motionMediator, false);
        _motionMediator.Stop(role); // the last bit of its way would be the next unit's
        _roleDic.Remove(id);
        if (!_stageProxy.Mode.ReusesUnits)
        {
            role.Destroy();
            return;
        }
        role.Disable();
        _disabledRoleList.Add(role);
    }

    /// <summary>For scripts. Where others play along, only the view goes.</summary>
    public void DestroyRole(uint id)
    {
        if (GetRole(id) is not { } role)
            return;
        _effectMediator.RemoveEffect(role, false);
        _roleDic.Remove(role.Data.Id);
        _waitShow.Remove(role);
        _motionMediator.Stop(role);
        RoleData unit = role.Data;
        role.Destroy();
        if (LogicFrame.IsLocalMode)
            _roleProxy.Unregister(unit);
    }

    public void ShowRole(RoleData roleData)
    {
        if (GetRole(roleData.Id) is not { } role)
            return;
        role.ShowModelForEffect();
        if (role.Data.Group is { } group && (roleData.IsSoldier || roleData.IsHero || group.Camp == _groupAdapterProxy.MyGroup?.Camp))
            role.SetColorIndex(roleData.Group?.Camp ?? group.Camp);
    }

    /// <summary>Whoever sneaks is a shadow to his own camp and gone for the others.</summary>
    public void UpdateRoleStealth(RoleData roleData)
    {
        if (_stageProxy.Mode.Holes != null || roleData.Group is not { } group || GetRole(roleData.Id) is not { } role)
            return;
        bool isOwn = group.Camp == _groupAdapterProxy.MyGroup?.Camp;
        if (isOwn)
            role.SetAlpha(group.IsStealth ? Config.StealthAlpha : 1f);
        else if (group.IsStealth)
            role.HideModelForEffect(true);
        else
            role.ShowModelForEffect();
    }

    public void ChangeRoleModelObjectEnable(uint id, bool enable) => GetRole(id)?.Model.SetAlpha(enable ? 1f : 0f);

    /// <summary>For scripts. The battle's own measures follow only where nobody else plays along.</summary>
    public void ChangeAllHeroScale(float scale)
    {
        foreach (Role role in _roleDic.Values)
        {
            if (role.Data.IsHero)
                ChangeHeroScale(role, scale);
        }
    }

    public void ChangeHeroScale(float scale)
    {
        if (MyRole is { } role)
            ChangeHeroScale(role, scale);
    }

    private void ChangeHeroScale(Role role, float scale)
    {
        role.Model.SetScale(scale);
        if (LogicFrame.IsLocalMode)
            role.Data.Model.ScaleModel(scale);
    }
}
