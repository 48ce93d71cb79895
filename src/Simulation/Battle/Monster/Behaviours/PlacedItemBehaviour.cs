namespace CSCommon.WildMonsterGroupAI;

/// <summary>
/// An item that a player of the tower defence has placed: it acts on the enemy groups that touch it, a number of times,
/// and is gone after that.
/// </summary>
public abstract class PlacedItemBehaviour(WildMonsterGroupAIProxy proxy) : BehaviourBase(proxy)
{
    protected readonly FightProxy _fightProxy = proxy.RetrieveProxy<FightProxy>();
    private readonly BuildingProxy _buildingProxy = proxy.RetrieveProxy<BuildingProxy>();
    private readonly TroopsProxy _troopsProxy = proxy.RetrieveProxy<TroopsProxy>();
    private readonly List<MonsterGroupData> _touchedGroups = [];

    // Cooldown and number of uses stay when another item takes the behaviour over.
    private fix _cooldown = fix.One;
    private int _useCount = 3;
    private fix _lastUseTime;
    private int _curUseCount;
    private bool _enable = true;

    protected bool IsReady => _stageProxy.Time - _lastUseTime >= _cooldown;

    protected bool IsLastUse => _curUseCount >= _useCount;

    /// <summary>What kills the item in the end.</summary>
    protected virtual FightCalculator.DamageType EndDamage => FightCalculator.DamageType.None;

    public override void Init(MonsterGroupData owner)
    {
        base.Init(owner);
        _enable = true;
        _curUseCount = 0;
    }

    public override void Clear()
    {
        base.Clear();
        _lastUseTime = fix.Zero;
        _touchedGroups.Clear();
        _curUseCount = 0;
    }

    /// <summary>The cooldown, 1 for an item that is ready at once, the number of uses; then what the kind of item needs.</summary>
    public override void SetParameters(fix[] levelDefParameters)
    {
        base.SetParameters(levelDefParameters);
        if (levelDefParameters.Length > 0)
            _cooldown = levelDefParameters[0];
        if (levelDefParameters.Length > 1 && fix.FloorToInt(levelDefParameters[1]) == 1)
            _lastUseTime = _stageProxy.Time - _cooldown;
        if (levelDefParameters.Length > 2)
            _useCount = fix.FloorToInt(levelDefParameters[2]);
    }

    public override void Update(fix deltaTime)
    {
        if (!_enable)
            return;
        if (IsLastUse)
        {
            _enable = false;
            if (Owner.MainLeader is { } item)
                Destroy(item);
            return;
        }
        base.Update(deltaTime);
        Work(deltaTime);
    }

    protected abstract void Work(fix deltaTime);

    protected abstract void Act(List<MonsterGroupData> touchedGroups);

    protected virtual void Destroy(RoleData item) => _fightProxy.Calculator.TakeDamage(
        FightCalculator.TakeDamageParams.CreateForTrueDamage(item, fix.MaxValue, null, 0).WithDamageType(EndDamage));

    protected void RestartCooldown() => _lastUseTime = _stageProxy.Time;

    /// <summary>One use, when anybody is there. It counts also when it does nothing to them.</summary>
    protected bool FindTargets()
    {
        _touchedGroups.Clear();
        int camp = CampOfOwner();
        foreach (MonsterGroupData group in _wildMonsterProxy.GetGroupsInRange(Owner.Position, Owner.ColliderRadius))
        {
            if (IsValidTarget(group) && group.Camp != camp)
                _touchedGroups.Add(group);
        }
        return _touchedGroups.Count > 0;
    }

    protected void Use()
    {
        _curUseCount++;
        Act(_touchedGroups);
    }

    private bool IsValidTarget(MonsterGroupData group) => group != Owner && group.MainLeader is { IsDead: false };

    // The camp of the troop whose player has placed the item: the same for everybody who computes the battle.
    private int CampOfOwner()
    {
        uint player = (_buildingProxy.GetBuilding(Owner.MainLeader?.BelongSlotId ?? 0) as BuildingSlot)?.OccupyPlayerUin ?? 0;
        return _troopsProxy.Manager.GetTroopData(player)?.Camp ?? Owner.Camp;
    }
}
