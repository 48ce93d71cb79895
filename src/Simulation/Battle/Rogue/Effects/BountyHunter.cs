namespace CSCommon.Rogue.Effects;

/// <summary>So many groups come for each one of a wave.</summary>
public sealed class BountyHunter : IRogueEffect
{
    public int MonsterSpawnCountMul { get; private set; }

    public void Config(string args) => MonsterSpawnCountMul = EffectArgs.ListOfInts(args)[0];
}
