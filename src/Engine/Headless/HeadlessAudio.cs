namespace Ombrel.Engine;

/// <summary>Plays nothing, but each voice ends when its clip would have, by the game's clock.</summary>
public sealed class HeadlessAudio : IAudio
{
    public float Volume { get; set; } = 1f;

    public AudioClip? Load(string name, byte[] file) =>
        SoundFile.LengthOf(name, file) is { } length ? new Clip(name, length) : null;

    /// <summary>What began last.</summary>
    public Voice? Latest { get; private set; }

    public Voice Play(AudioClip clip, float volume = 1f, float pitch = 1f, bool loop = false) =>
        Latest = new SilentVoice(clip) { Volume = volume, Pitch = pitch, Loop = loop };

    public void Update() { }

    internal sealed class Clip(string name, float length) : AudioClip(name, length)
    {
        public override void Dispose() => GC.SuppressFinalize(this);
    }
}
