using System.Runtime.InteropServices;
using Raylib_cs;

namespace Ombrel.Engine;

/// <summary>Short sounds are kept decoded and share their samples; what loops is streamed, so that it loops without a gap.</summary>
internal sealed class RaylibAudio : IAudio, IDisposable
{
    private readonly List<RaylibVoice> _voices = [];
    private readonly List<RaylibClip> _clips = [];

    public float Volume
    {
        get => Raylib.GetMasterVolume();
        set => Raylib.SetMasterVolume(Math.Clamp(value, 0f, 1f));
    }

    /// <summary>The sound card's own output, or a silent form where there is none.</summary>
    public static unsafe IAudio Open()
    {
        if (OperatingSystem.IsLinux() && NativeLibrary.TryLoad("libasound.so.2", out nint alsa)
            && NativeLibrary.TryGetExport(alsa, "snd_lib_error_set_handler", out nint quiet))
        {
            ((delegate* unmanaged<nint, int>)quiet)((nint)(delegate* unmanaged<nint, int, nint, int, nint, void>)&Ignore);
        }
        Raylib.SetTraceLogLevel(TraceLogLevel.None);
        Raylib.InitAudioDevice();
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        if (Raylib.IsAudioDeviceReady())
            return new RaylibAudio();
        Log.Info("no sound card: playing without sound");
        return new HeadlessAudio();
    }

    /// <summary>Without a card the sound library would fill the screen with its search for one.</summary>
    [UnmanagedCallersOnly]
    private static void Ignore(nint file, int line, nint function, int code, nint format) { }

    public AudioClip? Load(string name, byte[] file)
    {
        if (SoundFile.LengthOf(name, file) is not { } length)
            return null;
        var clip = new RaylibClip(name, length, file);
        _clips.Add(clip);
        return clip;
    }

    public Voice Play(AudioClip clip, float volume, float pitch, bool loop)
    {
        var voice = new RaylibVoice((RaylibClip)clip, volume, pitch, loop);
        _voices.Add(voice);
        return voice;
    }

    public void Update()
    {
        for (int i = _voices.Count - 1; i >= 0; i--)
        {
            if (_voices[i].Update())
                continue;
            _voices[i].Free();
            _voices.RemoveAt(i);
        }
    }

    public void Dispose()
    {
        foreach (RaylibVoice voice in _voices)
            voice.Free();
        _voices.Clear();
        foreach (RaylibClip clip in _clips)
            clip.Dispose();
        _clips.Clear();
        Raylib.CloseAudioDevice();
    }
}
