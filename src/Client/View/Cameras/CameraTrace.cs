/*
 * Works after the frame's other updates: OnLateFrame brings the object nearer to its target and
 * the camera's size nearer to the wanted one, then tells the listener. The switches for following
 * and zooming are independent of each other. A flight begun by MoveToTarget takes the place of
 * both until it arrives. Each position taken from a target passes through ClampPoint, which
 * depends on the camera's current size.
 */
using System.Numerics;
using ClientOnly.Movement;
using CSCommon.Map;

namespace ClientOnly.BattleCamera;

/// <summary>Moves the battle's camera after what it follows, eases its size, and keeps it on the map.</summary>
public sealed class CameraTrace : Component
{
    private const float LeastSizeChange = 0.1f;

    [Stored] public float zoomOutSpeed = 1f;
    [Stored] public bool enableFollow = true;
    [Stored] public bool enableZoom = true;

    private IMovable? _target;
    private Camera _camera = null!;
    private float _targetSize;
    /// <summary>
    /// False makes every approach a jump, flights included.
    /// </summary>
    private bool _interpolatePosition;
    /// <summary>
    /// The last group followed. It stays when a later target has none, and while it is null,
    /// Approach jumps.
    /// </summary>
    private GroupData? _troop;
    private float _lerpSpeed = 0.05f;
    private float _lerpToTargetSpeed = 0.1f;
    private bool _enableMoveToTarget;
    private Vector3 _targetPosOffset;

    /// <summary>Called when the camera may have moved.</summary>
    public Action? UpdatePosition { get; set; }

    public MapManager MapManager { get; set; } = null!;

    protected override void OnCreated()
    {
        _camera = SceneObject.GetComponentInChildren<Camera>(includeInactive: true)!;
        _targetSize = _camera.OrthographicSize;
    }

    public void SetFollowTarget(IMovable? target, bool immediate)
    {
        // Null doesn't end the following; the earlier target stays. Only Clear lets go of it.
        if (target == null)
            return;
        SetTarget(target);
        _interpolatePosition = !immediate;
        if (immediate)
            SyncTransform();
    }

    /// <summary>Flies to a far target instead of jumping there.</summary>
    public void MoveToTarget(IMovable? target, float speed)
    {
        if (target == null)
            return;
        SetTarget(target);
        // Within a distance of 1 no flight is begun, and the ordinary following covers the rest.
        if ((target.Position - Transform.Position).LengthSquared() <= 1f)
            return;
        _lerpToTargetSpeed = speed;
        _enableMoveToTarget = true;
    }

    private void SetTarget(IMovable target)
    {
        _target = target;
        if (target is Role { Data.Group: { } group })
            _troop = group;
    }

    public void SyncTransform()
    {
        if (_target != null)
            Transform.Position = ClampPoint(_target.Position);
    }

    /// <summary>Shows at once what it would otherwise come to in time: nobody has seen the frames between.</summary>
    public void CatchUp()
    {
        // The size comes first, because the limits that SyncTransform keeps to follow from it.
        SetCameraSize(_targetSize, immediate: true);
        if (enableFollow)
            SyncTransform();
    }

    /// <summary>What is wanted while the camera doesn't zoom is taken as soon as it does.</summary>
    public void SetCameraSize(float size, bool immediate)
    {
        // A size chosen by hand wins: the request is dropped entirely and isn't remembered for
        // later.
        if (GmTools.ManualCameraSize)
            return;
        _targetSize = size;
        if (immediate && enableZoom)
            _camera.OrthographicSize = size;
    }

    /// <summary>Also where the size doesn't follow anything.</summary>
    public void ForceCameraSize(float size) => _camera.OrthographicSize = _targetSize = size;

    public void SetTargetOffset(Vector3 offset) => _targetPosOffset = offset;

    /// <summary>
    /// The wanted size and both switches outlast this; only the target, its group and the offset
    /// go.
    /// </summary>
    public void Clear()
    {
        _target = null;
        _troop = null;
        _targetPosOffset = Vector3.Zero;
    }

    protected override void OnLateFrame()
    {
        if (_target != null && (enableFollow || enableZoom))
        {
            if (_enableMoveToTarget)
            {
                // The frame of arrival moves nothing, so it returns without telling the listener.
                // Ordinary following resumes in the next frame.
                if (!Fly())
                    return;
            }
            else
            {
                if (enableFollow)
                    Approach(ClampPoint(_target.Position), _lerpSpeed);
                if (enableZoom && !GmTools.ManualCameraSize)
                    EaseSize();
            }
        }
        UpdatePosition?.Invoke();
    }

    private bool Fly()
    {
        Vector3 point = ClampPoint(_target!.Position);
        if ((point - Transform.Position).LengthSquared() <= 1f)
        {
            _enableMoveToTarget = false;
            return false;
        }
        Approach(point, _lerpToTargetSpeed);
        return true;
    }

    private void Approach(Vector3 point, float share)
    {
        if (!_interpolatePosition || _troop == null)
        {
            Transform.Position = point;
            return;
        }
        Vector3 position = Transform.Position;
        // A share of what is left is covered in each frame, so the movement slows as it nears:
        // with 0.05, x goes from 0 towards 10 by way of 0.5 and 0.975. Height is always set to 0.
        share = float.Clamp(share, 0f, 1f);
        Transform.Position = new(
            Round(position.X + (point.X - position.X) * share), 0f, Round(position.Z + (point.Z - position.Z) * share));
    }

    private void EaseSize()
    {
        float difference = _targetSize - _camera.OrthographicSize;
        // The clamp keeps a long frame from overshooting. With a speed of 1, a frame of 0.02
        // seconds and a difference of 5, the size changes by 0.1; a difference of 0.1 or less is
        // left as it is.
        if (float.Abs(difference) > LeastSizeChange)
            _camera.OrthographicSize += difference * float.Clamp(zoomOutSpeed * Clock.DeltaTime, 0f, 1f);
    }

    private Vector3 ClampPoint(Vector3 point) => ClampPoint(_camera, MapManager.Current, point + _targetPosOffset);

    /// <summary>The place nearest to the point where the picture shows nothing beyond the map; its middle when the map is smaller.</summary>
    public static Vector3 ClampPoint(Camera camera, MapData? map, Vector3 point)
    {
        // No map, or one marked as smaller than the picture, sets no limits; only the height is
        // flattened.
        if (map == null || map.CameraSizeOverMapSize)
            return point with { Y = 0f };
        Vector2 size = map.Size.ToFloatVec();
        // The orthographic size is half the picture's height. A size of 5 with an aspect of 2
        // shows 20 by 10, so on a map of 50 by 30 x stays within 10 to 40 and z within 5 to 25.
        float height = 2f * camera.OrthographicSize;
        return new(Round(Clamp(point.X, camera.Aspect * height, size.X)), 0f, Round(Clamp(point.Z, height, size.Y)));
    }

    /// <summary>
    /// The first case is needed as well for float.Clamp, which throws when its lower limit exceeds
    /// the upper.
    /// </summary>
    private static float Clamp(float value, float view, float map) =>
        map <= view ? map / 2f : float.Clamp(value, view / 2f, map - view / 2f);

    private static float Round(float value) => (float)double.Round(value, 3);
}
