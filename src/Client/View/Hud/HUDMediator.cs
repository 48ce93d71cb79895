using CSCommon.Map;
using Ombrel.Kernal;
using DamageType = MEventType.DamageType;

namespace ClientOnly.HUD;

/// <summary>
/// Shows above the battlefield what happens to units: numbers that rise, stars and icons of buffs. Bars of life are the
/// scripts', who hear here when there is something to show.
/// </summary>
public sealed class HUDMediator(GameFacade facade, Transform[] layers) : Mediator(facade, layers)
{
    public const string HudIconAsset = "Assets/Res/UI/HUD/HudIconBundle.prefab";
    public const string DamageTextSettings = "Assets/Res/Prefab/DamageTextAnimationSettings.prefab";

    // What developers can switch off, a bit each.
    public const byte S_OnShowRoleHpChange = 1;
    public const byte S_OnShowExp = 2;
    public const byte S_OnUpdateHp = 4;
    public const byte S_OnAddHpBar = 8;

    private const int PreAllocatedTexts = 1000;

    public static bool Enabled = true;
    public static byte Switches = byte.MaxValue;

    private static bool _damageTextPreAllocated;

    private readonly DamageTextParser _damageTextParser = new();
    private SceneObject? _damageTextSettingsObj;
    private HudIconHandler? _hudIconHandler;
    private RoleMediator _roleMediator = null!;
    private GroupsMediator _groupsMediator = null!;
    private MapMediator _mapMediator = null!;
    private StageProxy _stageProxy = null!;

    private bool IsSkipped => LogicFrame.SkipView || LogicFrame.DontRender;

    public static void SetSwitch(byte value, bool enable) => Switches = (byte)(enable ? Switches | value : Switches & ~value);

    private static bool IsOn(byte value) => Enabled && (Switches & value) != 0;

    public override void Start()
    {
        _roleMediator = RetrieveMediator<RoleMediator>()!;
        _groupsMediator = RetrieveMediator<GroupsMediator>()!;
        _mapMediator = RetrieveMediator<MapMediator>()!;
        _stageProxy = RetrieveProxy<StageProxy>();
        AddEventListener(MEventType.RemoveRoleFromMap, OnRemoveRoleFromMap, 0);
        AddEventListener(MEventType.ShowRoleHpChange, OnShowRoleHpChange, 0);
        AddEventListener(MEventType.ShowExp, OnShowExp, 0);
        AddEventListener(MEventType.EnterScene, OnEnterScene, 0);
        AddEventListener(MEventType.ExitScene, OnExitScene, 0);
        AddEventListener(MEventType.UpdateHp, OnUpdateHp, 0);
        AddEventListener(MEventType.AddHpBar, OnAddHpBar, 0);
    }

    private void OnEnterScene(MEventArgs args)
    {
        Layers[0].SceneObject.SetActive(true);
        if (_stageProxy.Mode.Holes != null)
            return;
        PreloadAssets();
        if (_damageTextPreAllocated)
            return;
        DamageTextManager.Instance.PreAllocate(PreAllocatedTexts);
        _damageTextPreAllocated = true;
    }

    private void PreloadAssets()
    {
        _mapMediator.PreloadAssets(DamageTextSettings, LoadDamageTextDone);
        _mapMediator.PreloadAssets(HudIconAsset, LoadHudIconAssetDone);
    }

    private void LoadDamageTextDone(object? loaded) =>
        _damageTextSettingsObj = (loaded as ObjectTemplate)?.Instantiate(Layers[1]);

    private void LoadHudIconAssetDone(object? loaded)
    {
        SceneObject? loadedObject = (loaded as ObjectTemplate)?.Instantiate(Layers[1]);
        if (loadedObject?.GetComponent<HudIconBundle>() is not { atlas: not null } bundle)
            return;
        _hudIconHandler = loadedObject.AddComponent<HudIconHandler>();
        _hudIconHandler.Init(bundle, this);
    }

