namespace CSCommon.TroopsAI;

/// <summary>What one troop's AI keeps in mind, and what it knows of the places around.</summary>
public class Blackboard
{
    private const int RandomTries = 5;

    private static readonly fix Angle45 = fix.Half * fix.PiOver2;
    private static readonly fix Angle315 = fix.PiTimes2 - Angle45;

    private readonly SafeAreaProxy _safeAreaProxy;
    private readonly MapProxy _mapProxy;
    private readonly TroopsProxy _troopsProxy;
    private readonly PickUpProxy _pickUpProxy;
    private readonly StageProxy _stageProxy;

    // When and how likely an easier battle's robot lets a player go.
    private readonly fix _dontFightPowerRate;
    private readonly fix _dontFightProbability;
    private readonly fix _dontFightCheckInterval;
    private readonly fix _dontFightValidTime;

    /// <summary>How long a troop at least flees before it strikes back, and the other way round.</summary>
    private readonly fix _attackAndEscapeInterval;

    private readonly Dictionary<StateEnum, fix> _stateTriggerTime = [];
    private fix _elapse;
    private bool _noWayEscape;
    private bool _dontFight;
    private fix _dontFightCheckTime;
    private StateEnum _current;

    public Blackboard(TroopsProxy troopsProxy)
    {
        MiscConfig.Get(125, 0, out _dontFightPowerRate);
        MiscConfig.Get(125, 1, out _dontFightProbability);
        MiscConfig.Get(125, 2, out _dontFightCheckInterval);
        MiscConfig.Get(125, 3, out _dontFightValidTime);
        MiscConfig.Get(26, 2, out _attackAndEscapeInterval);
        _troopsProxy = troopsProxy;
        _safeAreaProxy = troopsProxy.RetrieveProxy<SafeAreaProxy>();
        _mapProxy = troopsProxy.RetrieveProxy<MapProxy>();
        _pickUpProxy = troopsProxy.RetrieveProxy<PickUpProxy>();
        _stageProxy = troopsProxy.RetrieveProxy<StageProxy>();
    }

    public enum StateEnum
    {
        None = 0,
        CounterAttack = 1,
        Escape = 2,
    }

    // The troop goes into a danger for something that lies there.
    public bool PickUpInPoison { get; set; }
    public bool PickUpInSnowstorm { get; set; }
    public bool PickUpInVolcano { get; set; }
    public bool PickUpInMagma { get; set; }

    /// <summary>The safe area has become too small to flee.</summary>
    public bool NoWayEscape => _noWayEscape;

    public GroupData? Target { get; set; }

    /// <summary>The target that the troop may run from.</summary>
    public GroupData? FleeTarget { get; set; }

    /// <summary>Who hit the troop last.</summary>
    public TroopData? CounterTarget { get; set; }

    public void ForgetPickUp() => PickUpInPoison = PickUpInSnowstorm = PickUpInVolcano = PickUpInMagma = false;

    /// <summary>Whether the troop may turn to a state now.</summary>
    public bool ChangeState(StateEnum next) =>
        next == _current || !_stateTriggerTime.TryGetValue(_current, out fix since)
        || _stageProxy.Time - since >= _attackAndEscapeInterval;

    public void SetState(StateEnum state)
    {
        if (state == _current)
            return;
        _current = state;
        _stateTriggerTime[state] = _stageProxy.Time;
    }

    /// <summary>Looks every three seconds whether there is still room to flee.</summary>
    public void Update(fix deltaTime, TroopData owner)
    {
        if (_noWayEscape || _safeAreaProxy.SafeAreaShape is not { } shape)
            return;
        _elapse += deltaTime;
        if (_elapse < MathUtils.Three)
            return;
        _elapse = fix.Zero;
        _noWayEscape = _safeAreaProxy.IsFinals
            || (owner.PickUpWidth >= shape.Size.x * fix.Half && owner.PickUpWidth >= shape.Size.y * fix.Half);
    }

