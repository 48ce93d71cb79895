using System.Numerics;

namespace ClientOnly.Sound;

public sealed partial class SoundMediator
{
    /// <summary>A sound that waits for its first play or its next one.</summary>
    private sealed class SoundInfo
    {
        private Vector2? _randomRange;
        private float _delay, _elapse, _nextPlayTime;
        private uint _total, _count, _sourceNumber;
        private AudioClip _clip = null!;

        public AudioSource AudioSource { get; private set; } = null!;

        public void Begin(SoundData soundData, AudioSource audioSource, AudioClip clip)
        {
            _randomRange = soundData.RandomRange;
            _delay = soundData.Delay;
            _elapse = _nextPlayTime = 0f;
            _total = soundData.Loops == 0 ? uint.MaxValue : soundData.Loops;
            _count = 0;
            _clip = clip;
            AudioSource = audioSource;
            _sourceNumber = AudioComponent.NumberOf(audioSource);
        }

        /// <returns>Whether it goes on.</returns>
        public bool Step(float elapsed)
        {
            if (!AudioSource.Alive() || AudioComponent.NumberOf(AudioSource) != _sourceNumber)
                return false;
            AudioComponent.Keep(AudioSource);
            _delay -= elapsed;
            if (_delay > 0f)
                return true;
            _elapse += elapsed;
            if (_elapse < _nextPlayTime)
                return true;
            AudioSource.Clip = _clip;
            AudioSource.Loop = false;
            AudioSource.Play();
            if (++_count >= _total)
                return false;
            _elapse -= _nextPlayTime;
            _nextPlayTime = _clip.Length + Between(_randomRange);
            return true;
        }
    }
}
