using System.Numerics;
using CSCommon.Map;

namespace ClientOnly.Building;

/// <summary>
/// The player's troop flies with a teleporter: it vanishes, the camera rises, glides to the goal, and finds the troop there.
/// </summary>
public sealed class TransportHandler : SchedulerRegister
{
    private const int TimeConfig = 102;
    private const int EffectConfig = 103;
    private const int ZoomConfig = 104;
    private const float ShowDelay = 0.8f;
    private const float LeastWay = 0.00001f;

    private readonly CameraMediator _cameraMediator;
    private readonly EffectMediator _effectMediator;
    private readonly GroupsMediator _groupsMediator;
    private readonly MapProxy _mapProxy;
    private readonly float _raiseTime;
    private readonly float _downTime;
    private readonly float _zoomSize;
    private readonly int _raiseEffect;
    private readonly int _downEffect;
    private GroupData _group = null!;
    private GroupView? _groupView;
    private Vector3 _startPosition;
    private Vector3 _destination;
    private Vector3 _way;
    private float _elapse;
    private float _startSize;
    private float _moveTime;

    public TransportHandler(Mediator owner)
    {
        MiscConfig.Get(TimeConfig, 0, out _raiseTime);
        MiscConfig.Get(TimeConfig, 2, out _downTime);
        MiscConfig.Get(ZoomConfig, 0, out _zoomSize);
        MiscConfig.Get(EffectConfig, 0, out _raiseEffect);
        MiscConfig.Get(EffectConfig, 1, out _downEffect);
        _cameraMediator = owner.RetrieveMediator<CameraMediator>()!;
        _effectMediator = owner.RetrieveMediator<EffectMediator>()!;
        _groupsMediator = owner.RetrieveMediator<GroupsMediator>()!;
        _mapProxy = owner.RetrieveProxy<MapProxy>();
    }

    public void Start(GroupData group, float moveTime, Vector3 destination)
    {
        _group = group;
        _moveTime = moveTime;
        _destination = destination;
        _groupsMediator.HideGroup(group);
        _groupView = _groupsMediator.GetGroup(group);
        _effectMediator.AddEffect(_groupView, _raiseEffect, group.Position.ToFloatVec());
        _cameraMediator.EnableCameraTrace(false);
        _startPosition = _cameraMediator.MainCameraRoot.Transform.Position;
        _way = (destination - _startPosition) with { Y = 0f };
        if (_way.Length() <= LeastWay)
            _way = Vector3.Zero;
        _elapse = 0f;
        _startSize = _cameraMediator.MainCamera?.OrthographicSize ?? 0f;
        RepeatCall(0f, ZoomOut);
    }

    /// <summary>The scene is left.</summary>
    public void Clear()
    {
        CancelCallback(MoveCamera);
        CancelCallback(ZoomOut);
        CancelCallback(ReleaseCamera);
        CancelCallback(DelayShowUnits);
    }

    private void ZoomOut(float seconds)
    {
        if (Advance(seconds, _raiseTime, out float share))
        {
            CancelCallback(ZoomOut);
            _elapse = 0f;
            RepeatCall(0f, MoveCamera);
        }
        if (_cameraMediator.MainCamera is { } camera)
            camera.OrthographicSize = _startSize + share * _zoomSize;
        _cameraMediator.UpdatePosition();
    }

    private void MoveCamera(float seconds)
    {
        if (Advance(seconds, _moveTime, out float share))
        {
            CancelCallback(MoveCamera);
            _effectMediator.AddEffect(_groupView, _downEffect, _destination);
            DelayCall(_downTime, ReleaseCamera);
            DelayCall(ShowDelay, DelayShowUnits);
        }
        Vector3 point = _startPosition + _way * share;
        if (_cameraMediator.MainCamera is { } camera)
            point = CameraTrace.ClampPoint(camera, _mapProxy.Manager.Current, point);
        _cameraMediator.MainCameraRoot.Transform.Position = point;
        _cameraMediator.UpdatePosition();
    }

    private bool Advance(float seconds, float whole, out float share)
    {
        _elapse += seconds;
        share = whole > 0f ? float.Min(_elapse / whole, 1f) : 1f;
        return _elapse > whole;
    }

    private void ReleaseCamera(float seconds) => _cameraMediator.EnableCameraTrace(true);

    private void DelayShowUnits(float seconds) => _groupsMediator.ShowGroup(_group);
}
