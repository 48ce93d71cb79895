/*
 * Once per CheckInterval a group that is not on its way back looks for prey. Idle, it takes one
 * within its alert radius; fighting, it first drops a target that is gone, dead or no longer
 * wanted, and searches again. A check that ends with a target calls ChaseAndFight of the base
 * class, which moves, fights or gives up.
 */
namespace CSCommon.WildMonsterGroupAI;

/// <summary>Attacks whoever comes near.</summary>
public class ActiveBehaviour(WildMonsterGroupAIProxy proxy) : BehaviourBase(proxy)
{
    private static readonly fix CheckInterval = fix.One;

    private readonly List<GroupData> _queryList = [];
    private fix _elapse;

    public override void Clear()
    {
        base.Clear();
        _elapse = fix.Zero;
        _queryList.Clear();
    }

    public override void Update(fix deltaTime)
    {
        base.Update(deltaTime);
        if (IsTurnBack)
            return;
        _elapse += deltaTime;
        if (_elapse < CheckInterval)
            return;
        // The rest is carried over: 1.03 leaves 0.03, and a long frame of 2.5 leaves 1.5, so the
        // next update checks again.
        _elapse -= CheckInterval;
        if (State == StateEnum.Idle)
        {
            if (FindNearestGroup(Owner) is not { } prey)
                return;
            SelectTarget(prey);
            EnterState(StateEnum.Fight);
        }
        else if (State == StateEnum.Fight && (Target is not { IsDead: false } || ShouldChangeTarget(Owner)))
        {
            CancelTarget();
            StopFight();
            if (FindNearestGroup(Owner) is not { } prey)
            {
                // Entering Idle calls GoToLocation, which starts the way back.
                EnterState(StateEnum.Idle);
                return;
            }
            // The state stays Fight, so the point to return to is still where the first chase
            // began.
            SelectTarget(prey);
        }
        // A frame's time for each check: the chase lasts longer than its time says.
        ChaseAndFight(deltaTime);
    }

    public GroupData? FindNearestGroup(MonsterGroupData attacker)
    {
        fix radius = attacker.Config.AlertRadius;
        if (!attacker.Config.AttackAllyFirst)
            return _groupAdapterProxy.FindNearestGroup(false, attacker, attacker.Position, radius);
        if (!_groupAdapterProxy.FindGroups(false, attacker, attacker.Position, radius, _queryList))
            return null;
        // A single find is taken whatever its type. Among several, a monster wins even over a
        // nearer troop.
        return _queryList.Count == 1
            ? _queryList[0]
            : Nearest(attacker, GroupData.TypeEnum.Monster) ?? Nearest(attacker, GroupData.TypeEnum.Troop);
    }

    /// <summary>
    /// True for a missing target too.
    /// </summary>
    public bool ShouldChangeTarget(MonsterGroupData attacker) =>
        attacker.Config.AttackAllyFirst && Target is not { Type: GroupData.TypeEnum.Monster };

    private GroupData? Nearest(MonsterGroupData attacker, int type)
    {
        GroupData? nearest = null;
        fix nearestDistance = fix.MaxValue;
        for (int i = 0; i < _queryList.Count; i++)
        {
            GroupData group = _queryList[i];
            if (group.Type != type)
                continue;
            // Squares order groups as distances do. On a tie the earlier one stays.
            fix distance = (group.Position - attacker.Position).lengthSquared;
            if (nearest != null && distance >= nearestDistance)
                continue;
            nearest = group;
            nearestDistance = distance;
        }
        return nearest;
    }
}
