/*
 * Keeps a summoned soldier near its summoner. Each update measures the distance between them and
 * picks one case: return when too far, look for enemies at middle distance, stand when close or
 * attacking. Init must run before Update, and Clear hands the selector back before the object is
 * used again.
 */
namespace CSCommon.TowerDefenceAI;

/// <summary>A summoned soldier stays with its hero, and by night goes for enemies that are near.</summary>
public sealed class SoldierSummonAI : RoleAIBase
{
    /// <summary>The squared distance from which a soldier looks for a way around obstacles.</summary>
    private static readonly fix FarSquared = 100;

    private readonly PathWalker _walker = new();
    private RoleProxy _roleProxy = null!;
    private SkillProxy _skillProxy = null!;
    private StageProxy _stageProxy = null!;
    private ITargetSelector? _targetSelector;
    private RoleData? _summoner;
    private fix _guardRadius;

    public void Init(Proxy proxy, SoldierData soldier, RoleData summoner, fix guardRadius)
    {
        Role = soldier;
        _summoner = summoner;
        _guardRadius = guardRadius;
        _walker.Reset();
        _roleProxy = proxy.RetrieveProxy<RoleProxy>();
        _skillProxy = proxy.RetrieveProxy<SkillProxy>();
        _stageProxy = proxy.RetrieveProxy<StageProxy>();
        // Copied once; a later change of the summoner's speed is not passed on here.
        soldier.Speed = summoner.Speed;
        _targetSelector = soldier.AttackData == null ? null : _stageProxy.TargetSelectorFactory.CreateTargetSelector(soldier.AttackData);
    }

    public override void Clear()
    {
        _stageProxy.TargetSelectorFactory.RecycleTargetSelectors(_targetSelector);
        _targetSelector = null;
        _summoner = null;
        _guardRadius = fix.Zero;
        base.Clear();
    }

    public override void Update(fix deltaTime)
    {
        // With the summoner dead or gone the soldier gets no more orders, and one without attack
        // data does not even follow.
        if (Role is not SoldierData { IsDead: false, AttackData: not null, IsFear: false } soldier || _summoner is not { IsDead: false } summoner)
            return;
        if (!soldier.IsAttacking)
        {
            fix distance = (summoner.Position - soldier.Position).lengthSquared;
            if (distance > _guardRadius * _guardRadius)
            {
                // Ten units is the limit. With a guard radius of 6, a soldier 7 away walks
                // straight back, and one 11 away tries a planned way first and walks straight if
                // there is none.
                if (distance <= FarSquared || !_walker.MoveToTarget(_roleProxy, soldier, summoner.Position, deltaTime))
                    _roleProxy.MoveRole(soldier, summoner.Position, null);
                return;
            }
            // A squared distance against a plain length: soldiers stand closer to large heroes than their size asks for.
            if (distance > fix.Two * summoner.Radius + fix.One)
            {
                // For a summoner of radius 2 this case begins at a squared distance above 5, about
                // 2.24 away, and ends at the guard radius.
                if (_stageProxy.IsNight && _targetSelector?.FindTarget(soldier, soldier.Position, _guardRadius) is { } target)
                    Attack(soldier, target);
                // No stop is ordered here, so by day or without an enemy the soldier keeps the
                // movement it had.
                return;
            }
        }
        _roleProxy.StopMove(soldier, true);
        // The walker may have switched off the border and collision checks on the way back.
        PathWalker.EndWay(soldier);
    }

    /// <summary>
    /// Only moves the soldier towards the enemy, and only while IsSkillFullCd holds; the blow
    /// itself is not started here.
    /// </summary>
    private void Attack(SoldierData soldier, RoleData target)
    {
        if (_skillProxy.IsSkillFullCd(soldier, soldier.AttackData!))
            _roleProxy.MoveRole(soldier, fix.Atan2(target.Position.z - soldier.Position.z, target.Position.x - soldier.Position.x));
    }
}
