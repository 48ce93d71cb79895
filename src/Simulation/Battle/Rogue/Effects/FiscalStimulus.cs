namespace CSCommon.Rogue.Effects;

/// <summary>Whoever has it can't build towers any more.</summary>
public sealed class FiscalStimulus : IRogueEffect
{
    public void Config(string args)
    {
    }
}
