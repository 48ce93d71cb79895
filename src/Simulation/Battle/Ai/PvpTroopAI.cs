/*
 * Runs a troop's fight from one Update to the next. Init must come first, since it sets the owner,
 * the proxies and the first target. Given a list, the troop turns to the nearest living enemy
 * whenever its target dies; given a single target, it stops after that one. Each Update checks the
 * target, enters the fight state if needed and then lets every hero try its skill.
 */
namespace CSCommon.TroopsAI;

/// <summary>
/// Drives a troop where troops fight each other: it keeps one target, uses every skill as soon as it can, and takes the
/// nearest enemy that is left when the target dies.
/// </summary>
public class PvpTroopAI
{
    private TroopsProxy? _troopsProxy;
    private SkillProxy? _skillProxy;
    private TroopData _owner = null!;

    /// <summary>The mode's own list: what joins it later is seen too.</summary>
    private List<TroopData>? _targets;

    public TroopData Owner => _owner;

    public void Init(Proxy proxy, TroopData owner, List<TroopData> targets)
    {
        RetrieveProxy(proxy);
        _owner = owner;
        _targets = targets;
        owner.Target = FindTarget();
    }

    public void Init(Proxy proxy, TroopData owner, TroopData target)
    {
        RetrieveProxy(proxy);
        _owner = owner;
        _targets = null;
        owner.Target = target;
    }

    private void RetrieveProxy(Proxy proxy)
    {
        // The proxies are fetched by the first Init and kept by later ones.
        if (_skillProxy != null)
            return;
        _skillProxy = proxy.RetrieveProxy<SkillProxy>();
        _troopsProxy = proxy.RetrieveProxy<TroopsProxy>();
    }

    public TroopData? FindTarget()
    {
        TroopData? nearest = null;
        fix least = fix.MaxValue;
        // Without a list the comparison with null is false, so the loop is skipped and the result
        // is null.
        for (int i = 0; i < _targets?.Count; i++)
        {
            TroopData target = _targets[i];
            if (target.IsDead)
                continue;
            fix distance = (target.Position - _owner.Position).lengthSquared;
            // The null test lets the first living troop count even at the greatest possible
            // distance.
            if (nearest == null || distance < least)
            {
                nearest = target;
                least = distance;
            }
        }
        return nearest;
    }

    public void Update(fix deltaTime)
    {
        // Once the target is null, Update does nothing more until a target is set again.
        if (_owner.IsDead || _owner.Target == null)
            return;
        if (_owner.Target.IsDead)
        {
            TroopData? next = FindTarget();
            _owner.Target = next;
            if (next == null)
            {
                _troopsProxy!.StopMove(_owner);
                _troopsProxy.ExitFightState(_owner);
                return;
            }
        }
        if (!_owner.IsAttacking)
            _troopsProxy!.EnterFightState(_owner);
        for (int i = 0; i < _owner.Heroes.Count; i++)
            UseSkill(_owner.Heroes[i]);
    }

    private void UseSkill(HeroData hero)
    {
        // A hero uses no skill until its LastAttackTime is above zero.
        if (hero.LastAttackTime <= fix.Zero)
            return;
        SkillData? skill = _skillProxy!.Manager.GetSkill(_owner, hero.SkillSlotIndex);
        // Zero is the answer that allows the skill.
        if (skill != null && _skillProxy.CanUseSkill(skill) == 0)
            _skillProxy.UseSkill(_owner, hero.SkillSlotIndex, true);
    }
}
