/*
 * Splits helping a teammate into a gate and an action that share _isIdle and Enemy. A subclass
 * stores the enemy through Remember; NoAssemble then answers Success for "nothing to join" or
 * Failure once a fight is taken on. Execute carries that fight out over repeated calls and fails
 * at once while idle. Subclasses supply what counts as busy, the decision to join and what happens
 * on expiry.
 */
using static NSBehaviourTree.Node;

namespace CSCommon.TroopsAI;

/// <summary>Fights somebody for the teammates' sake, for some seconds after the event that called for it.</summary>
public abstract class AssembleBattleHandler : TroopHandler
{
    /// <summary>In the first second of the battle nobody joins a fight.</summary>
    private static readonly fix CheckInterval = fix.One;

    private readonly SkillProxy _skillProxy;
    private readonly fix _exitFightTime;
    private fix _setTargetTime;
    /// <summary>
    /// False only between an accepted decision in NoAssemble and the end of that fight, which
    /// either method can declare.
    /// </summary>
    private bool _isIdle = true;

    protected AssembleBattleHandler(TroopBehaviour behaviour, TroopsProxy troopsProxy) : base(behaviour, troopsProxy)
    {
        MiscConfig.Get(70, 0, out _exitFightTime);
        TroopsAIProxy = troopsProxy.RetrieveProxy<TroopsAIProxy>();
        _skillProxy = troopsProxy.RetrieveProxy<SkillProxy>();
    }

    protected TroopsAIProxy TroopsAIProxy { get; }

    /// <summary>Whom the teammates fight.</summary>
    protected TroopData? Enemy { get; set; }

    /// <summary>The event was more than so many seconds ago.</summary>
    protected bool IsLongAgo => Time - _setTargetTime > _exitFightTime;

    /// <summary>
    /// At exactly the exit time neither this nor IsLongAgo holds.
    /// </summary>
    protected bool IsRecent => Time - _setTargetTime < _exitFightTime;

    /// <summary>A troop that fights for somebody already isn't called away.</summary>
    protected void Remember(TroopData enemy)
    {
        if (Enemy != null && Owner.IsAttacking)
            return;
        Enemy = enemy;
        _setTargetTime = Time;
    }

    /// <summary>The troop's present target leaves nothing to do here.</summary>
    protected abstract bool IsBusyWith(GroupData? currentTarget);

    protected abstract bool Decides(TroopData enemy);

    protected virtual void Expire()
    {
    }

    protected StatusEnum NoAssemble(GroupData? currentTarget)
    {
        if (IsBusyWith(currentTarget) || Enemy is not { IsDead: false } enemy)
        {
            _isIdle = true;
            return StatusEnum.Success;
        }
        // A fight already taken on keeps answering Failure without a second decision, so the
        // choice isn't rolled again on each call.
        if (Time < CheckInterval || !_isIdle)
            return _isIdle ? StatusEnum.Success : StatusEnum.Failure;
        if (!Owner.IsFarAwayTarget(enemy, Owner.ChaseRadius) && Decides(enemy))
        {
            _isIdle = false;
            return StatusEnum.Failure;
        }
        // An enemy out of chase range or declined is forgotten, so the next decision needs a new
        // Remember.
        Enemy = null;
        return StatusEnum.Success;
    }

    public StatusEnum Execute()
    {
        if (_isIdle)
            return StatusEnum.Failure;
        if (IsLongAgo || Enemy is not { IsDead: false } enemy)
        {
            _isIdle = true;
            Expire();
            return StatusEnum.Failure;
        }
        // A troop not yet attacking walks until the enemy is within AttackRadius; one that attacks
        // follows only once ExitFightRadius is passed, and leaves the fight state before it moves.
        if (Owner.IsFarAwayTarget(enemy, Owner.IsAttacking ? Owner.ExitFightRadius : Owner.AttackRadius))
        {
            if (Owner.IsAttacking)
                TroopsProxy.ExitFightState(Owner);
            MoveToTarget(enemy);
        }
        else
        {
            if (!Owner.IsAttacking)
            {
                // Once this enemy comes back to NoAssemble as the current target, both kinds of
                // IsBusyWith report busy and this handler goes idle.
                Behaviour.SelectTarget(enemy);
                TroopsProxy.EnterFightState(Owner);
            }
            if (IsNearlyBeaten(enemy))
            {
                _skillProxy.UseSkill(Owner, SkillKinds.Finish);
                return StatusEnum.Success;
            }
        }
        _skillProxy.UseSkill(Owner, SkillKinds.Chase);
        return StatusEnum.Running;
    }
}
