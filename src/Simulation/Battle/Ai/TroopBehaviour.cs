/*
 * Drives one troop in battle. Init binds the owner and its settings, then each Update refreshes
 * the Blackboard and runs the tree, unless the troop is paused, dead, stunned or out of control.
 * Hits arrive between updates through the SomeBody and Teammate methods, which leave notes for
 * later decisions instead of changing the target. The chosen target lives in three places, the
 * Blackboard, the manager's lists and the owner, so it should change through SelectTarget and
 * CancelTarget, which keep them in step.
 */
namespace CSCommon.TroopsAI;

/// <summary>The mind of one troop: what it remembers, what it can do, and a tree that decides what comes first.</summary>
public partial class TroopBehaviour
{
    private readonly GroupAdapterProxy _groupAdapterProxy;
    private readonly TroopsAIProxy _troopsAIProxy;
    private readonly TroopsProxy _troopsProxy;
    private readonly SkillProxy _skillProxy;
    private readonly StageProxy _stageProxy;

    private readonly TreasureHandler _treasureHandler;
    private readonly PickUpHandler _pickUpHandler;
    private readonly SpringWaterHandler _springWaterHandler;
    private readonly BarracksHandler _barracksHandler;
    private readonly FleeHandler _fleeHandler;
    private readonly ThreatHandler _threatHandler;
    private readonly ChasingHandler _chasingHandler;
    private readonly AttackHandler _attackHandler;
    private readonly ExitPoisonHandler _exitPoisonHandler;
    private readonly ExitSnowstormHandler _exitSnowstormHandler;
    private readonly ExitVolcanoHandler _exitVolcanoHandler;
    private readonly ExitMagmaHandler _exitMagmaHandler;
    private readonly AssembleConvergeHandler _assembleConvergeHandler;
    private readonly AssembleFightHandler _assembleFightHandler;
    private readonly AssembleSupportHandler _assembleSupportHandler;

    private readonly fix _healThreshold;
    private readonly fix _selectTargetInterval;
    private TroopData? _owner;
    private TroopAIData _aiConfig = null!;
    private fix _lastSelectTime;
    private bool _pause;

    public TroopBehaviour(TroopsAIProxy troopsAIProxy)
    {
        MiscConfig.Get(26, 1, out _selectTargetInterval);
        MiscConfig.Get(44, 0, out _healThreshold);
        _troopsAIProxy = troopsAIProxy;
        _groupAdapterProxy = troopsAIProxy.RetrieveProxy<GroupAdapterProxy>();
        _troopsProxy = troopsAIProxy.RetrieveProxy<TroopsProxy>();
        _skillProxy = troopsAIProxy.RetrieveProxy<SkillProxy>();
        _stageProxy = troopsAIProxy.RetrieveProxy<StageProxy>();
        // Blackboard and the handlers are still null here, so CreateTree must not read them while
        // it builds, only when the tree runs.
        _tree = CreateTree();
        Blackboard = new(_troopsProxy);
        _treasureHandler = new(this, _troopsProxy);
        _pickUpHandler = new(this, _troopsProxy);
        _springWaterHandler = new(this, _troopsProxy);
        _barracksHandler = new(this, _troopsProxy);
        _fleeHandler = new(this, _troopsProxy);
        // Takes the flee handler as an argument, so that one has to exist first.
        _threatHandler = new(this, _troopsProxy, _fleeHandler);
        _chasingHandler = new(this, _troopsProxy);
        _attackHandler = new(this, _troopsProxy);
        _exitPoisonHandler = new(this, _troopsProxy);
        _exitSnowstormHandler = new(this, _troopsProxy);
        _exitVolcanoHandler = new(this, _troopsProxy);
        _exitMagmaHandler = new(this, _troopsProxy);
        _assembleConvergeHandler = new(this, _troopsProxy);
        _assembleFightHandler = new(this, _troopsProxy);
        _assembleSupportHandler = new(this, _troopsProxy);
    }

