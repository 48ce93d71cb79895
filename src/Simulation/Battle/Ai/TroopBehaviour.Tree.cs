using NSBehaviourTree;
using static NSBehaviourTree.Node;

namespace CSCommon.TroopsAI;

// What comes first: treasure, dangers on the ground, striking back, the team, threats; only then fighting and picking things up.
public partial class TroopBehaviour
{
    private readonly BehaviourTree _tree;

    private BehaviourTree CreateTree()
    {
        var selectTarget = new Leaf("Select Target", SelectTarget);
        return With(
            new BehaviourTree("Troop AI"),
            With(
                new Selector("Root"),
                new Leaf("Pick Up Treasure", () => _treasureHandler.Execute()),
                new Leaf("Exit Snowstorm", () => _exitSnowstormHandler.Execute()),
                new Leaf("Exit Volcano", () => _exitVolcanoHandler.Execute()),
                new Leaf("Exit Magma", () => _exitMagmaHandler.Execute()),
                new Leaf("Exit Poison Area", () => _exitPoisonHandler.Execute()),
                new Leaf("Counter Target", ShouldCounterTarget),
                new Leaf("Assemble Converge", () => _assembleConvergeHandler.Execute()),
                new Leaf("Assemble Fight", () => _assembleFightHandler.Execute()),
                new Leaf("Assemble Support", () => _assembleSupportHandler.Execute()),
                new Leaf("Escape Threat", EscapeThreat),
                With(
                    new DependencySequence("Fight And Pickup Root", CreateConditions()),
                    With(new Selector("Fight And Pickup"), CreateFight(selectTarget), CreatePickUp(selectTarget)))));
    }

    private BehaviourTree CreateConditions() => With(
        new BehaviourTree(),
        With(
            new Sequence("Prepare Sequence"),
            new Leaf("No Treasure", () => _treasureHandler.NoTreasure()),
            new Leaf("StayInSafeArea", () => _exitPoisonHandler.StayInSafeArea(Blackboard.Target)),
            new Leaf("Not StayInSnowstorm", () => Not(_exitSnowstormHandler.StayInSnowstorm(Blackboard.Target))),
            new Leaf("Not StayInVolcano", () => Not(_exitVolcanoHandler.StayInVolcano(Blackboard.Target))),
            new Leaf("Not StayInMagma", () => Not(_exitMagmaHandler.StayInMagma(Blackboard.Target))),
            new Leaf("No Counter", () => If(Blackboard.CounterTarget is not { IsDead: false })),
            new Leaf("No Assemble Converge", () => _assembleConvergeHandler.NoAssembleConverge()),
            new Leaf("No Assemble Fight", () => _assembleFightHandler.NoAssembleFight(Blackboard.Target)),
            new Leaf("No Assemble Support", () => _assembleSupportHandler.NoAssembleSupport(Blackboard.Target)),
            new Leaf("No Threat", NoThreat)));

    private Sequence CreateFight(Leaf selectTarget) => With(
        new Sequence("Fight"),
        selectTarget,
        With(
            new Selector("Attack Or Flee"),
            With(
                new Loop(
                    "Attack Loop",
                    With(new BehaviourTree("Attack Condition"), new Leaf("Can Attack", () => If(Blackboard.Target is { IsDead: false })))),
                new Leaf("Chase", () => _chasingHandler.Execute(Blackboard.Target)),
                new Leaf("Attack", DoAttack)),
            new Leaf("Flee", Flee)));

    private Loop CreatePickUp(Leaf selectTarget) => With(
        new Loop(
            "Pick Up",
            With(
                new BehaviourTree("Pick Up Condition Tree"),
                With(
                    new Sequence("Pick Up Condition"),
                    new Leaf("No Idle", () => If(!_troopsAIProxy.TestProbability(_aiConfig.Idle))),
                    With(new Inverter("No Enemy"), selectTarget)))),
        With(
            new Selector("Pick up selector"),
            new Leaf("Handle Barracks", () => _barracksHandler.Execute()),
            new Leaf("Pick up", () => _pickUpHandler.Execute()),
            // Has no turn, since picking things up never fails: every client computes it so.
            new Leaf("Handle SpringWater", () => _springWaterHandler.Execute())));

    private static T With<T>(T parent, params Node[] children) where T : Node
    {
        foreach (Node child in children)
            parent.AddChild(child);
        return parent;
    }

    private static StatusEnum If(bool condition) => condition ? StatusEnum.Success : StatusEnum.Failure;

    private static StatusEnum Not(StatusEnum status) => If(status != StatusEnum.Success);

    /// <summary>Never the end of a turn: the tree goes on to its next child at once.</summary>
    private StatusEnum ShouldCounterTarget()
    {
        if (Blackboard.CounterTarget is { IsDead: false } attacker && Blackboard.ChangeState(Blackboard.StateEnum.CounterAttack)
            && _troopsAIProxy.TestProbability(_owner!, _aiConfig.Comprehensive, _aiConfig.Counter, attacker))
        {
            Blackboard.SetState(Blackboard.StateEnum.CounterAttack);
            SelectTarget(attacker);
        }
        Blackboard.CounterTarget = null;
        return StatusEnum.Failure;
    }

    private StatusEnum EscapeThreat()
    {
        StatusEnum status = _threatHandler.Execute();
        return status == StatusEnum.Running && Blackboard.NoWayEscape ? StatusEnum.Failure : status;
    }

    private StatusEnum NoThreat()
    {
        StatusEnum status = _threatHandler.NoThreat();
        if (status == StatusEnum.Success || Blackboard.NoWayEscape)
            return StatusEnum.Success;
        CancelTarget();
        return status;
    }

    /// <summary>What an attack that didn't end well leaves as the target to flee from stays so.</summary>
    private StatusEnum DoAttack()
    {
        Blackboard.FleeTarget = Blackboard.Target;
        StatusEnum status = _attackHandler.Execute(Blackboard.Target);
        if (status == StatusEnum.Success)
            Blackboard.FleeTarget = null;
        return status;
    }

    private StatusEnum Flee()
    {
        StatusEnum status = _fleeHandler.Execute(Blackboard.FleeTarget);
        return Blackboard.NoWayEscape ? StatusEnum.Success : status;
    }

    private StatusEnum SelectTarget()
    {
        if (Blackboard.DontFight(_owner!))
            return StatusEnum.Failure;
        if (Blackboard.Target is { IsDead: false })
            return StatusEnum.Success;
        if (!Blackboard.NoWayEscape && _stageProxy.Time - _lastSelectTime < _selectTargetInterval)
            return StatusEnum.Failure;
        _lastSelectTime = _stageProxy.Time;
        if (FindNearestGroup() is not { } candidate)
            return StatusEnum.Failure;
        if (Wants(candidate))
            SelectTarget(candidate);
        return If(Blackboard.Target != null);
    }

    private bool Wants(GroupData candidate) =>
        Blackboard.NoWayEscape
        || _troopsAIProxy.TestProbability(_owner!, _aiConfig.Comprehensive, _aiConfig.Select, candidate, true)
        || (_springWaterHandler.IsStayInSpringWater && candidate.Target == _owner);

    private GroupData? FindNearestGroup() => _stageProxy.Mode.FindTarget(_owner!, out GroupData? target)
        ? target
        : _groupAdapterProxy.FindNearestGroup(false, _owner!, _owner!.Position, _owner.Formation.ChaseRadius);
}
