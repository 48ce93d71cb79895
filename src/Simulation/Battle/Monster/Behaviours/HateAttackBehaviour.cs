/*
 * Runs a wave group in checks, one per CheckInterval, while the base class moves it along its way.
 * A check leaves a fight, finds one through the target selector, or, once the stage's mode reports
 * the end of the way, marches on the main city. A leader with short reach first walks to a random
 * place around the city, and SurroundEnd then sends the group on. EnterState only records the
 * state here, so a fight sets no point to return to.
 */
namespace CSCommon.WildMonsterGroupAI;

/// <summary>A group of a wave: it fights what its leader finds on the way, and at the end of the way marches on the main city.</summary>
public class HateAttackBehaviour : BehaviourBase
{
    private static readonly fix CheckInterval = fix.One;

    /// <summary>Who attacks from farther away needs no place at the city's wall.</summary>
    private static readonly fix LongReach = 5;

    private readonly RoleProxy _roleProxy;
    private readonly Action<bool, IMovable> _surroundEnd;
    private fix _elapse;

    // The next three stay when another group takes the behaviour over.
    private fix _curElapse;
    /// <summary>
    /// True when the march may head straight for the city: the leader has reached its place or
    /// needs none.
    /// </summary>
    private bool _isMoveEnd;
    /// <summary>
    /// True while the leader walks to its place, so later checks don't send it to another random
    /// one.
    /// </summary>
    private bool _isMovingFinal;
    private ITargetSelector? _targetSelect;
    private bool _continueAttack;

    public HateAttackBehaviour(WildMonsterGroupAIProxy proxy) : base(proxy)
    {
        _roleProxy = proxy.RetrieveProxy<RoleProxy>();
        _surroundEnd = SurroundEnd;
    }

    /// <summary>
    /// Call it after Init, which runs Clear and so resets the flag to false.
    /// </summary>
    public void SetContinueAttack(bool configContinueAttack) => _continueAttack = configContinueAttack;

    public override void Init(MonsterGroupData owner)
    {
        // Runs Clear, which recycles the old selector before a new one is made.
        base.Init(owner);
        if (owner.MainLeader?.AttackData is not { } attack)
            return;
        _targetSelect = _stageProxy.TargetSelectorFactory.CreateTargetSelector(attack);
        if (attack.Distance > LongReach)
            _isMoveEnd = true;
    }

    public override void Clear()
    {
        base.Clear();
        _elapse = fix.Zero;
        _stageProxy.TargetSelectorFactory.RecycleTargetSelectors(_targetSelect);
        _targetSelect = null;
        _continueAttack = false;
    }

    public override void EnterState(StateEnum input)
    {
        if (input != State)
            State = input;
    }

    public override void Update(fix deltaTime)
    {
        base.Update(deltaTime);
        _elapse += deltaTime;
        _curElapse += deltaTime;
        if (_elapse < CheckInterval)
            return;
        _elapse -= CheckInterval;
        if (Owner.MainLeader is not { IsFear: false, IsTaunt: false } leader)
            return;
        // The end is excluded: 10 and 15 hold the leader from 10 until just before 15. Fewer than
        // two values mean no stay.
        leader.IsStay = Owner.StayParams is [var from, var to, ..] && from <= _curElapse && _curElapse < to;
        if (State == StateEnum.Fight)
        {
            if (leader.IsStay || leader.Target == null || !_continueAttack)
                LeaveFight(leader);
        }
        else if (!leader.IsStay && !(State == StateEnum.Idle && FindFight(leader)) && _stageProxy.Mode.IsMoveEnd(Owner))
        {
            if (_targetSelect != null)
                _targetSelect.HateCount = fix.Zero;
            ChaseAndFight(deltaTime);
        }
    }

    private bool FindFight(RoleData leader)
    {
        // Only the leader gets this target; the group's Target is left as it is.
        if (_targetSelect?.FindTarget(leader, leader.Position, fix.Zero) is not { } target)
            return false;
        EnterState(StateEnum.Fight);
        leader.Target = target;
        StartFight();
        return true;
    }

    private void LeaveFight(RoleData leader)
    {
        leader.Target = null;
        // Returns early when the group has no Target, as after FindFight, so StopFight must end
        // the fight itself.
        CancelTarget();
        StopFight();
        EnterState(StateEnum.Idle);
    }

    /// <summary>Marches on the main city.</summary>
    public new void ChaseAndFight(fix deltaTime)
    {
        Target = _stageProxy.Mode.MainCity;
        if (Target is not { MainLeader: { } city } || Owner.MainLeader is not { } leader)
            return;
        if (_isMoveEnd)
        {
            MoveToTarget();
            return;
        }
        if (_isMovingFinal)
            return;
        _isMovingFinal = true;
        _roleProxy.MoveRole(leader, CalculateSurroundPosition(city), _surroundEnd);
    }

    private void SurroundEnd(bool success, IMovable leader)
    {
        // Cleared on failure too, so that a later check can try a new place. Owner is null if the
        // behaviour was stopped during the walk.
        _isMovingFinal = false;
        if (!success || Owner == null)
            return;
        MoveToTarget();
        _isMoveEnd = true;
    }

    /// <summary>A place just outside a unit, on any side of it.</summary>
    public fix3 CalculateSurroundPosition(RoleData roleData)
    {
        // A collider radius of 3 gives a circle of 4; a random value of 0.25 then puts the place
        // about 4 along +z.
        fix radius = roleData.Model.ColliderRadius + fix.One;
        fix angle = _stageProxy.Random.Random01() * fix.PiTimes2;
        return roleData.Position + new fix3(radius * fix.FastCos(angle), fix.Zero, radius * fix.FastSin(angle));
    }
}
