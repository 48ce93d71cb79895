using CSCommon.Sound.Data;

namespace CSCommon.Sound;

/// <summary>The sound table, and how loud the player wants to hear it.</summary>
public class SoundManager
{
    private readonly SoundFactory _factory = new();

    public float BgVolume { get; set; } = 1f;
    public bool MuteBg { get; set; }
    public float EffectVolume { get; set; } = 1f;
    public bool MuteEffect { get; set; }

    /// <summary>None for a sound that the table lacks, which is logged.</summary>
    public SoundData? GetSoundData(int id) => _factory.GetSoundConfig(id);
}
