namespace Ombrel.Engine;

/// <summary>A sound that can be played. Its length is known without a sound card.</summary>
public abstract class AudioClip(string name, float length) : IDisposable
{
    public string Name { get; } = name;

    /// <summary>In seconds.</summary>
    public float Length { get; } = length;

    public abstract void Dispose();

    ~AudioClip() => Forgotten.Add(this);
}
