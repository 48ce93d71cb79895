namespace CSCommon.Troops;

/// <summary>Owns the life of every troop: who joins and leaves it, how it moves, whom it fights, and when it is removed.</summary>
public partial class TroopsProxy(GameFacade facade) : Proxy(facade)
{
    private TroopsManager _manager = null!;
    private GroupAdapterProxy _groupAdapterProxy = null!;
    private PassiveImpactProxy _passiveImpact = null!;
    private RoleProxy _roleProxy = null!;
    private BuffProxy _buffProxy = null!;
    private MotionProxy _motionProxy = null!;
    private SkillProxy _skillProxy = null!;
    private UnitsAIProxy _unitsAIProxy = null!;
    private WildMonsterAIProxy _wildMonsterAI = null!;
    private TroopsAIProxy _troopsAI = null!;
    private SafeAreaProxy _safeArea = null!;
    private SoldierSpawnerProxy _soldierSpawner = null!;
    private PassiveSkillProxy _passiveSkill = null!;
    private StageProxy _stageProxy = null!;
    private EffectProxy _effectProxy = null!;
    private MapProxy _mapProxy = null!;
    private FightProxy _fightProxy = null!;
    private BuildingProxy _buildingProxy = null!;
    private TowerDefenceAIProxy _towerDefenceAIProxy = null!;

    public TroopsManager Manager => _manager;

    public override void Start()
    {
        ReadFightStateTimes();
        _groupAdapterProxy = RetrieveProxy<GroupAdapterProxy>();
        _passiveImpact = RetrieveProxy<PassiveImpactProxy>();
        _roleProxy = RetrieveProxy<RoleProxy>();
        _buffProxy = RetrieveProxy<BuffProxy>();
        _motionProxy = RetrieveProxy<MotionProxy>();
        _skillProxy = RetrieveProxy<SkillProxy>();
        _unitsAIProxy = RetrieveProxy<UnitsAIProxy>();
        _wildMonsterAI = RetrieveProxy<WildMonsterAIProxy>();
        _troopsAI = RetrieveProxy<TroopsAIProxy>();
        _safeArea = RetrieveProxy<SafeAreaProxy>();
        _soldierSpawner = RetrieveProxy<SoldierSpawnerProxy>();
        _passiveSkill = RetrieveProxy<PassiveSkillProxy>();
        _stageProxy = RetrieveProxy<StageProxy>();
        _effectProxy = RetrieveProxy<EffectProxy>();
        _mapProxy = RetrieveProxy<MapProxy>();
        _fightProxy = RetrieveProxy<FightProxy>();
        _buildingProxy = RetrieveProxy<BuildingProxy>();
        _towerDefenceAIProxy = RetrieveProxy<TowerDefenceAIProxy>();
        _manager = new TroopsManager(_stageProxy);
        _chasingTroopHandler = new ChasingTroopHandler(this);
    }

    public override void Clear()
    {
        _manager.Clear();
        _tmpTroops.Clear();
        _controlTroops.Clear();
        _exitFightTimestamp.Clear();
        _skillsWithoutSelector.Clear();
    }

    /// <summary>Walks the troop to a point of the map.</summary>
    /// <returns>False for a troop that can't move now.</returns>
    public bool Move(TroopData troop, fix3 destination, Action<bool, IMovable>? moveEndCallback)
    {
        if (!troop.CanMove)
            return false;
        ExitFightState(troop);
        destination = _mapProxy.Manager.Current.Clamp(destination, troop.Radius);
        MotionProxy.MotionParams move = troop.Move(_motionProxy, destination, moveEndCallback);
        _motionProxy.DispatchEvent(MEventType.MoveGroup, move);
        return true;
    }

    /// <summary>Sends the troop on in a direction until it is stopped.</summary>
    public bool Move(TroopData troop, fix radians)
    {
        if (!troop.CanMove)
            return false;
        ExitFightState(troop);
        var direction = new fix3(fix.FastCos(radians), fix.Zero, fix.FastSin(radians));
        MotionProxy.MotionParams move = troop.Move(_motionProxy, radians, direction);
        _motionProxy.DispatchEvent(MEventType.MoveGroup, move);
        return true;
    }

    /// <summary>Stops the troop and sends its members to their places. In tower defence the main leader moves, not the troop.</summary>
    public void StopMove(TroopData troop)
    {
        bool isStatic = _stageProxy.IsTowerDefence ? troop.MainLeader is { IsStatic: true } : troop.IsStatic;
        if (isStatic)
            return;
        troop.StopMove(_motionProxy);
        _motionProxy.DispatchEvent(MEventType.StopGroup, troop);
        _groupAdapterProxy.FollowFormation(troop, fix.Zero);
    }

    // A troop whose number of members asks for another formation row looks different from then on.
    private void TellFormationChange(TroopData troop, FormationData before)
    {
        if (troop.Formation != before)
            DispatchEvent(MEventType.UpdateFormation, troop);
    }
}
