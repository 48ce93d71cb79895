using System.Runtime.InteropServices;
using Raylib_cs;

namespace Ombrel.Engine;

internal sealed unsafe class RaylibClip(string name, float length, byte[] file) : AudioClip(name, length)
{
    private Sound _sound;
    private bool _decoded;

    /// <summary>Where the file lies in memory: streams read it while they play.</summary>
    private readonly GCHandle _pinned = GCHandle.Alloc(file, GCHandleType.Pinned);

    public bool Released { get; private set; }

    /// <summary>The decoded sound, made when it is first played.</summary>
    public Sound Sound
    {
        get
        {
            if (_decoded)
                return _sound;
            _decoded = true;
            Wave wave = Raylib.LoadWaveFromMemory(SoundFile.Extension, file);
            if (Raylib.IsWaveValid(wave))
                _sound = Raylib.LoadSoundFromWave(wave);
            else
                Log.Error($"sound {Name} can't be decoded");
            Raylib.UnloadWave(wave);
            return _sound;
        }
    }

    public Music OpenStream()
    {
        fixed (byte* type = System.Text.Encoding.ASCII.GetBytes(SoundFile.Extension + "\0"))
            return Raylib.LoadMusicStreamFromMemory((sbyte*)type, (byte*)_pinned.AddrOfPinnedObject(), file.Length);
    }

    /// <summary>Voices that play it.</summary>
    public int Users { get; set; }

    public override void Dispose()
    {
        Released = true;
        FreeIfUnused();
        GC.SuppressFinalize(this);
    }

    /// <summary>Its samples stay until the last voice has ended.</summary>
    public void FreeIfUnused()
    {
        if (!Released || Users > 0 || !_pinned.IsAllocated)
            return;
        if (Raylib.IsSoundValid(_sound))
            Raylib.UnloadSound(_sound);
        _sound = default;
        _pinned.Free();
    }
}
