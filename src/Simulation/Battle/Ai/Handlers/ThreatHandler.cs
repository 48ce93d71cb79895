/*
 * Looks for threatening enemies within the alert distance and turns them into one direction to run
 * from. NoThreat refreshes and reports the verdict, with Failure meaning danger; Execute then acts
 * on it and leaves the movement to FleeHandler. Execute calls NoThreat again, but within the
 * interval that returns the stored verdict, unless the state forbids fleeing.
 */
using static NSBehaviourTree.Node;

namespace CSCommon.TroopsAI;

/// <summary>Watches the enemies around and runs from those that threaten the troop.</summary>
public class ThreatHandler : TroopHandler
{
    private readonly fix _checkInterval;
    private readonly GroupAdapterProxy _groupAdapterProxy;
    private readonly TroopsAIProxy _troopsAIProxy;
    private readonly PropProxy _propProxy;
    private readonly SkillProxy _skillProxy;
    private readonly FleeHandler _fleeHandler;
    private readonly List<GroupData> _queryList = [];
    private bool _hasThreat;
    private fix3 _threatDirection;
    private fix _lastCheckTime;

    public ThreatHandler(TroopBehaviour behaviour, TroopsProxy troopsProxy, FleeHandler fleeHandler) : base(behaviour, troopsProxy)
    {
        MiscConfig.Get(26, 0, out _checkInterval);
        _groupAdapterProxy = troopsProxy.RetrieveProxy<GroupAdapterProxy>();
        _troopsAIProxy = troopsProxy.RetrieveProxy<TroopsAIProxy>();
        _propProxy = troopsProxy.RetrieveProxy<PropProxy>();
        _skillProxy = troopsProxy.RetrieveProxy<SkillProxy>();
        _fleeHandler = fleeHandler;
    }

    public StatusEnum NoThreat()
    {
        // Under threat the surroundings are checked every second, otherwise at the configured
        // interval. If the blackboard refuses the change to Escape, the time isn't updated, so the
        // next call tries again.
        if (Time - _lastCheckTime >= (_hasThreat ? fix.One : _checkInterval))
        {
            // Who has just turned to strike back isn't frightened yet.
            if (!Blackboard.ChangeState(Blackboard.StateEnum.Escape))
                return StatusEnum.Success;
            _lastCheckTime = Time;
            bool before = _hasThreat;
            _threatDirection = FindThreat();
            _hasThreat = _threatDirection.x != fix.Zero || _threatDirection.z != fix.Zero;
            // The state is set only when a threat first appears, not at each check that confirms
            // it.
            if (_hasThreat && !before)
                Blackboard.SetState(Blackboard.StateEnum.Escape);
        }
        return _hasThreat ? StatusEnum.Failure : StatusEnum.Success;
    }

    // Threats from opposite sides cancel out.
    private fix3 FindThreat()
    {
        fix3 direction = fix3.zero;
        if (!_groupAdapterProxy.FindGroups(false, Owner, Owner.Position, Owner.Formation.AlertDistance, _queryList))
            return direction;
        for (int i = 0; i < _queryList.Count; i++)
        {
            GroupData group = _queryList[i];
            // In a fight, the troop's own target and groups that aim at someone else are no reason
            // to run.
            if (Owner.IsAttacking && (group == Owner.Target || group.Target != Owner))
                continue;
            // Each group gets its own probability test, so the same surroundings can give another
            // verdict at the next check.
            if (!IsActive(group) || !_troopsAIProxy.TestProbability(Owner, Config.Comprehensive, Config.Threat, group, false))
                continue;
            direction += DirectionTo(group);
        }
        return direction.normalized;
    }

    /// <summary>Monsters that only defend themselves threaten nobody.</summary>
    internal static bool IsActive(GroupData group) =>
        group is not MonsterGroupData { Config.AttackMode: not MonsterGroupConfig.AttackModeEnum.Active };

    public StatusEnum Execute()
    {
        if (!_hasThreat || NoThreat() == StatusEnum.Success)
            return StatusEnum.Failure;
        // Props and skills are spent only when somebody is locked on to the troop; otherwise it
        // just moves away.
        if (_troopsAIProxy.Manager.AnyBodyLockMe(Owner))
        {
            _propProxy.UseShortcut(Owner, DropData.UsageEnum.ChasingOrEscape);
            _skillProxy.UseSkill(Owner, SkillKinds.Escape);
        }
        _fleeHandler.EscapeAndPickup(_threatDirection, Owner.PickUpWidth);
        return StatusEnum.Running;
    }
}
