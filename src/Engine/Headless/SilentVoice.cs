namespace Ombrel.Engine;

internal sealed class SilentVoice(AudioClip clip) : Voice
{
    private double _since = Clock.UnscaledTime;
    private float _played;
    private float _pitch = 1f;
    private bool _stopped;

    private float Position => _played + (float)(Clock.UnscaledTime - _since) * _pitch;

    public override bool Playing => !_stopped && (Loop || Position < clip.Length);

    public override float Time => !Playing ? 0f : Loop && clip.Length > 0f ? Position % clip.Length : Position;

    public override float Volume { get; set; } = 1f;

    public override float Pitch
    {
        get => _pitch;
        set
        {
            Keep();
            _pitch = value;
        }
    }

    public override bool Loop { get; set; }

    public override void Stop() => _stopped = true;

    private void Keep()
    {
        _played = Position;
        _since = Clock.UnscaledTime;
    }
}
