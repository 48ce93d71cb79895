using System.Numerics;
using CSCommon.WildMonster;
using Ombrel.Kernal;

namespace ClientOnly.TowerDefence;

/// <summary>
/// What a night of tower defence shows besides units and buildings: where the player's hero reaches, which hero is
/// steered, from where monsters come, and what the buildings will yield.
/// </summary>
public sealed partial class TowerDefenceMediator(GameFacade facade, Transform[] layers) : Mediator(facade, layers)
{
    private const string ImgPath = "Assets/Res/Prefab/SpawnIndicator.prefab";
    private const string SlotPrefabPath = "Assets/Res/Prefab/SlotIndicator.prefab";
    private const string AttackRangePrefabPath = "Assets/Res/Effect/AttackRange.prefab";
    private const string ResidueEffectPrefabPath = "Assets/Res/Effect/UI/VX_boom_fire.prefab";
    private const string GoldOrePath = "Assets/Res/Prefab/GoldOre.prefab";
    private const string ArrowHeroPath = "Assets/Res/Prefab/ArrowHero.prefab";
    private const float TickInterval = 0.02f;
    private const int HeroRing = 1655;
    private const int NewTroopEffect = 1448;

    /// <summary>Under the ground: the ring glides there from hero to hero.</summary>
    private const float RingHeight = -15f;

    private const float Same = 9.9999994e-11f;

    private readonly Dictionary<string, ObjectTemplate> _templates = [];
    private MapMediator _mapMediator = null!;
    private BuildingProxy _buildingProxy = null!;
    private TowerDefenceRoomProxy _towerDefenceRoomProxy = null!;
    private TroopsProxy _troopsProxy = null!;
    private StageProxy _stageProxy = null!;
    private RoleMediator _roleMediator = null!;
    private EffectMediator _effectMediator = null!;
    private BuildingMediator _buildingMediator = null!;
    private WildMonsterProxy _wildMonsterProxy = null!;
    private RoleProxy _roleProxy = null!;
    private TowerDefenceLogic.GameStage _gameStage;
    private EffectView? _effectView;
    private Role? _moveEffectToTarget;
    private SceneObject? _arrowHeroObj;

    /// <summary>A wave is being fought.</summary>
    public bool IsFightRound => _gameStage == TowerDefenceLogic.GameStage.Fighting;

    public override void Start()
    {
        _mapMediator = RetrieveMediator<MapMediator>()!;
        _buildingProxy = RetrieveProxy<BuildingProxy>();
        _towerDefenceRoomProxy = RetrieveProxy<TowerDefenceRoomProxy>();
        _troopsProxy = RetrieveProxy<TroopsProxy>();
        _stageProxy = RetrieveProxy<StageProxy>();
        _roleMediator = RetrieveMediator<RoleMediator>()!;
        _effectMediator = RetrieveMediator<EffectMediator>()!;
        _buildingMediator = RetrieveMediator<BuildingMediator>()!;
        _wildMonsterProxy = RetrieveProxy<WildMonsterProxy>();
        _roleProxy = RetrieveProxy<RoleProxy>();
        _ = new PreviewColorHandler(this);
        AddEventListener(MEventType.ShowBuildUpgradeEffect, args => ShowBuildUpgradeEffect(args.GetData<uint>()), 0);
        AddEventListener(MEventType.EnterScene, _ => EnterScene(), 0);
        AddEventListener(MEventType.ExitScene, _ => ExitScene(), 0);
        AddEventListener(MEventType.TowerDefenceEnterRound, TowerDefenceEnterRound, 0);
        AddEventListener(MEventType.CreateTroopDone, args => CreateTroopDone(args.GetData<TroopData>()), 0);
        AddEventListener(MEventType.HeroDie, args => HeroDie(args.GetData<HeroData>()), 0);
        AddEventListener(MEventType.RoleDie, args => _effectMediator.RemoveEffect(ViewOf(args.GetData<RoleData>()), NewTroopEffect), 0);
        AddEventListener(MEventType.UpdateSkillRange, args => UpdateSkillRange(args.GetData<RoleData>()), 0);
        AddEventListener(MEventType.AddTowerDieEffect, args => AddTowerDieEffect(args.GetData<int>()), 0);
        AddEventListener(MEventType.CreateMonsterBuilding, args => OnCreateMonsterBuilding(args.GetData<MonsterData>()), 0);
        AddEventListener(MEventType.SwithTroop, SwithTroop, 0);
        AddIndicatorListeners();
    }