    public TroopData? Owner => _owner;
    public TroopAIData AIConfig => _aiConfig;
    public Blackboard Blackboard { get; }

    /// <summary>A paused troop drops its target, stands still and waits.</summary>
    public bool Pause
    {
        set
        {
            _pause = value;
            if (!value)
                return;
            // Works although the flag is already set, because CancelTarget does not check it while
            // SelectTarget does. Letting the troop go restores no target; it has to choose again.
            CancelTarget();
            _troopsProxy.StopMove(_owner!);
        }
    }

    public void Init(TroopData owner, TroopAIData troopAIData)
    {
        _owner = owner;
        _aiConfig = troopAIData;
    }

    public void Stop()
    {
        CancelTarget();
        _troopsAIProxy.Manager.RemoveAllSelector(_owner!);
        _troopsProxy.StopMove(_owner!);
        // Goes last, since the calls above need the owner. TroopsAIProxy searches its list by the
        // owner's id, so a stopped behaviour must leave that list before the next search.
        _owner = null;
    }

    public void Update(fix deltaTime)
    {
        if (_pause)
            return;
        // Comes before the check of the owner, so even a stunned troop lets go of a dead target.
        if (Blackboard.Target is { IsDead: true })
            CancelTarget();
        if (_owner is not { IsDead: false, IsStun: false, IsDisableControl: false })
            return;
        Blackboard.Update(deltaTime, _owner);
        _tree.Process();
    }

    /// <summary>
    /// Leaves the old target first, while the Blackboard still names it; otherwise the troop would
    /// stay counted among the old target's attackers. Choosing the same target again also ends the
    /// fight state and moves the troop to the end of that list.
    /// </summary>
    public void SelectTarget(GroupData target)
    {
        if (_pause)
            return;
        LeaveTarget();
        Blackboard.Target = target;
        _troopsAIProxy.Manager.SelectTarget(_owner!, target);
        _owner!.Target = target;
    }

    public void CancelTarget()
    {
        if (!LeaveTarget())
            return;
        Blackboard.Target = null;
        _owner!.Target = null;
    }

    /// <summary>
    /// Undoes the fight state and the manager's entry only. The target fields keep their old value,
    /// so the caller has to overwrite them.
    /// </summary>
    private bool LeaveTarget()
    {
        if (Blackboard.Target is not { } old)
            return false;
        _troopsProxy.ExitFightState(_owner!);
        _troopsAIProxy.Manager.UnselectTarget(_owner!, old);
        return true;
    }

    public void ForceCounter(TroopData? target)
    {
        if (target != null)
            SelectTarget(target);
    }

    /// <summary>A troop that aims at this one has hit a unit of it.</summary>
    public void SomeBodyHitMe(TroopData attacker, RoleData target)
    {
        if (_pause)
            return;
        // Looks at the unit that was hit, not at the whole troop: one weak unit is enough to ask
        // for the heal, and a share equal to the threshold counts.
        if (target.Hp / target.MaxHp <= _healThreshold)
            _skillProxy.UseSkill(_owner!, SkillKinds.Heal);
        // An attacker that the troop is already fighting needs no counter; the same target not yet
        // under attack does.
        bool isFoughtAlready = attacker == Blackboard.Target && _owner!.IsAttacking;
        if (!isFoughtAlready && attacker != target.Group)
            Blackboard.CounterTarget = attacker;
    }

    /// <summary>
    /// HitTroop calls this for the teammates of the troop that was hit, but not when the attacker
    /// is in stealth.
    /// </summary>
    public void SomeBodyHitTeammate(TroopData attacker)
    {
        if (!_pause)
            _assembleSupportHandler.SetTeammateEnemy(attacker);
    }

    /// <summary>
    /// HitTroop calls this for the attacker's teammates, even when the attacker is in stealth.
    /// </summary>
    public void TeammateHitSomeBody(TroopData target)
    {
        if (!_pause)
            _assembleFightHandler.SetTeammateTarget(target);
    }
}
