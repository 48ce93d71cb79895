using System.Numerics;
using CSCommon.Map;

namespace ClientOnly.SandTable.View;

/// <summary>The map from above: the player drags and zooms it, and it never leaves the map.</summary>
public sealed class CameraController
{
    /// <summary>For each step of the wheel, and for fingers that move apart.</summary>
    private const float ScrollFactor = 40f;

    /// <summary>The nearest view, at which dragging and zooming have their plain speed.</summary>
    private const float CameraSize = 15f;

    private const float FarthestSize = 70f;
    private const float FocusSpeed = 150f;

    /// <summary>Units a pixel, in the nearest view on a screen of the design's height: the map follows the finger.</summary>
    private const float DragFactor = 1.6f / 100f;

    /// <summary>In a messenger on a desktop, whose wheel turns in large steps and whose mouse is dragged less far.</summary>
    private const float MessengerScroll = 0.001f, MessengerDrag = 1.5f;

    private readonly Transform _cameraRoot = SceneObject.Find("/MainCamera")!.Transform;
    private readonly Camera _camera = Camera.Main!;
    private readonly MapData? _mapData;
    private readonly Action<float> _cameraSizeChanged;
    private readonly Action _cameraPropertyChanged;
    private Vector2 _lastScreenPosition;
    private TweenHandle? _tweener;

    public CameraController(MapData? mapData, Action<float> cameraSizeChanged, Action cameraPropertyChanged)
    {
        _mapData = mapData;
        _cameraSizeChanged = cameraSizeChanged;
        _cameraPropertyChanged = cameraPropertyChanged;
        _camera.OrthographicSize = CameraSize;
        InputManager.Instance.AddListener(InputType.OnMoveBegin, OnMoveBegin);
        InputManager.Instance.AddListener(InputType.OnMove, OnMove);
        InputManager.Instance.AddListener(InputType.OnScale, OnScale);
    }

    public void Destroy()
    {
        InputManager.Instance.RemoveListener(InputType.OnMoveBegin, OnMoveBegin);
        InputManager.Instance.RemoveListener(InputType.OnMove, OnMove);
        InputManager.Instance.RemoveListener(InputType.OnScale, OnScale);
        _tweener?.Kill();
    }

    /// <summary>Shows a place from nearby.</summary>
    public void MoveTo(Vector3 worldPosition, bool useTween)
    {
        SetCameraSize(CameraSize);
        Vector3 target = Clamp(worldPosition);
        if (!useTween)
        {
            Place(target);
            return;
        }
        _tweener?.Kill();
        Vector3 way = target - _camera.Transform.Position;
        _tweener = Tweens.Move(_cameraRoot, target, new Vector2(way.X, way.Z).Length() / FocusSpeed)
            .OnUpdate(_cameraPropertyChanged)
            .OnComplete(() => _tweener = null);
    }

    public void SetCameraSize(float size)
    {
        _camera.OrthographicSize = size;
        _cameraSizeChanged(size);
        // A larger view may no longer fit where it stood.
        Place(Clamp(_cameraRoot.Position));
    }

    private void OnScale(Vector2 delta)
    {
        float size = _camera.OrthographicSize;
        float rate = size / CameraSize * (WechatUtils.IsWxPC ? MessengerScroll : 1f);
        size -= delta.X * ScrollFactor * rate;
        SetCameraSize(float.Clamp(size, CameraSize, FarthestSize));
    }

    private void OnMoveBegin(Vector2 screenPosition) => _lastScreenPosition = screenPosition;

    private void OnMove(Vector2 screenPosition)
    {
        Vector2 way = screenPosition - _lastScreenPosition;
        if (InputManager.IsTouchOnUI || way.LengthSquared() < 1e-10f)
            return;
        way *= _camera.OrthographicSize / CameraSize * DragFactor * GameGlobalSetting.DesignHeight / _camera.PixelHeight;
        if (WechatUtils.IsWxPC)
            way *= MessengerDrag;
        _lastScreenPosition = screenPosition;
        Place(Clamp(_cameraRoot.Position - new Vector3(way.X, 0f, way.Y)));
    }

    private Vector3 Clamp(Vector3 point) => CameraTrace.ClampPoint(_camera, _mapData, point);

    private void Place(Vector3 position)
    {
        _cameraRoot.Position = position;
        _cameraPropertyChanged();
    }
}