    /// <summary>In battles made easier, a much stronger robot may let the player go.</summary>
    public bool DontFight(TroopData owner)
    {
        if (!_stageProxy.Mode.IsWelfare || _stageProxy.NormalizedTime > _dontFightValidTime)
            return false;
        if (_stageProxy.Time - _dontFightCheckTime < _dontFightCheckInterval)
            return _dontFight;

        _dontFightCheckTime = _stageProxy.Time;
        _dontFight = false;
        bool hasPlayer = false;
        List<TroopData> troops = _troopsProxy.Manager.Troops;
        for (int i = 0; i < troops.Count; i++)
        {
            if (troops[i].IsControlByAI)
                continue;
            if (MathUtils.PowerRatio(owner.Power, troops[i].Power) < _dontFightPowerRate)
                return false;
            hasPlayer = true;
        }
        _dontFight = hasPlayer && _troopsProxy.Random.Random01() < _dontFightProbability;
        return _dontFight;
    }

    public bool DontChase(TroopData owner) => DontFight(owner);

    /// <summary>Whether a way leads towards the enemy. An enemy exactly along an axis counts as none.</summary>
    public static bool HasDanger(fix3 offset, fix3 enemyDirection)
    {
        if (enemyDirection.x == fix.Zero || enemyDirection.z == fix.Zero)
            return false;
        return fix3.Dot(offset.normalized, enemyDirection) > fix.Zero;
    }

    /// <summary>One more step away from the enemy would end in the poison.</summary>
    public bool CloseToPoison(fix3 desiredPoint, fix3 enemyDirection, fix desiredDistance) =>
        !_safeAreaProxy.IsInSafeArea(desiredPoint - enemyDirection * desiredDistance, desiredDistance, false);

    /// <summary>Straight away from the enemy, or else to a side, or else anywhere in the safe area.</summary>
    public fix3 GetSafePoint(TroopData troop, fix3 enemyDirection, fix desiredDistance)
    {
        fix3 position = troop.Position;
        fix3 point = position - enemyDirection * desiredDistance;
        if (_safeAreaProxy.IsInSafeArea(point, troop.Radius, false)
            && (_noWayEscape || !CloseToPoison(point, enemyDirection, troop.PickUpWidth)))
        {
            return point;
        }

        fix heading = fix.Atan2(enemyDirection.z, enemyDirection.x);
        for (int i = 0; i < RandomTries; i++)
        {
            fix angle = heading + _troopsProxy.Random.NextFix(Angle45, Angle315);
            point = new(
                position.x + desiredDistance * fixMath.cos(angle), position.y, position.z + desiredDistance * fixMath.sin(angle));
            if (_safeAreaProxy.IsInSafeArea(point, troop.Radius, false) && _mapProxy.Manager.Current.IsInMap(point, troop.Radius))
                return point;
        }
        return _safeAreaProxy.GetPointInSafeArea(troop.Radius);
    }

    /// <summary>The nearest thing in view that lies neither towards the enemy nor deep in the poison.</summary>
    public IPickUpAble? FindNearestPickUpAble(TroopData owner, fix3 threatDirection, out fix3 targetDirection)
    {
        targetDirection = fix3.zero;
        IPickUpAble? nearest = null;
        fix least = fix.MaxValue;
        fix allowedDepth = _stageProxy.Mode.StageFeature is { PickUpSoldierTimesInPoison: > 0 } ? owner.PickUpWidth : owner.PickUpRadius;
        List<IPickUpAble> found = _pickUpProxy.QueryPickUpAbles(owner, owner.Formation.GetViewRect(owner.Position));
        for (int i = 0; i < found.Count; i++)
        {
            fix3 point = found[i].Position;
            if (!_safeAreaProxy.IsInSafeArea(point, fix.Zero, false) && _safeAreaProxy.GetMinDistance(point) > allowedDepth)
                continue;
            fix3 offset = point - owner.Position;
            if (HasDanger(offset, threatDirection) || (nearest != null && offset.lengthSquared >= least))
                continue;
            nearest = found[i];
            least = offset.lengthSquared;
            targetDirection = offset;
        }
        return nearest;
    }
}