    /// <summary>Shown only at night, hidden at any time.</summary>
    public void SetAttackRange(Role view, bool active)
    {
        if ((active && !_stageProxy.IsNight) || view.Data.AttackData == null || TemplateOf(AttackRangePrefabPath) is not { } template)
            return;
        if (!view.AttackRangeGo.Alive())
        {
            view.AttackRangeGo = template.Instantiate(view.Transform);
            view.AttackRangeGo.SetLayerOfTree(view.Transform.SceneObject.Layer);
        }
        FitRange(view);
        view.AttackRangeGo.SetActive(active);
    }

    private static void FitRange(Role view) =>
        view.AttackRangeGo!.Transform.LocalScale = new Vector3(2f * (float)(view.Data.AttackData?.Distance ?? fix.Zero));

    private ObjectTemplate? TemplateOf(string path) => _templates.GetValueOrDefault(path);

    private Role? ViewOf(RoleData? role) => role == null ? null : _roleMediator.GetRole(role.Id);

    private void EnterScene()
    {
        if (!_stageProxy.TowerDefenceProxy.IsEnabled)
            return;
        Preload(ImgPath, () =>
        {
            if (!_stageProxy.IsNight)
                CreateImg();
        });
        Preload(SlotPrefabPath, CreateWaitingSlots);
        Preload(AttackRangePrefabPath, () =>
        {
            if (_roleMediator.MyRole is { } hero)
                SetAttackRange(hero, true);
        });
        Preload(ResidueEffectPrefabPath, null);
        Preload(GoldOrePath, CreateGoldOreImage);
        Preload(ArrowHeroPath, null);
        RepeatCall(TickInterval, Update);
    }

    private void Preload(string path, Action? loaded) => _mapMediator.PreloadAssets(path, asset =>
    {
        if (asset is not ObjectTemplate template)
            return;
        _templates[path] = template;
        loaded?.Invoke();
    });

    private void ExitScene()
    {
        CancelCallback(Update);
        ClearIndicators();
        foreach (string path in _templates.Keys)
            UnloadAsset(path);
        _templates.Clear();
        _arrowHeroObj = null;
        _goleOreMonsterData = null;
        _lastCoinNum = 0;
    }

    private void Update(float seconds)
    {
        ArrowFlowerHero();
        UpdateIndicators();
        CheckMoveEffectView();
    }

    private void TowerDefenceEnterRound(MEventArgs args)
    {
        MEventType.TowerDefenceEnterRoundClass round = args.GetData<MEventType.TowerDefenceEnterRoundClass>();
        _curRound = round.RoundIndex;
        _gameStage = round.GameStage;
        CreateImg();
        if (_roleMediator.MyRole is not { } hero)
            return;
        if (IsFightRound)
        {
            _effectView = _effectMediator.AddEffect(hero, HeroRing);
            if (_effectView?.Transform is { } ring)
                ring.LocalPosition = new(0f, RingHeight, 0f);
            return;
        }
        _effectMediator.RemoveEffect(hero, HeroRing);
        if (ViewOf(_troopsProxy.ControlTroop?.MainLeader) is { } steered)
            SetAttackRange(steered, false);
    }

    private void UpdateSkillRange(RoleData role)
    {
        if (ViewOf(role) is { } view && view.AttackRangeGo.Alive())
            FitRange(view);
    }

