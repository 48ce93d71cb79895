/*
 * Steers one hero during the night. Update keeps or seeks a target within the guard range, then
 * HandleEnemyInRange decides between standing, walking a planned way and heading straight on. The
 * object is reused: Init must come before the other calls, and Clear gives the target selector
 * back to its factory.
 */
namespace CSCommon.TowerDefenceAI;

/// <summary>By night a placed hero goes for enemies within its guard range, and stands where its attack reaches one.</summary>
public sealed class HeroAI : RoleAIBase
{
    private readonly PathWalker _walker = new();
    private FightProxy _fightProxy = null!;
    private RoleProxy _roleProxy = null!;
    private SkillProxy _skillProxy = null!;
    private StageProxy _stageProxy = null!;
    private ITargetSelector? _targetSelector;
    private RoleData? _currentTarget;

    // Both stay when the object serves the next hero.
    private fix _elapse;
    private fix _waitForSecond;

    public void Init(Proxy proxy, HeroData hero)
    {
        Role = hero;
        _fightProxy = proxy.RetrieveProxy<FightProxy>();
        _roleProxy = proxy.RetrieveProxy<RoleProxy>();
        _skillProxy = proxy.RetrieveProxy<SkillProxy>();
        _stageProxy = proxy.RetrieveProxy<StageProxy>();
        // A hero without attack data gets no selector, so it finds no target and Update only stops
        // it.
        _targetSelector = hero.AttackData == null ? null : _fightProxy.TargetSelectorFactory.CreateTargetSelector(hero.AttackData);
        _currentTarget = null;
        _walker.Reset();
    }

    public override void Clear()
    {
        _fightProxy.TargetSelectorFactory.RecycleTargetSelectors(_targetSelector);
        _targetSelector = null;
        _currentTarget = null;
        _walker.Reset();
        base.Clear();
    }

    /// <summary>
    /// Replaces a running wait instead of adding to it. Time counts only in updates that get past
    /// the first check, so daylight does not shorten the wait.
    /// </summary>
    public override void WaitForSeconds(fix seconds)
    {
        PathWalker.EndWay(Role);
        _elapse = fix.Zero;
        _waitForSecond = seconds;
    }

    public override void Update(fix deltaTime)
    {
        if (!_stageProxy.IsNight || Role.TDDefendPointIdx != -1)
            return;
        _elapse += deltaTime;
        if (_elapse < _waitForSecond || Role is not HeroData { IsDead: false } hero)
            return;
        // A living target in range is kept even if another comes closer; the search runs only once
        // it is lost.
        if (!IsGuarded(hero, _currentTarget))
            _currentTarget = _targetSelector?.FindTarget(hero, hero.Position, hero.GuardRange);
        if (_currentTarget != null)
            HandleEnemyInRange(deltaTime, hero, _currentTarget);
        else
            _walker.Stop(_roleProxy, hero);
    }

    private static bool IsGuarded(HeroData hero, RoleData? target) =>
        target is { IsDead: false } && (target.Position - hero.Position).lengthSquared <= hero.GuardRange * hero.GuardRange;

    private void HandleEnemyInRange(fix deltaTime, HeroData hero, RoleData target)
    {
        bool isMoving = IsMovedByFight(hero);
        // The next update searches anew from where the skill has carried the hero; this one still
        // uses the target passed in.
        if (isMoving)
            _currentTarget = null;
        // As far as the attack itself reaches.
        if (_targetSelector?.FindTarget(hero, hero.Position, fix.Zero) is { } reached)
        {
            // A hero standing still has arrived once its attack reaches someone. One carried by a
            // skill keeps moving, now towards the enemy within reach.
            if (!isMoving)
            {
                _walker.Stop(_roleProxy, hero);
                return;
            }
            target = reached;
        }
        // Out of reach, a hero sets off only when IsSkillFullCd holds for its attack; movement by
        // a skill skips this check.
        if (!isMoving && (hero.AttackData == null || !_skillProxy.IsSkillFullCd(hero, hero.AttackData)))
            return;
        // Without a planned way the hero heads straight for the target on the ground plane.
        if (!_walker.MoveToTarget(_roleProxy, hero, target.Position, deltaTime))
            _roleProxy.MoveRole(hero, fix.Atan2(target.Position.z - hero.Position.z, target.Position.x - hero.Position.x));
    }

    private bool IsMovedByFight(HeroData hero)
    {
        if (!_fightProxy.FindFightBase(hero, out List<FightBase>? fights))
            return false;
        foreach (FightBase fight in fights)
        {
            if (fight.Skill is { MoveRole: true })
                return true;
        }
        return false;
    }
}
