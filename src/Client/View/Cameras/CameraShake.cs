/*
 * Moves its object from a resting position out to an amplitude and back, as often as asked. Shake
 * sets up the run, OnFrame advances it half a swing at a time, and Stop ends it early and restores
 * the resting position.
 */
using System.Numerics;

namespace ClientOnly.BattleCamera;

/// <summary>Swings its object to and fro.</summary>
public sealed class CameraShake : Component
{
    private Vector3 _amplitude;
    private float _attenuation;
    private int _times;
    private float _delay;
    private float _duration;
    private bool _isEnd = true;
    private float _elapse;
    private bool _isForward;
    private Vector3 _basePosition;

    protected override void OnStarted() => ResetShakeCenter();

    public void ResetShakeCenter() => _basePosition = Transform.LocalPosition;

    /// <param name="times">Full swings; 0 or less never end by themselves.</param>
    /// <param name="frequency">Seconds of a full swing.</param>
    /// <param name="attenuation">What is left of the amplitude after each swing.</param>
    public void Shake(float delay, Vector3 amplitude, int times, float frequency, float attenuation)
    {
        // A new centre is taken only at rest. In the middle of a shake the object is off its
        // centre, and taking that position would make it wander with each restart.
        if (_isEnd)
            ResetShakeCenter();
        (_amplitude, _times, _delay, _attenuation) = (amplitude, times, delay, attenuation);
        _duration = frequency * 0.5f;
        Transform.LocalPosition = _basePosition;
        _isEnd = false;
        _isForward = true;
        _elapse = 0f;
    }

    public void Stop()
    {
        if (_isEnd)
            return;
        _isEnd = true;
        Transform.LocalPosition = _basePosition;
    }

    protected override void OnFrame()
    {
        if (_isEnd)
            return;
        _elapse += Clock.DeltaTime;
        if (_elapse < _delay)
            return;
        float t = _duration <= 0f ? 1f : (_elapse - _delay) / _duration;
        bool isHalfOver = t >= 1f;
        if (isHalfOver)
        {
            // Only the half swing is subtracted, so surplus time carries over: with no delay and
            // halves of 0.1, an elapsed 0.13 leaves 0.03 for the next half.
            _elapse -= _duration;
            t = 1f;
        }
        Transform.LocalPosition = _basePosition + _amplitude * (_isForward ? t : 1f - t);
        if (!isHalfOver)
            return;
        _isForward = !_isForward;
        if (!_isForward)
            return;
        // Counted after the way back, where the offset is zero, so the last swing ends on the
        // resting position. With an attenuation of 0.5, an amplitude of 4 goes on as 2, then 1.
        if (--_times == 0)
            _isEnd = true;
        else
            _amplitude *= _attenuation;
    }
}