    private void CreateTroopDone(TroopData troop)
    {
        if (ViewOf(troop.MainLeader) is not { } view)
            return;
        _effectMediator.AddEffect(view, NewTroopEffect);
        if (view == _roleMediator.MyRole)
            SetAttackRange(view, true);
    }

    /// <summary>The lead may pass on even when another hero falls: it goes by their order.</summary>
    private void HeroDie(HeroData fallen)
    {
        if (fallen.Group is not TroopData troop)
            return;
        foreach (HeroData hero in troop.Heroes)
            _effectMediator.RemoveEffect(ViewOf(hero), NewTroopEffect);
        _effectMediator.AddEffect(ViewOf(troop.MainLeader), NewTroopEffect);
    }

    private void SwithTroop(MEventArgs args)
    {
        MEventType.SwithTroopClass heroes = args.GetData<MEventType.SwithTroopClass>();
        if (ViewOf(heroes.OriRole) is { } before)
            SetAttackRange(before, false);
        if (ViewOf(heroes.TarRole) is not { } now)
            return;
        SetAttackRange(now, true);
        if (_effectView != null)
            _moveEffectToTarget = now;
    }

    private void CheckMoveEffectView()
    {
        if (_moveEffectToTarget is not { } hero || !hero.Transform.Alive() || _effectView?.Transform is not { } ring)
            return;
        Vector3 way = hero.Transform.Position - ring.Position;
        if (way.LengthSquared() >= Same)
        {
            ring.Position = (ring.Position + way * 0.1f) with { Y = RingHeight };
            return;
        }
        ring.SetParent(hero.Transform);
        ring.LocalPosition = Vector3.Zero;
        _moveEffectToTarget = null;
    }

    /// <summary>Marks the hero that the player steers, where there are several.</summary>
    private void ArrowFlowerHero()
    {
        if (!_stageProxy.IsNight || TemplateOf(ArrowHeroPath) is not { } template || _troopsProxy.ControlTroop is not { MainLeader: { } leader } troop)
            return;
        if ((_roleMediator.GetRole(troop.Id) ?? ViewOf(leader)) is not { } hero)
            return;
        if (!_arrowHeroObj.Alive())
            _arrowHeroObj = template.Instantiate(hero.Transform);
        bool isNeeded = _troopsProxy.Manager.Troops.Count > 1;
        _arrowHeroObj.SetActive(isNeeded);
        if (!isNeeded)
            return;
        if (_arrowHeroObj.Transform.Parent != hero.Transform)
            _arrowHeroObj.Transform.SetParent(hero.Transform);
        _arrowHeroObj.Transform.LocalPosition = new(0f, 0f, 2f);
    }

    private void AddTowerDieEffect(int slotId)
    {
        if (TemplateOf(ResidueEffectPrefabPath) is not { } template
            || _buildingProxy.GetBuildingSlotBySlotId(slotId) is not { } slot
            || _buildingMediator.GetBuildingView(slot.Id) is not { } view)
        {
            return;
        }
        if (!view.ResidueEffect.Alive())
        {
            view.ResidueEffect = template.Instantiate(Layers[0]);
            view.ResidueEffect.Transform.Position = slot.Position.ToFloatVec();
            view.ResidueEffect.Transform.LocalScale = new Vector3(2f);
        }
        view.ResidueEffect.SetActive(true);
    }

    private void ShowBuildUpgradeEffect(uint unitId)
    {
        // Its slot knows what was built: the unit of a tower has the number of a monster.
        if (_roleMediator.GetRole(unitId) is { } view && _buildingProxy.GetBuilding(view.Data.BelongSlotId) is BuildingSlot slot
            && _stageProxy.TowerDefenceProxy.Manager.GetTowerDefenceItemDef(slot.ItemId) is { LevelUpEffectId: not 0 } item)
        {
            _effectMediator.AddEffect(view, item.LevelUpEffectId);
        }
    }
}
