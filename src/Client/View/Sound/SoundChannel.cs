using CSCommon.Sound;

namespace ClientOnly.Sound;

/// <summary>The music. Pieces fade into one another, and each begins anew until another one is wanted.</summary>
public sealed class SoundChannel
{
    private const float FadeTime = 1f;

    private readonly Scheduler _timer;
    private readonly AudioSource _audioSource;
    private readonly SoundManager _manager;
    private FadeInfo _fadeInfo;
    private SoundData? _soundData;
    private AudioClip? _clip;
    private bool _running;

    public SoundChannel(Scheduler timer, AudioSource audioSource, SoundManager manager)
    {
        _timer = timer;
        _audioSource = audioSource;
        _manager = manager;
        audioSource.Loop = false;
    }

    public AudioSource Audio => _audioSource;

    public float Volume
    {
        set => _audioSource.Volume = value * (_soundData?.Volume ?? 1f);
    }

    public void Play(SoundData soundData, AudioClip clip)
    {
        _running = true;
        _soundData = soundData;
        _clip = clip;
        _timer.CancelCallback(PlayNext);
        if (_audioSource.IsPlaying)
        {
            FadeOut(PlayCurrent);
            return;
        }
        _audioSource.Volume = 0f;
        PlayCurrent();
    }

    public void Stop()
    {
        if (!_running)
            return;
        _running = false;
        _timer.CancelCallback(PlayNext);
        _audioSource.Stop();
        EndFadeOut();
        EndFadeIn();
    }

    public void FadeIn()
    {
        EndFadeOut();
        if (_fadeInfo.IsFadeIn)
            return;
        _fadeInfo.IsFadeIn = true;
        _fadeInfo.Elapse = 0f;
        _timer.RepeatCall(0f, StepFadeIn);
    }

    /// <summary>One that runs already goes on, and ends as it was told.</summary>
    public void FadeOut(Action? fadeOutEndCallback)
    {
        EndFadeIn();
        if (_fadeInfo.IsFadeOut)
            return;
        _fadeInfo.IsFadeOut = true;
        _fadeInfo.FadeOutEndCallback = fadeOutEndCallback;
        _fadeInfo.Elapse = 0f;
        _timer.RepeatCall(0f, StepFadeOut);
    }

    private void PlayCurrent()
    {
        _audioSource.Pitch = _soundData!.RandomPitch;
        _audioSource.Clip = _clip;
        PlayNext(0f);
        FadeIn();
    }

    private void PlayNext(float elapsed)
    {
        _audioSource.Play();
        _timer.DelayCall(_clip!.Length + SoundMediator.Between(_soundData!.RandomRange), PlayNext);
    }

    private void StepFadeIn(float elapsed)
    {
        _fadeInfo.Elapse = Math.Min(_fadeInfo.Elapse + elapsed, FadeTime);
        _audioSource.Volume = Math.Max(_audioSource.Volume, FullVolume * _fadeInfo.Elapse / FadeTime);
        if (_fadeInfo.Elapse >= FadeTime)
            EndFadeIn();
    }

    private void StepFadeOut(float elapsed)
    {
        _fadeInfo.Elapse = Math.Min(_fadeInfo.Elapse + elapsed, FadeTime);
        _audioSource.Volume = Math.Min(_audioSource.Volume, FullVolume * (1f - _fadeInfo.Elapse / FadeTime));
        if (_fadeInfo.Elapse < FadeTime)
            return;
        Action? next = _fadeInfo.FadeOutEndCallback;
        EndFadeOut();
        next?.Invoke();
    }

    private float FullVolume => _manager.BgVolume * (_soundData?.Volume ?? 1f);

    private void EndFadeIn()
    {
        _fadeInfo.IsFadeIn = false;
        _timer.CancelCallback(StepFadeIn);
    }

    private void EndFadeOut()
    {
        _fadeInfo.IsFadeOut = false;
        _fadeInfo.FadeOutEndCallback = null;
        _timer.CancelCallback(StepFadeOut);
    }

    /// <summary>Only one fade runs at a time.</summary>
    private struct FadeInfo
    {
        public bool IsFadeOut, IsFadeIn;
        public Action? FadeOutEndCallback;
        public float Elapse;
    }
}
