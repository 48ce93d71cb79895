/*
 * Makes the periodic decisions of a troop that has a living target. Execute first tests fleeing,
 * then a change of target, and only if neither happens and the troop is attacking does it use
 * props and pass skills to the units' AI. Failure is returned only for fleeing; a call that comes
 * too early or finds no living target gives Success. Two clocks pace this: _lastCheckTime for the
 * whole decision and the slower _lastSwitchTime for changing targets.
 */
using Protocol;
using static NSBehaviourTree.Node;

namespace CSCommon.TroopsAI;

/// <summary>Within reach of the target: flee, turn to another enemy, or choose the skills to use.</summary>
public class AttackHandler(TroopBehaviour behaviour, TroopsProxy troopsProxy) : TroopHandler(behaviour, troopsProxy)
{
    private static readonly fix CheckInterval = MathUtils.Two;
    private static readonly fix CheckIntervalForPlayer = fix.Half;
    private static readonly fix SwitchInterval = 5;

    private readonly GroupAdapterProxy _groupAdapterProxy = troopsProxy.RetrieveProxy<GroupAdapterProxy>();
    private readonly TroopsAIProxy _troopsAIProxy = troopsProxy.RetrieveProxy<TroopsAIProxy>();
    private readonly SkillProxy _skillProxy = troopsProxy.RetrieveProxy<SkillProxy>();
    private readonly PropProxy _propProxy = troopsProxy.RetrieveProxy<PropProxy>();
    private readonly UnitsAIProxy _unitsAIProxy = troopsProxy.RetrieveProxy<UnitsAIProxy>();
    private readonly List<GroupData> _queryList = [];
    private readonly List<SkillData> _skillList = [];
    private fix _lastCheckTime;
    private fix _lastSwitchTime;

    public StatusEnum Execute(GroupData? target)
    {
        if (target is not { IsDead: false })
            return StatusEnum.Success;
        // The wait binds only a troop that is attacking; before that, each call decides. A robot
        // that decided at 10 s does so again at 12 s, a player on automatic at 10.5 s.
        if (Time - _lastCheckTime < GetCheckInterval(Owner) && Owner.IsAttacking)
            return StatusEnum.Success;
        _lastCheckTime = Time;
        if (Flees(target))
        {
            // Recorded with its time, so that ChangeState can hold the troop to fleeing for a
            // while before it strikes back.
            Blackboard.SetState(Blackboard.StateEnum.Escape);
            Behaviour.CancelTarget();
            return StatusEnum.Failure;
        }
        // The switch is tried first, even when the troop isn't attacking yet. After a switch,
        // props and skills are left out of this call, since target still names the old group.
        if (!SwitchesTarget(target) && Owner.IsAttacking)
        {
            UseProp(Owner);
            ChooseSkills(target);
        }
        return StatusEnum.Success;
    }

    /// <summary>People on automatic play react faster than robots.</summary>
    public static fix GetCheckInterval(TroopData troop) =>
        troop.IsRobot || troop.OnlineState == PworldPlayerState.PpsRobot ? CheckInterval : CheckIntervalForPlayer;

    /// <summary>
    /// The roll comes last and is made only if there is room to flee and the state may change.
    /// </summary>
    private bool Flees(GroupData target) =>
        !Blackboard.NoWayEscape && Blackboard.ChangeState(Blackboard.StateEnum.Escape)
        && _troopsAIProxy.TestProbability(Owner, Config.Comprehensive, Config.Flee, target, false);

    private bool SwitchesTarget(GroupData target)
    {
        // Exactly five seconds is still too early, and as the clock starts at zero, no switch
        // happens in the first five seconds of battle time.
        if (Time - _lastSwitchTime <= SwitchInterval)
            return false;
        // Set before the search, so a search that finds nobody uses up the interval too.
        _lastSwitchTime = Time;
        if (!_groupAdapterProxy.FindGroups(false, Owner, Owner.Position, Owner.ChaseRadius, _queryList))
            return false;
        for (int i = 0; i < _queryList.Count; i++)
        {
            GroupData group = _queryList[i];
            // The first group that passes its roll is taken, so the order of the list matters and
            // later groups aren't weighed against it.
            if (group == target || !_troopsAIProxy.TestProbability(Owner, Config.Comprehensive, Config.Switch, group, true))
                continue;
            // The next call decides at once.
            _lastCheckTime = Time - GetCheckInterval(Owner);
            Behaviour.SelectTarget(group);
            return true;
        }
        return false;
    }

    public void UseProp(TroopData owner)
    {
        if (owner.Target is not { } target)
            return;
        // The general fighting prop is asked for whatever the target is; a target that is neither
        // troop nor monster gets nothing further.
        _propProxy.UseShortcut(owner, DropData.UsageEnum.Fighting);
        if (target.Type == GroupData.TypeEnum.Troop)
            _propProxy.UseShortcut(owner, DropData.UsageEnum.AttackTroop);
        else if (target.Type == GroupData.TypeEnum.Monster)
            _propProxy.UseShortcut(owner, DropData.UsageEnum.AttackMonster);
    }

    private void ChooseSkills(GroupData target)
    {
        // A nearly beaten target takes precedence over the kind of troop: finishing skills are
        // then chosen for robots and players alike.
        if (IsNearlyBeaten(target))
        {
            _unitsAIProxy.SetSkill(_skillProxy.GetUsableSkill(Owner, SkillKinds.Finish));
        }
        else if (Owner.IsRobot)
        {
            _unitsAIProxy.SetSkill(_skillProxy.GetUsableSkill(Owner, SkillKinds.Fight));
        }
        else if (_skillProxy.GetUsableSkillList(Owner, SkillKinds.Fight, _skillList))
        {
            // Robots get one skill, others every usable one, handed over from the last to the
            // first: with three skills the order is 2, 1, 0.
            for (int i = _skillList.Count - 1; i >= 0; i--)
                _unitsAIProxy.SetSkill(_skillList[i]);
        }
    }
}
