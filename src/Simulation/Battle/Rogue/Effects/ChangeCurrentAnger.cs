namespace CSCommon.Rogue.Effects;

/// <summary>Scales the anger that a hero has at the moment; once more with each stack.</summary>
public sealed class ChangeCurrentAnger : IRogueEffect
{
    private fix _percentAdd;

    public void Config(string args) => _percentAdd = EffectArgs.ThreeDecimals(args);

    public void Apply(RoleData target, int oldCount, int newCount)
    {
        if (target is HeroData hero)
            hero.Anger = fixMath.max(fixMath.min(hero.Anger * (fix.One + _percentAdd), hero.MaxAnger), fix.Zero);
    }
}
