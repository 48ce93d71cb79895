namespace CSCommon.Rogue.Effects;

/// <summary>Takes a share of the hit points for each new stack, but never the last one.</summary>
public sealed class ReduceHp : IRogueEffect
{
    private fix _reduceHpPercent;

    public void Config(string args) => _reduceHpPercent = EffectArgs.ThreeDecimals(args);

    public void Apply(RoleData target, int oldCount, int newCount)
    {
        fix hp = target.Hp;
        // The rest passes through single precision: part of the rule, so that all clients cut alike.
        float rest = hp - hp * (_reduceHpPercent * (newCount - oldCount));
        target.Hp = rest > 1f ? rest : 1f;
    }
}
