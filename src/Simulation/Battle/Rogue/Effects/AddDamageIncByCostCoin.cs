namespace CSCommon.Rogue.Effects;

/// <summary>More damage for every coin spent; once more with each stack.</summary>
public sealed class AddDamageIncByCostCoin : IRogueEffect
{
    private RogueProxy _rogueProxy = null!;
    private fix _factor;

    public void Config(string args) => _factor = EffectArgs.ThreeDecimals(args);

    public void OnAttach(RoleData roleData, RogueAbility rogueAbility) => _rogueProxy = rogueAbility.Container.RogueProxy;

    public void Apply(RoleData target, int oldCount, int newCount) =>
        target.Attribute.IncDamage += (int)_rogueProxy.GetCostCoin() * _factor;
}
