/*
 * Moves its object straight away from the parent's origin over a given time, then back within
 * zoomInTime. ZoomOut sets the goal and enables the component, OnFrame takes the steps, and the
 * component disables itself once the return time is over.
 */
using System.Numerics;

namespace ClientOnly.BattleCamera;

/// <summary>Backs away for a while and comes back quickly.</summary>
public sealed class CameraAutoZoom : Component
{
    [Stored] public float distance = 10f;
    [Stored] public float zoomInTime = 0.3f;

    private Vector3 _startPoint;
    private Vector3 _targetPoint;
    private float _elapse;
    private float _duration;

    protected override void OnCreated()
    {
        _startPoint = Transform.LocalPosition;
        Enabled = false;
    }

    public void ZoomOut(float duration)
    {
        _elapse = 0f;
        _duration = duration;
        float length = _startPoint.Length();
        // From (0, 3, 4), 5 long, a distance of 10 leads to (0, 9, 12), 15 long. A start at the
        // origin has no direction, so the goal stays there.
        _targetPoint = length > 1e-5f ? _startPoint / length * (length + distance) : Vector3.Zero;
        Enabled = true;
    }

    protected override void OnFrame()
    {
        _elapse += Clock.DeltaTime;
        // A duration of 0 fails this test at once, so the division below never meets it.
        if (_elapse < _duration)
        {
            MoveTowards(_targetPoint, distance / _duration);
            return;
        }
        MoveTowards(_startPoint, distance / zoomInTime);
        if (_elapse - _duration > zoomInTime)
            Enabled = false;
    }

    private void MoveTowards(Vector3 point, float speed)
    {
        Vector3 way = point - Transform.LocalPosition;
        float step = speed * Clock.DeltaTime, length = way.Length();
        Transform.LocalPosition = length <= step ? point : Transform.LocalPosition + way / length * step;
    }
}
