/*
 * Adds the coins spent so far, times a factor, to the unit's IncDamage when Apply runs: 200 coins
 * at 0.001 add 0.2. Coins spent later count only at the next Apply.
 */
namespace CSCommon.Rogue.Effects;

/// <summary>More damage for every coin spent; once more with each stack.</summary>
public sealed class AddDamageIncByCostCoin : IRogueEffect
{
    private RogueAbility _ability = null!;
    private fix _factor;

    public void Config(string args) => _factor = EffectArgs.ThreeDecimals(args);

    public void OnAttach(RoleData roleData, RogueAbility rogueAbility) => _ability = rogueAbility;

    public void Apply(RoleData target, int oldCount, int newCount) =>
        target.Attribute.IncDamage += (int)_ability.Container.RogueProxy.GetCostCoin(_ability.Container.Owner.Group?.OwnerUin ?? 0) * _factor;
}
