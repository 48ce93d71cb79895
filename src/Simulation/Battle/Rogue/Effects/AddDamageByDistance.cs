/*
 * Raises IncDamage of a fight by how far the gap between unit and target lies past a base
 * distance. Config reads the numbers, OnAttach subscribes AddDamage to the hook, and OnDetach
 * takes it off again.
 */
namespace CSCommon.Rogue.Effects;

/// <summary>All fights deal more damage the farther (or nearer) their target is from the unit with the effect.</summary>
public sealed class AddDamageByDistance : IRogueEffect
{
    private RoleData _roleData = null!;
    private fix _distanceToDamageIncFactor;
    private fix _damageIncMin;
    private fix _damageIncMax;
    private fix _distanceBase;
    private bool _applyWhenLess;

    public void Config(string args)
    {
        var values = new EffectArgs(args);
        _distanceToDamageIncFactor = values.Thousandths(0);
        _damageIncMin = values.Thousandths(1);
        _damageIncMax = values.Thousandths(2);
        // Scaled so that it can be compared with the length between two positions.
        _distanceBase = values.Thousandths(3) * Properties.Scale;
        _applyWhenLess = values.Thousandths(4) != fix.Zero;
    }

    public void OnAttach(RoleData roleData, RogueAbility rogueAbility)
    {
        _roleData = roleData;
        rogueAbility.Hooks.OnAfterPrepareDamage += AddDamage;
    }

    public void OnDetach(RogueHooks hooks) => hooks.OnAfterPrepareDamage -= AddDamage;

    private void AddDamage(MEventType.BeforeFightStartClass record)
    {
        if (record.FightBase?.Target is not { } target)
            return;
        fix beyond = (_roleData.Position - target.Position).length - _distanceBase;
        // At exactly the base distance nothing is added, not even the minimum.
        if (_applyWhenLess ? beyond >= fix.Zero : beyond <= fix.Zero)
            return;
        fix increase = fix.Abs(beyond) * _distanceToDamageIncFactor;
        // With a factor of 0.1 and limits of 0.05 and 0.5, 3 beyond adds 0.3, 8 adds 0.5 and 0.2
        // adds 0.05.
        record.FightBase.IncDamage += fixMath.max(fixMath.min(increase, _damageIncMax), _damageIncMin);
    }
}
