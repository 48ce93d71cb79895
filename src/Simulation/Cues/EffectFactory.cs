/*
 * Loads the effect table on construction and looks its rows up by id, logging an error when the
 * table reports an id as newly missing.
 */
using CSCommon.Effect.Data;

namespace CSCommon.Effect;

/// <summary>Reads the effect table.</summary>
public class EffectFactory
{
    private readonly DesignTable<EffectData> _effectConfig = new("Effect", EffectData.Columns, cells => new EffectData(cells));

    public EffectFactory() => ReadEffectConfig();

    public void ReadEffectConfig() => _effectConfig.Load();

    public EffectData? GetEffectConfig(int id)
    {
        if (_effectConfig.IsNewlyMissing(id))
            Log.Error("特效表找不到这个特效ID:" + id);
        return _effectConfig.Get(id);
    }
}
