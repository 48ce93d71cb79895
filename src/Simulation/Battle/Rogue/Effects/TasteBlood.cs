namespace CSCommon.Rogue.Effects;

/// <summary>Coins of enemies that fall near the hero are more.</summary>
public sealed class TasteBlood : IRogueEffect
{
    public fix DistanceSquared { get; private set; }
    public fix CoinMul { get; private set; }

    public void Config(string args)
    {
        float[] numbers = EffectArgs.ListOfFloats(args);
        DistanceSquared = (float)(numbers[0] * numbers[0]);
        CoinMul = numbers[1];
    }
}
