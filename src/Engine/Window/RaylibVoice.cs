using Raylib_cs;

namespace Ombrel.Engine;

internal sealed class RaylibVoice : Voice
{
    private readonly RaylibClip _clip;
    private readonly SilentVoice _timing;
    private readonly bool _streamed;
    private readonly Sound _sound;
    private Music _music;
    private bool _freed;

    public RaylibVoice(RaylibClip clip, float volume, float pitch, bool loop)
    {
        _clip = clip;
        _timing = new(clip) { Loop = loop };
        _streamed = loop;
        if (clip.Released)
            _timing.Stop();
        else if (loop)
            _music = clip.OpenStream();
        else if (Raylib.IsSoundValid(clip.Sound))
            _sound = Raylib.LoadSoundAlias(clip.Sound);
        clip.Users++;
        Volume = volume;
        Pitch = pitch;
        if (HasMusic)
        {
            _music.Looping = true;
            Raylib.PlayMusicStream(_music);
        }
        else if (HasSound)
        {
            Raylib.PlaySound(_sound);
        }
    }

    private bool HasMusic => _streamed && !_freed && Raylib.IsMusicValid(_music);
    private bool HasSound => !_streamed && !_freed && Raylib.IsSoundValid(_sound);

    public override bool Playing => !_freed && _timing.Playing;

    public override float Time => _freed ? 0f : _timing.Time;

    public override float Volume
    {
        get => _timing.Volume;
        set
        {
            _timing.Volume = Math.Clamp(value, 0f, 1f);
            if (HasMusic)
                Raylib.SetMusicVolume(_music, _timing.Volume);
            else if (HasSound)
                Raylib.SetSoundVolume(_sound, _timing.Volume);
        }
    }

    public override float Pitch
    {
        get => _timing.Pitch;
        set
        {
            _timing.Pitch = Math.Clamp(value, 0.01f, 10f);
            if (HasMusic)
                Raylib.SetMusicPitch(_music, _timing.Pitch);
            else if (HasSound)
                Raylib.SetSoundPitch(_sound, _timing.Pitch);
        }
    }

    public override bool Loop
    {
        get => _timing.Loop;
        set => _timing.Loop = value;
    }

    public override void Stop()
    {
        _timing.Stop();
        if (HasMusic)
            Raylib.StopMusicStream(_music);
        else if (HasSound)
            Raylib.StopSound(_sound);
    }

    /// <summary>false once it has ended.</summary>
    public bool Update()
    {
        if (!Playing)
            return false;
        if (HasMusic)
            Raylib.UpdateMusicStream(_music);
        // A short sound that was told to loop after its start begins again.
        else if (HasSound && Loop && !Raylib.IsSoundPlaying(_sound))
            Raylib.PlaySound(_sound);
        return true;
    }

    public void Free()
    {
        if (_freed)
            return;
        if (HasMusic)
        {
            Raylib.UnloadMusicStream(_music);
        }
        else if (HasSound)
        {
            Raylib.StopSound(_sound);
            Raylib.UnloadSoundAlias(_sound);
        }
        _freed = true;
        _clip.Users--;
        _clip.FreeIfUnused();
    }
}
