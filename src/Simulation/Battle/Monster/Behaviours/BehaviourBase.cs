using ActionType = CSCommon.WildMonster.Data.MonsterGroupConfig.ActionTypeEnum;

namespace CSCommon.WildMonsterGroupAI;

/// <summary>
/// What a monster group does: it walks about as its row says, and chases and fights a target that a kind of behaviour
/// has chosen. When it gives up, it goes back to where the chase began.
/// </summary>
public abstract partial class BehaviourBase
{
    private const int ChaseRow = 75;

    protected readonly WildMonsterProxy _wildMonsterProxy;
    protected readonly StageProxy _stageProxy;
    private readonly SafeAreaProxy _safeAreaProxy;
    private readonly TroopsAIProxy _troopsAIProxy;
    protected readonly GroupAdapterProxy _groupAdapterProxy;
    private readonly MapProxy _mapProxy;
    private readonly Action<bool, IMovable> _moveEnd;
    private readonly fix _exitFightTime;
    private readonly fix _exitFightSpeed;

    private StateEnum _state;
    private ActionType _actionType;
    private int _wayIndex;
    private fix3[]? _wayPoints;
    private fix[]? _patrolHoldTime;
    private bool _isHold;

    // All the time spent at way points, so later stops are shorter than the table says.
    private fix _holdTime;

    // Where the group stood when it began to fight. It counts as none while its x is 0.
    private fix3 _interruptPoint;

    protected BehaviourBase(WildMonsterGroupAIProxy proxy)
    {
        MiscConfig.Get(ChaseRow, 0, out _exitFightTime);
        MiscConfig.Get(ChaseRow, 1, out _exitFightSpeed);
        _wildMonsterProxy = proxy.RetrieveProxy<WildMonsterProxy>();
        _stageProxy = proxy.RetrieveProxy<StageProxy>();
        _safeAreaProxy = proxy.RetrieveProxy<SafeAreaProxy>();
        _troopsAIProxy = proxy.RetrieveProxy<TroopsAIProxy>();
        _groupAdapterProxy = proxy.RetrieveProxy<GroupAdapterProxy>();
        _mapProxy = proxy.RetrieveProxy<MapProxy>();
        _moveEnd = MoveEnd;
    }

    public enum StateEnum
    {
        /// <summary>Not in use.</summary>
        None = 0,

        Idle = 1,

        /// <summary>Has a target, be it out of reach.</summary>
        Fight = 2,
    }

    /// <summary>The group that behaves; none while the behaviour waits for its next use.</summary>
    public MonsterGroupData Owner { get; protected set; } = null!;

    public MonsterGroupConfig.AttackModeEnum AttackMode => Owner.Config.AttackMode;

    /// <summary>On the way back from a chase.</summary>
    public bool IsTurnBack { get; private set; }

    /// <summary>What the level of a placed item says about it.</summary>
    public fix[]? Parameters { get; set; }

    public StateEnum State
    {
        get => _state;
        set
        {
            _state = value;
            if (Owner != null)
                Owner.BehaviourState = value;
        }
    }

    public virtual void Clear()
    {
        Owner = null!;
        Target = null;
        State = StateEnum.None;
        _wayIndex = 0;
        _wayPoints = null;
        _patrolHoldTime = null;
        _actionType = ActionType.None;
        _interruptPoint = fix3.zero;
        IsTurnBack = _isHold = _isChangedSpeed = false;
        _noFightTime = _speedScale = _holdTime = fix.Zero;
    }

    public virtual void Init(MonsterGroupData owner)
    {
        Clear();
        Owner = owner;
        MonsterGroupConfig config = owner.Config;
        if (config.Speed != fix.Zero)
            _speedScale = _exitFightSpeed / config.Speed;
        _actionType = config.ActionType;
        _wayPoints = config.PatrolWay;
        _patrolHoldTime = config.PatrolHoldTime;
        EnterState(StateEnum.Idle);
    }

    public virtual void Update(fix deltaTime)
    {
        if (_isHold)
        {
            _holdTime += deltaTime;
            if (_holdTime < _patrolHoldTime![_wayIndex])
                return;
            _isHold = false;
            GoToLocation();
        }
        else if (State == StateEnum.Idle && _actionType != ActionType.None && Owner.IsStatic)
        {
            GoToLocation();
        }
    }

    public virtual void EnterState(StateEnum input)
    {
        if (input == State)
            return;
        State = input;
        if (input != StateEnum.Fight)
        {
            GoToLocation();
            return;
        }
        _isHold = false;
        _interruptPoint = Owner.Position;
    }

    /// <summary>A hit keeps a chase alive.</summary>
    public virtual void SomeBoydHitMe(GroupData attacker) => _noFightTime = fix.Zero;

    public virtual void Stop()
    {
        if (Owner == null)
            return;
        CancelTarget();
        _troopsAIProxy.Manager.RemoveAllSelector(Owner);
        _wildMonsterProxy.StopMove(Owner);
        Owner = null!;
    }

    public virtual void SetParameters(fix[] levelDefParameters) => Parameters = levelDefParameters;

    public virtual void PlayAnimation(RoleData? role, string animationName)
    {
        MEventType.AnimationParam.Role = role;
        MEventType.AnimationParam.Name = animationName;
        _troopsAIProxy.DispatchEvent(MEventType.PlayAnimation, MEventType.AnimationParam);
    }

    /// <summary>Back from a chase, or on along the group's way.</summary>
    public virtual void GoToLocation()
    {
        if (!Owner.CanMove)
            return;
        IsTurnBack = false;
        fix3 destination;
        if (_actionType == ActionType.RandomInMap)
        {
            destination = _mapProxy.GetPointInMap(Owner.Radius);
        }
        else if (_actionType == ActionType.RandomInSafeArea)
        {
            destination = _safeAreaProxy.GetPointInSafeArea(Owner.Radius);
        }
        else if (_interruptPoint.x != fix.Zero)
        {
            destination = _interruptPoint;
            IsTurnBack = true;
            _interruptPoint = fix3.zero;
        }
        else
        {
            if (_actionType == ActionType.None || _wayPoints == null)
                return;
            _isHold = false;
            destination = _wayPoints[_wayIndex];
        }
        _wildMonsterProxy.Move(Owner, destination, _moveEnd);
    }

    // Update sends on those who roam. Others who were held on the way back stay on it, and fight no more.
    private void MoveEnd(bool success, IMovable group)
    {
        if (!success || Owner == null)
            return;
        bool wasTurnBack = IsTurnBack;
        if (wasTurnBack)
            ArriveBack();
        if (_actionType == ActionType.None)
        {
            _groupAdapterProxy.FollowFormation(Owner, fix.Zero);
            return;
        }
        if (!wasTurnBack && _wayPoints != null)
        {
            _wayIndex = (_wayIndex + 1) % _wayPoints.Length;
            if (_patrolHoldTime != null)
            {
                _isHold = true;
                return;
            }
        }
        GoToLocation();
    }

    private void ArriveBack()
    {
        IsTurnBack = false;
        if (_isChangedSpeed)
        {
            _isChangedSpeed = false;
            Owner.ChangeSpeed(-_speedScale);
        }
        if (_actionType == ActionType.None)
            Owner.Rotation = fix.Pi + fix.PiOver2;
    }
}