    private void OnExitScene(MEventArgs args)
    {
        if (_hudIconHandler != null)
            UnloadAsset(HudIconAsset);
        _hudIconHandler = null;
        if (_damageTextSettingsObj != null)
            UnloadAsset(DamageTextSettings);
        _damageTextSettingsObj = null;
        Layers[0].SceneObject.SetActive(false);
    }

    // ---- numbers

    private void OnShowRoleHpChange(MEventArgs args)
    {
        if (!IsOn(S_OnShowRoleHpChange) || IsSkipped || _damageTextSettingsObj == null)
            return;
        MEventType.DamageParamClass param = args.GetData<MEventType.DamageParamClass>();
        // A whole troop is immune at times; there is no unit then above which to say it.
        if (param.Target is not { } target || _roleMediator.GetRole(target.Id) is not { } role || StyleOf(param) is not { } style)
            return;
        DamageTextManager.Instance.ShowDamageText(style, _damageTextParser.GetDamageText(param), role.HudWorldPoint, 1f);
    }

    /// <summary>None for a hit that isn't worth a number: one soldier's on another, unless the player watches the victim.</summary>
    private string? StyleOf(MEventType.DamageParamClass param)
    {
        if (param.DamageType is DamageType.Miss or DamageType.CountShield or DamageType.Immunity or DamageType.ImmunitySpeed)
            return "FightNumber";
        if (param.Hp >= 1)
            return "FightNumber_Heal";
        RoleData? attacker = param.Attacker;
        bool isByHero = attacker is { IsHero: true } or { IsSummoned: true };
        bool isSpecial = isByHero || attacker is { InteractType: not InteractType.None } || attacker == param.Target
            || _stageProxy.Mode.IsMainCity(param.Target!);
        if (!isSpecial)
            return param.Target!.Group is { IsObserved: true } ? "FightNumber_Hurt" : null;
        return param.DamageType switch
        {
            DamageType.Skill => "FightNumber_HeroSkill",
            DamageType.Critical => "FightNumber_Critical",
            _ => isByHero ? "FightNumber_HeroAtk" : "FightNumber_SoldierAtk",
        };
    }

    private void OnShowExp(MEventArgs args)
    {
        if (!IsOn(S_OnShowExp) || IsSkipped)
            return;
        MEventType.ExpParamClass param = args.GetData<MEventType.ExpParamClass>();
        if (_groupsMediator.GetGroup(param.Troop!) is { } group)
            DamageTextManager.Instance.ShowDamageText("FightNumber", _damageTextParser.GetDamageText(param), group.HudWorldPoint, 1f);
    }

    // ---- icons and bars

    public void UpdateFollowerStar(Role role, int star) => _hudIconHandler?.UpdateFollowerStar(role, star);

    private static bool ShouldShowHp(RoleData? role) => role is HeroData or MonsterData { ShowHp: true };

    private void OnAddHpBar(MEventArgs args)
    {
        RoleData roleData = args.GetData<RoleData>();
        if (IsOn(S_OnAddHpBar) && ShouldShowHp(roleData) && _roleMediator.GetRole(roleData.Id) is { } role)
            HostLuaBridge.AddHpBar(role);
    }

    private void OnUpdateHp(MEventArgs args)
    {
        RoleData role = args.GetData<RoleData>();
        if (IsOn(S_OnUpdateHp) && ShouldShowHp(role) && role.Group != null)
            HostLuaBridge.UpdateHp(role.Group.Id, role.Id);
    }

    private void OnRemoveRoleFromMap(MEventArgs args)
    {
        RoleData role = args.GetData<RoleData>();
        if (!Enabled)
            return;
        _hudIconHandler?.RemoveRole(role);
        if (ShouldShowHp(role) && role.Group != null)
            HostLuaBridge.RemoveHpBar(role.Group.Id, role.Id);
    }
}
