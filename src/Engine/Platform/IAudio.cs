namespace Ombrel.Engine;

public interface IAudio
{
    /// <summary>Volume of everything, 0 to 1.</summary>
    float Volume { get; set; }

    /// <summary>From the bytes of a wav or ogg file; null and a log line when they are neither.</summary>
    AudioClip? Load(string name, byte[] file);

    Voice Play(AudioClip clip, float volume = 1f, float pitch = 1f, bool loop = false);

    /// <summary>Once a frame: keeps loops going and forgets what has ended.</summary>
    void Update();
}
