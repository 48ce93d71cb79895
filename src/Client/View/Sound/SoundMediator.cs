using System.Numerics;
using CSCommon.Sound;
using Ombrel.Kernal;

namespace ClientOnly.Sound;

/// <summary>Plays everything that is heard: the battle at its display objects, the interface, and the music.</summary>
public sealed partial class SoundMediator(GameFacade facade) : Mediator(facade, [])
{
    /// <summary>Copies of one sound that may run at once.</summary>
    private const int MaxAliveSound = 5;

    /// <summary>Seconds that a clip is kept after its last use.</summary>
    private const double LifeTime = 120.0;

    private readonly ObjectPool<SoundInfo> _soundList = new(() => new SoundInfo());
    private readonly Dictionary<SoundData, Dictionary<string, AudioInfo>> _soundDic = [];
    private readonly Dictionary<SoundData, Queue<double>> _aliveSound = [];
    private Scheduler _timer = null!;
    private SoundManager _manager = null!;
    private MapMediator? _mapMediator;
    private EffectMediator? _effectMediator;
    private SoundChannel? _background;
    private AudioSource? _uiAudio;
    private SoundData? _lastBgData;
    private int _uiChannelPriority;
    private int _mapBGM;

    public float BackgroundVolume
    {
        get => _manager.BgVolume;
        set
        {
            _manager.BgVolume = value;
            if (_background != null)
                _background.Volume = value;
        }
    }

    /// <summary>Sounds of the battle that play already keep their volume.</summary>
    public float SoundEffectVolume
    {
        get => _manager.EffectVolume;
        set
        {
            _manager.EffectVolume = value;
            if (_uiAudio.Alive())
                _uiAudio.Volume = value;
        }
    }

    public bool MuteBGM
    {
        set
        {
            if (_manager.MuteBg == value)
                return;
            _manager.MuteBg = value;
            if (value)
                _background?.Stop();
            else if (_mapBGM != 0)
                PlaySound(_mapBGM, false);
        }
    }

    public bool MuteSoundEffect
    {
        get => _manager.MuteEffect;
        set
        {
            if (_manager.MuteEffect == value)
                return;
            _manager.MuteEffect = value;
            if (value)
                StopSound(_uiAudio);
        }
    }

    public override void Start()
    {
        _timer = Scheduler.NeverPause;
        _manager = RetrieveProxy<SoundProxy>().Manager;
        if (SceneObject.Find("/MainCamera/Animator/Camera")?.GetComponent<AudioSource>() is { } music)
            _background = new SoundChannel(_timer, music, _manager) { Volume = _manager.BgVolume };
        _uiAudio = SceneObject.Find("/UICamera")?.GetComponent<AudioSource>();
        if (_uiAudio != null)
            _uiAudio.Volume = _manager.EffectVolume;
        _mapMediator = RetrieveMediator<MapMediator>();
        _effectMediator = RetrieveMediator<EffectMediator>();
        AddEventListener(MEventType.ExitScene, OnExitScene, 0);
        AddEventListener(MEventType.PlaySound, OnPlaySound, 0);
        _timer.RepeatCall(0f, Update);
    }

    /// <summary>On one of the display object's own sources.</summary>
    public void PlaySound(int soundId, AudioComponent? audioComponent)
    {
        int step = 0;
        try
        {
            if (LogicFrame.SkipView || audioComponent == null || LogicFrame.DontRender)
                return;
            step++;
            if (_manager.GetSoundData(soundId) is not { } soundData)
                return;
            step++;
            if (!audioComponent.NoLimit && OverMaxAliveCount(soundData))
                return;
            step++;
            PlaySound(soundData, audioComponent.CreateAudio);
        }
        catch (Exception error)
        {
            // Whoever strikes goes on striking.
            Log.Error($"SoundMediator:PlaySound {step} {error.Message}");
            Log.Error("SoundMediator:PlaySound LogicFrame:" + LogicFrame);
            Log.Error("SoundMediator:PlaySound _manager:" + _manager);
            Log.Error("SoundMediator:PlaySound audioComponent:" + audioComponent);
        }
    }

    /// <summary>Music, or a sound of the interface.</summary>
    public void PlaySound(int soundId, bool isSync)
    {
        if (_manager.GetSoundData(soundId) is { } soundData)
            PlaySound(soundData, SourceOf(soundData.Channel));
    }

    public void PlayMapBGM(int soundId)
    {
        if (soundId == _mapBGM)
            return;
        _mapBGM = soundId;
        PlaySound(soundId, false);
    }

    public void StopSound(AudioSource? audioSource)
    {
        if (!audioSource.Alive())
            return;
        audioSource.Stop();
        for (int i = _soundList.Count - 1; i >= 0; i--)
        {
            if (_soundList[i].AudioSource == audioSource)
                _soundList.Remove(i);
        }
    }

    /// <summary>Sounds at display objects end with them.</summary>
    public void StopSound(int soundId)
    {
        switch (_manager.GetSoundData(soundId)?.Channel)
        {
            case SoundData.ChannelEnum.UI:
                StopSound(_uiAudio);
                break;
            case SoundData.ChannelEnum.Background:
                _background?.Stop();
                break;
        }
    }

    /// <summary>The player can silence the skills of all units.</summary>
    public bool IsPlaySkillSound(Role role) => !Config.HideSkillEffect;

    internal static float Between(Vector2? range) =>
        range is { } seconds ? seconds.X + (seconds.Y - seconds.X) * Random.Shared.NextSingle() : 0f;

