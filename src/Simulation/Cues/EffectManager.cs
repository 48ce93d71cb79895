using CSCommon.Effect.Data;

namespace CSCommon.Effect;

public class EffectManager
{
    private readonly EffectFactory _factory = new();

    /// <summary>None for an effect that the table lacks, which is logged.</summary>
    public EffectData? GetEffectConfig(int id) => _factory.GetEffectConfig(id);
}
