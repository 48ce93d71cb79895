/*
 * Narrows the camera's field of view, holds it and widens it again, for a number of cycles. Zoomin
 * registers OnTick, which walks through the states and cancels itself after the last cycle; Stop
 * does so early and restores the angle.
 */
namespace ClientOnly.BattleCamera;

/// <summary>Looks closer for a moment, by the camera's angle of view.</summary>
public sealed class CameraZoomin(Camera camera) : SchedulerRegister
{
    private float _amplitude;
    private uint _times;
    private float _delay, _zoominTime, _holdTime, _zoomoutTime;
    private float _elapse;
    private StateEnum _state;
    private float _baseFov = camera.FieldOfView;

    public enum StateEnum { None, Zoomin, Hold, Zoomout }

    public void Zoomin(float delay, float amplitude, uint times, float zoominTime, float holdTime, float zoomoutTime)
    {
        (_delay, _amplitude, _times) = (delay, amplitude, times);
        (_zoominTime, _holdTime, _zoomoutTime) = (zoominTime, holdTime, zoomoutTime);
        _elapse = 0f;
        // A restart in mid-run keeps the stored angle and the running callback. Reading the angle
        // now would take a narrowed one for the normal one.
        if (_state != StateEnum.None)
        {
            camera.FieldOfView = _baseFov;
        }
        else
        {
            _baseFov = camera.FieldOfView;
            RepeatCall(0f, OnTick);
        }
        _state = StateEnum.Zoomin;
    }

    public void Stop()
    {
        if (_state == StateEnum.None)
            return;
        _state = StateEnum.None;
        CancelCallback(OnTick);
        camera.FieldOfView = _baseFov;
    }

    public void OnTick(float deltaTime)
    {
        _elapse += Clock.DeltaTime;
        switch (_state)
        {
            // Until the delay is over no case matches, and only time is counted.
            case StateEnum.Zoomin when _elapse >= _delay:
                float share = Share(_elapse - _delay, _zoominTime);
                // With a normal angle of 60 and an amplitude of 10, half the time gives 55.
                camera.FieldOfView = _baseFov - share * _amplitude;
                if (share >= 1f)
                    Enter(StateEnum.Hold);
                break;
            case StateEnum.Hold when Share(_elapse, _holdTime) >= 1f:
                Enter(StateEnum.Zoomout);
                break;
            case StateEnum.Zoomout:
                float back = Share(_elapse, _zoomoutTime);
                camera.FieldOfView = _baseFov - (1f - back) * _amplitude;
                if (back >= 1f)
                    EndCycle();
                break;
        }
    }

    private void EndCycle()
    {
        // The delay applies before the first cycle only.
        _delay = 0f;
        // The count is unsigned, so a start with 0 wraps to the highest value and goes on until
        // Stop.
        if (--_times != 0)
        {
            Enter(StateEnum.Zoomin);
            return;
        }
        _state = StateEnum.None;
        CancelCallback(OnTick);
    }

    private void Enter(StateEnum state)
    {
        _state = state;
        _elapse = 0f;
    }

    /// <summary>
    /// A duration of zero or less counts as finished, which also avoids dividing by it.
    /// </summary>
    private static float Share(float elapsed, float duration) => duration <= 0f ? 1f : float.Min(elapsed / duration, 1f);
}