    private AudioSource? SourceOf(SoundData.ChannelEnum channel) => channel switch
    {
        SoundData.ChannelEnum.UI => _uiAudio,
        SoundData.ChannelEnum.Background => _background?.Audio,
        _ => null,
    };

    private void OnPlaySound(MEventArgs args)
    {
        MEventType.SoundParamClass param = args.GetData<MEventType.SoundParamClass>();
        if (_effectMediator?.GetOwner(param.Owner) is { } owner)
            PlaySound(param.SoundId, owner.Audio);
    }

    /// <summary>Whether so many copies run that another one would only be noise.</summary>
    private bool OverMaxAliveCount(SoundData soundData)
    {
        if (!_aliveSound.TryGetValue(soundData, out Queue<double>? starts))
            _aliveSound.Add(soundData, starts = new Queue<double>(MaxAliveSound));
        double now = Clock.RealTime;
        if (starts.Count >= MaxAliveSound)
        {
            if (FirstClip(soundData) is not { } clip || now - starts.Peek() < clip.Length)
                return true;
            starts.Dequeue();
        }
        starts.Enqueue(now);
        return false;
    }

    private AudioClip? FirstClip(SoundData soundData)
    {
        if (!_soundDic.TryGetValue(soundData, out Dictionary<string, AudioInfo>? clips))
            return null;
        foreach (AudioInfo first in clips.Values)
            return first.Clip;
        return null;
    }

    private bool IsMuted(SoundData soundData) =>
        soundData.Channel == SoundData.ChannelEnum.Background ? _manager.MuteBg : _manager.MuteEffect;

    private void PlaySound(SoundData soundData, AudioSource? audioSource)
    {
        if (!audioSource.Alive() || soundData.AssetPath.Length == 0)
            return;
        if (soundData.Channel == SoundData.ChannelEnum.UI)
        {
            if (soundData.Priority < _uiChannelPriority && audioSource.IsPlaying)
                return;
            _uiChannelPriority = soundData.Priority;
        }
        if (IsMuted(soundData))
            return;
        string path = soundData.AssetPath[Random.Shared.Next(soundData.AssetPath.Length)];
        if (_soundDic.TryGetValue(soundData, out Dictionary<string, AudioInfo>? clips)
            && clips.TryGetValue(path, out AudioInfo? info) && info.Clip != null)
        {
            info.Time = Clock.RealTime;
            LoadSoundDone(soundData, audioSource, info.Clip);
        }
        else
        {
            Load(soundData, path, audioSource);
        }
    }

    private void Load(SoundData soundData, string path, AudioSource audioSource)
    {
        uint number = AudioComponent.NumberOf(audioSource);
        LoadAssetAsync(path, asset =>
        {
            if (asset is not AudioClip clip)
                return;
            Keep(soundData, path, clip);
            // The object may have gone meanwhile, and its source serve another.
            if (audioSource.Alive() && AudioComponent.NumberOf(audioSource) == number)
                LoadSoundDone(soundData, audioSource, clip);
        });
    }

    private void Keep(SoundData soundData, string path, AudioClip clip)
    {
        if (!_soundDic.TryGetValue(soundData, out Dictionary<string, AudioInfo>? clips))
            _soundDic.Add(soundData, clips = []);
        if (!clips.TryGetValue(path, out AudioInfo? info))
            clips.Add(path, info = new AudioInfo());
        // Two requests at once were answered twice: one answer is enough to hold it.
        if (info.Clip != null)
            UnloadAsset(path);
        info.Clip = clip;
        info.Time = Clock.RealTime;
    }

    private void LoadSoundDone(SoundData soundData, AudioSource audioSource, AudioClip clip)
    {
        if (IsMuted(soundData))
            return;
        if (soundData.Channel == SoundData.ChannelEnum.Background)
        {
            _lastBgData = soundData;
            // A battle's map chooses its own music.
            if (_mapBGM != 0 || _mapMediator?.Current == null)
                _background?.Play(soundData, clip);
            return;
        }
        audioSource.Volume = soundData.Volume * _manager.EffectVolume;
        audioSource.Pitch = soundData.RandomPitch;
        if (soundData.RandomRange != null || soundData.Delay != 0f)
        {
            _soundList.Add().Begin(soundData, audioSource, clip);
            return;
        }
        audioSource.Clip = clip;
        audioSource.Loop = soundData.Loops == 0;
        audioSource.Play();
    }

    private void Update(float elapsed)
    {
        for (int i = _soundList.Count - 1; i >= 0; i--)
        {
            if (!_soundList[i].Step(elapsed))
                _soundList.Remove(i);
        }
    }

    private void OnExitScene(MEventArgs args)
    {
        AudioComponent.Clear();
        _aliveSound.Clear();
        double oldest = Clock.RealTime - LifeTime;
        foreach ((SoundData soundData, Dictionary<string, AudioInfo> clips) in _soundDic)
        {
            if (soundData != _lastBgData && ReleaseUnused(clips, oldest))
                _soundDic.Remove(soundData);
        }
        _soundList.Clear();
    }

    /// <returns>Whether none is left.</returns>
    private bool ReleaseUnused(Dictionary<string, AudioInfo> clips, double oldest)
    {
        bool isEmpty = true;
        foreach ((string path, AudioInfo info) in clips)
        {
            if (info.Clip != null && info.Time < oldest)
            {
                UnloadAsset(path);
                info.Clip = null;
            }
            isEmpty &= info.Clip == null;
        }
        return isEmpty;
    }

    private sealed class AudioInfo
    {
        public AudioClip? Clip;

        /// <summary>Of its last use.</summary>
        public double Time;
    }
}
