using Ombrel.Kernal;

namespace ClientOnly.TowerDefencePerformance;

/// <summary>
/// Day-time scenes of a tower defence: farmers fetch gold for the city, and new heroes walk from their house to their slot.
/// Both are real units, which is sound only because nobody else computes the day.
/// </summary>
public sealed class PerformanceMediator(GameFacade facade, Transform[] layers) : Mediator(facade, layers)
{
    private const int CoinsConfig = 507;
    private const int FarmerOut = 1670038;
    private const int FarmerHome = 1670039;
    private const float StationDelay = 1f;
    private const float WalkDelay = 0.5f;
    private const float StayTime = 6f;

    private static readonly fix OutSpeed = 3;
    private static readonly fix HomeSpeed = 2.5f;

    private readonly List<SchedulerCallback> _stays = [];
    private readonly List<SchedulerCallback> _walks = [];
    private RoleMediator _roleMediator = null!;
    private RoleProxy _roleProxy = null!;
    private StageProxy _stageProxy = null!;
    private bool _canPlay;
    private int _perFarmer;
    private int _actionCount;
    private int _money;
    private fix3 _city;
    private fix3 _ore;

    public override void Start()
    {
        _roleMediator = RetrieveMediator<RoleMediator>()!;
        _roleProxy = RetrieveProxy<RoleProxy>();
        _stageProxy = RetrieveProxy<StageProxy>();
        MiscConfig.Get(CoinsConfig, 0, out _perFarmer);
        AddEventListener(MEventType.ExitScene, _ => Clear(), -100);
        AddEventListener(MEventType.TowerDefenceEnterRound, _ => EnterRound(), 0);
        AddEventListener(MEventType.MoveToStation, OnMoveToStation, 0);
        AddEventListener(MEventType.DayToNight, _ => Clear(), 0);
    }

    /// <summary>The more the buildings yield, the more farmers are on their way.</summary>
    public void OnAddTowerDefenceCoin(int money)
    {
        if (FindBuilding(TowerDefenceItemDef.BirthPlaceEnum.GoldOre) is not { } ore || _stageProxy.TowerDefenceProxy.MainCity is not { } city)
            return;
        _ore = ore.Position;
        _city = city.Position + (_ore - city.Position) * (fix)0.1f;
        _money = money;
        SendFarmers();
    }

    private MonsterData? FindBuilding(TowerDefenceItemDef.BirthPlaceEnum kind)
    {
        foreach (RoleData role in _roleProxy.Manager.RoleDic.Values)
        {
            if (role is MonsterData building && building.TowerDefenceSubType == kind)
                return building;
        }
        return null;
    }

    private void SendFarmers()
    {
        CancelCallback(SendFarmer);
        Cancel(_stays);
        _actionCount = _perFarmer == 0 ? 0 : _money / _perFarmer;
        if (_actionCount > 0)
            RepeatCall(1f, _actionCount, SendFarmer);
    }

    private void SendFarmer(float seconds) => Walk(
        FarmerOut, OutSpeed, _city, _ore,
        () => Later(_stays, StayTime, () => Walk(FarmerHome, HomeSpeed, _ore, _city, FarmerIsBack)));

    private void FarmerIsBack()
    {
        if (--_actionCount == 0)
            SendFarmers();
    }

    private void Walk(int serialNumber, fix speed, fix3 from, fix3 to, Action arrived)
    {
        if (_roleProxy.AddMonster(serialNumber, 10, 1, true, from, fix.Zero, null) is not { } farmer)
            return;
        farmer.Speed = speed;
        _roleProxy.MoveRole(farmer, to, (_, _) =>
        {
            if (farmer.IsDead)
                return;
            _roleProxy.RoleDie(farmer, true);
            // Leaders are registered as long as their group, and this one has none.
            _roleProxy.RemoveLeader(farmer);
            arrived();
        });
    }

    private void EnterRound()
    {
        _canPlay = false;
        DelayCall(StationDelay, AllowStations);
    }

    private void AllowStations(float seconds) => _canPlay = true;

    private void OnMoveToStation(MEventArgs args)
    {
        MEventType.TowerDefenceMoveToStationClass param = args.GetData<MEventType.TowerDefenceMoveToStationClass>();
        if (!_canPlay || param.Role is not { } hero || _roleMediator.GetRole(hero.Id) is not { } view)
            return;
        hero.Speed = OutSpeed;
        if (FindBuilding(param.BirthPlace) is not { } house)
            return;
        hero.Position = house.Position - new fix3(fix.Zero, fix.Zero, fix.Two);
        view.Position = hero.Position.ToFloatVec();
        // The event's record is filled anew for the next hero.
        fix3 station = param.BuildSlotPosition;
        Later(_walks, WalkDelay, () => _roleProxy.MoveRole(hero, station, (_, _) =>
        {
            if (!hero.IsDead)
                _roleProxy.StopMove(hero, false);
        }));
    }

    private void Later(List<SchedulerCallback> waiting, float seconds, Action call)
    {
        SchedulerCallback entry = null!;
        entry = _ =>
        {
            waiting.Remove(entry);
            call();
        };
        waiting.Add(entry);
        DelayCall(seconds, entry);
    }

    private void Cancel(List<SchedulerCallback> waiting)
    {
        foreach (SchedulerCallback entry in waiting)
            CancelCallback(entry);
        waiting.Clear();
    }

    private void Clear()
    {
        CancelCallback(AllowStations);
        CancelCallback(SendFarmer);
        Cancel(_walks);
        Cancel(_stays);
        _canPlay = false;
        _actionCount = 0;
    }
}
