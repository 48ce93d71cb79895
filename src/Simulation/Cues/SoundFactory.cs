/*
 * Loads the sound table on construction and looks its rows up by id, logging a warning when the
 * table reports an id as newly missing.
 */
using CSCommon.Sound.Data;

namespace CSCommon.Sound;

/// <summary>Reads the sound table.</summary>
public class SoundFactory
{
    private readonly DesignTable<SoundData> _soundConfig = new("Sound", SoundData.Columns, cells => new SoundData(cells));

    public SoundFactory() => _soundConfig.Load();

    public SoundData? GetSoundConfig(int id)
    {
        if (_soundConfig.IsNewlyMissing(id))
            Log.Warning("声音表找不到这个配置, id:" + id);
        return _soundConfig.Get(id);
    }
}
