using Protocol;

namespace CSCommon.Troops;

// Once a frame each troop finds its target, chases it, enters or leaves the fight, and is removed when long dead.
public partial class TroopsProxy
{
    // The registry's troops as they stood at the start of the frame: their order may change on the way.
    private readonly List<TroopData> _tmpTroops = [];
    private ChasingTroopHandler _chasingTroopHandler = null!;

    // Seconds that a troop stays in the fight state after a fight: with a target, and without one.
    private readonly fix[] _enterNonFightTime = new fix[2];

    // When each troop left its last fight; only while it is still in the fight state.
    private readonly Dictionary<TroopData, fix> _exitFightTimestamp = [];

    private readonly HashSet<int> _skillsWithoutSelector = [];

    private void ReadFightStateTimes()
    {
        MiscConfig.Get(194, out fix[]? times);
        if (times is { Length: >= 2 })
            (_enterNonFightTime[0], _enterNonFightTime[1]) = (times[0], times[1]);
        else
            Log.Error("Misc: row 194 needs two values, how long troops stay in the fight state");
    }

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        if (GameState.IsFinished)
            return;
        _tmpTroops.Clear();
        _tmpTroops.AddRange(_manager.Troops);
        bool autoFight = _stageProxy.AutoFight;
        for (int i = 0; i < _tmpTroops.Count; i++)
        {
            TroopData troop = _tmpTroops[i];
            FightStateCheck(troop);
            if (troop.IsDead)
                RemoveDeadTroop(troop);
            else if (!autoFight && !troop.IsStun && !troop.IsDisableControl)
                Act(troop, deltaTime);
        }
        if (!autoFight)
            _manager.UpdateTroopsRank();
    }

    private void Act(TroopData troop, fix deltaTime)
    {
        if (_stageProxy.IsTowerDefence)
        {
            // Its units fight without it. What drew it into a fight all the same, as a dash does, ends as anywhere, but not before a taunt does.
            if (troop.IsAttacking && troop.IsFarAwayTarget(troop.ExitFightRadius) && !troop.GetAllRoles().Exists(static role => role.IsTaunt))
                ExitFightState(troop);
        }
        else
        {
            if (troop.IsChasingTarget)
            {
                _chasingTroopHandler.ChasingTargetHandler(troop, deltaTime);
                _groupAdapterProxy.FollowFormation(troop, deltaTime);
                return;
            }
            if (troop.IsStatic || troop.IsAttacking)
            {
                TroopStaticHandler(troop);
            }
            else
            {
                SelectTarget(troop);
                _groupAdapterProxy.FollowFormation(troop, deltaTime);
            }
        }
        if (troop.MainLeader is HeroData { SkillData: { } skill } hero)
            CheckEnemyInRange(hero, skill);
    }

    // The scripts light up the skill button while the skill would find somebody.
    private void CheckEnemyInRange(HeroData hero, SkillData skill)
    {
        bool inRange = hero.Anger >= skill.CostAnger && FindsTarget(hero, skill);
        if (inRange == hero.IsEnemyInRange)
            return;
        hero.IsEnemyInRange = inRange;
        HostLuaBridge.EnemyInRangeChange(hero, inRange);
    }

    private bool FindsTarget(HeroData hero, SkillData skill)
    {
        // A faulty row of the skill table is reported once and must not keep the other troops from their turn.
        if (_skillsWithoutSelector.Contains(skill.Id))
            return false;
        if (TargetSelectorFactory.CreateTargetSelector(skill) is not { } selector)
        {
            _skillsWithoutSelector.Add(skill.Id);
            Log.Error($"{skill.Id} 没有寻敌配置");
            return false;
        }
        bool found = selector.HasTarget(hero, skill.Emission != null ? skill.EmissionPosition : hero.Position);
        TargetSelectorFactory.DropTargetSelector(selector);
        return found;
    }

    public void FightStateCheck(TroopData troop)
    {
        if (!_exitFightTimestamp.TryGetValue(troop, out fix exitTime))
            return;
        fix hold = _enterNonFightTime[troop.Target != null ? 0 : 1];
        if (!troop.IsDead && _stageProxy.Time - exitTime <= hold)
            return;
        _exitFightTimestamp.Remove(troop);
        ChangeFightState(troop, false);
    }

    public void RemoveDeadTroop(TroopData troop)
    {
        if (!_stageProxy.Mode.KeepsDeadTroops && _stageProxy.Time - troop.DeathTime >= fix.Three)
            RemoveTroop(troop);
    }

    /// <summary>A troop that stands or fights: leaves a fight that ran away from it, or looks for one.</summary>
    public void TroopStaticHandler(TroopData troop)
    {
        if (troop.IsControlByAI)
            return;
        if (!troop.IsAttacking)
        {
            TryToFight(troop);
            return;
        }
        if (!troop.IsFarAwayTarget(troop.ExitFightRadius))
            return;
        ExitFightState(troop);
        if (!troop.HeroSingleTroop)
            _groupAdapterProxy.FollowFormation(troop, fix.Zero);
    }

    public void TryToFight(TroopData troop)
    {
        if (troop.IsAttacking || (troop.IsFarAwayTarget(troop.Formation.ChaseRadius) && !SelectTarget(troop)))
            return;
        FightOrChase(troop);
    }

    private void FightOrChase(TroopData troop)
    {
        if (!troop.IsFarAwayTarget(troop.AttackRadius))
            EnterFightState(troop);
        else if (!troop.HeroSingleTroop)
            _chasingTroopHandler.StartChasing(troop);
    }

    /// <summary>Aims at the nearest enemy group in reach. The troop AI chooses for its troops itself.</summary>
    /// <returns>Whether the troop has a target then.</returns>
    public bool SelectTarget(TroopData troop)
    {
        if (troop.IsControlByAI)
            return false;
        ChangeTroopTarget(troop, _groupAdapterProxy.FindNearestGroup(false, troop, troop.Position, troop.Formation.ChaseRadius));
        return troop.Target != null;
    }

    /// <summary>The player chose a target.</summary>
    public void ManualSelectTarget(TroopData troop, uint targetId)
    {
        if (_groupAdapterProxy.GetGroup(targetId) is not { IsStealth: false } target || target == troop.Target)
            return;
        if (troop.IsChasingTarget)
            StopChasing(troop);
        else if (troop.IsAttacking)
            ExitFightState(troop);
        ChangeTroopTarget(troop, target);
        FightOrChase(troop);
    }

    public void ChangeTroopTarget(TroopData troop, GroupData? target)
    {
        GroupData? old = troop.Target;
        troop.Target = target;
        if (troop.IsObserved)
            DispatchEvent(MEventType.UpdateTargetCircle, troop);
        if (old == target)
            return;
        if (old != null)
            _troopsAI.Manager.UnselectTarget(troop, old);
        if (target != null)
            _troopsAI.Manager.SelectTarget(troop, target);
        if (!troop.IsMine)
            return;
        if (target != null)
            HostLuaBridge.SelectTarget(target);
        else
            HostLuaBridge.CancelTarget();
    }

    public void EnterFightState(TroopData troop)
    {
        if (troop.IsAttacking)
            return;
        if (troop.IsObserved)
            DispatchEvent(MEventType.ObservedTroopEnterFight, troop);
        StopMove(troop);
        troop.IsAttacking = true;
        ChangeFightState(troop, true);
        UnitGoToFight(troop, true);
    }

    /// <summary>The troop stays in the fight state for a while. A confused one fights on.</summary>
    public void ExitFightState(TroopData troop)
    {
        if (troop.IsConfusion || !troop.IsAttacking)
            return;
        if (troop.IsObserved)
            DispatchEvent(MEventType.ObservedTroopExitFight, troop);
        troop.IsAttacking = false;
        _exitFightTimestamp[troop] = _stageProxy.Time;
        UnitGoToFight(troop, false);
    }

    public void ChangeFightState(TroopData troop, bool isFightState)
    {
        troop.IsFightState = isFightState;
        if (isFightState)
            _exitFightTimestamp.Remove(troop);
    }

    /// <summary>Switches the fight AI of all units on or off.</summary>
    public void UnitGoToFight(TroopData troop, bool enable)
    {
        if (enable)
            troop.MainLeader?.ClearTarget();
        foreach (HeroData hero in troop.Heroes)
            UnitGoToFight(hero, enable);
        foreach (SoldierData soldier in troop.Soldiers)
            UnitGoToFight(soldier, enable);
        foreach (PetData pet in troop.Pets)
        {
            if (enable)
                _wildMonsterAI.StartFight(pet);
            else
                _wildMonsterAI.StopFight(pet);
        }
        if (troop.Beast != null)
            UnitGoToFight(troop.Beast, enable);
    }

    private void UnitGoToFight(RoleData role, bool enable)
    {
        if (enable)
            _unitsAIProxy.StartFight(role);
        else
            _unitsAIProxy.StopFight(role);
    }

    public void StopChasing(TroopData troop) => _chasingTroopHandler.StopChasing(troop);
}
