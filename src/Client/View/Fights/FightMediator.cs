using ClientOnly.Fight.View;
using Ombrel.Kernal;

namespace ClientOnly.Fight;

/// <summary>Gives each attack of the battle a view, which plays it at the attacker and comes back when it is over.</summary>
public sealed class FightMediator(GameFacade facade) : Mediator(facade, [])
{
    // The attacks that each unit shows right now, in the order of their start.
    private readonly Dictionary<RoleData, List<FightBaseView>> _fightUnits = [];
    private readonly ListPool<FightBaseView> _listPool = new();
    private readonly Dictionary<SkillData.FightEnum, Queue<FightBaseView>> _fightUnitCache = [];
    private RoleMediator? _roleMediator;

    /// <summary>What is shown right now, by attacker.</summary>
    internal IReadOnlyDictionary<RoleData, List<FightBaseView>> FightUnits => _fightUnits;

    public override void Start()
    {
        _roleMediator = RetrieveMediator<RoleMediator>();
        AddEventListener(MEventType.Fight, OnFight, 0);
        AddEventListener(MEventType.StopFight, OnStopFight, 0);
        AddEventListener(MEventType.ExitScene, OnExitScene, 0);
    }

    /// <summary>Ends what the unit shows, or what all show, at once.</summary>
    public void StopFight(RoleData? role)
    {
        if (role == null)
        {
            foreach (List<FightBaseView> views in _fightUnits.Values)
                StopAll(views);
            _fightUnits.Clear();
        }
        else if (_fightUnits.Remove(role, out List<FightBaseView>? views))
        {
            StopAll(views);
        }
    }

    /// <summary>A view says that it has shown everything.</summary>
    public void FightEnd(FightBaseView fightUnit)
    {
        RoleData unit = fightUnit.AttackerData;
        if (!_fightUnits.TryGetValue(unit, out List<FightBaseView>? views) || !views.Remove(fightUnit))
            return;
        CollectFightUnit(fightUnit);
        if (views.Count > 0)
            return;
        _fightUnits.Remove(unit);
        _listPool.Release(views);
    }

    private void StopAll(List<FightBaseView> views)
    {
        for (int i = 0; i < views.Count; i++)
        {
            views[i].StopFight();
            CollectFightUnit(views[i]);
        }
        _listPool.Release(views);
    }

    private void CollectFightUnit(FightBaseView fightUnit)
    {
        if (!_fightUnitCache.TryGetValue(fightUnit.Skill.FightType, out Queue<FightBaseView>? free))
            _fightUnitCache.Add(fightUnit.Skill.FightType, free = new Queue<FightBaseView>());
        free.Enqueue(fightUnit);
    }

    private FightBaseView? GetFreeFightUnit(SkillData.FightEnum fightType)
    {
        if (_fightUnitCache.TryGetValue(fightType, out Queue<FightBaseView>? free) && free.TryDequeue(out FightBaseView? view))
            return view;
        view = fightType switch
        {
            SkillData.FightEnum.Normal or SkillData.FightEnum.CombineSoldier => new FightNormalView(),
            SkillData.FightEnum.TyrantsRage => new FightTyrantsRageView(),
            SkillData.FightEnum.MultiHit => new FightMultiHitView(),
            SkillData.FightEnum.Lightning => new FightLightningView(),
            SkillData.FightEnum.ElectricRing => new FightElectricRingView(),
            SkillData.FightEnum.RotateBlade => new FightRotatingBladeView(),
            SkillData.FightEnum.SacrificePets => new FightSacrificePetsView(),
            SkillData.FightEnum.ConnectRoles => new FightConnectRolesView(),
            _ => null,
        };
        view?.Init(this);
        return view;
    }

    private void OnFight(MEventArgs args)
    {
        FightBase fight = args.GetData<FightBase>();
        if (fight.Attacker is not { } unit || _roleMediator?.GetRole(unit.Id) is not { } attacker
            || GetFreeFightUnit(fight.Skill.FightType) is not { } view)
        {
            return;
        }
        if (!_fightUnits.TryGetValue(unit, out List<FightBaseView>? views))
            _fightUnits.Add(unit, views = _listPool.Create());
        views.Add(view);
        view.Begin(attacker, unit, fight);
    }

    private void OnStopFight(MEventArgs args) => StopFight((RoleData?)args.Data);

    private void OnExitScene(MEventArgs args)
    {
        FightStatistics.Statistics.Clear();
        StopFight(null);
        foreach (Queue<FightBaseView> free in _fightUnitCache.Values)
        {
            foreach (FightBaseView view in free)
                view.Destroy();
        }
        _fightUnitCache.Clear();
    }
}
