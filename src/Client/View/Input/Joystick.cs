using System.Numerics;

namespace ClientOnly.Gamepad;

/// <summary>A stick that appears where the finger goes down. The direction keys do the same without it.</summary>
public sealed class Joystick
{
    public const string AssetPath = "Assets/Res/UI/Gamepad/Joystick.prefab";

    /// <summary>A key counts as a finger that moves so many pixels a step.</summary>
    private const float KeyMovement = 10f;

    /// <summary>The arrow's picture points down.</summary>
    private const float PointerTurn = 90f;

    private readonly float _radians;
    private readonly RectTransform _root, _pointer, _handle;
    private readonly Camera? _uiCamera;
    private readonly Canvas? _canvas;
    private readonly Action<Vector2, Vector2> _joystickRoll;
    private bool _isEnabled = true;
    private bool _isStart;
    private bool _isSteeredByKeys;
    private bool _hasInput;
    private Vector2 _lastDirection, _lastDirection1;
    private Vector2 _lastPoint, _lastPoint1;

    /// <param name="joystickRoll">
    /// Gets the stick's direction and the finger's last movement in pixels of the design, whatever the window's size; a released
    /// stick is told once, with zeros.
    /// </param>
    public Joystick(Transform parent, ObjectTemplate template, Action<Vector2, Vector2> joystickRoll)
    {
        _joystickRoll = joystickRoll;
        _uiCamera = SceneObject.Find("/UICamera")?.GetComponent<Camera>();
        _root = template.Instantiate(parent).RectTransform!;
        _canvas = parent.SceneObject.GetComponentInParent<Canvas>();
        _radians = _root.Rect.Width / 2f;
        _handle = (RectTransform)_root.Find("Handle")!;
        _pointer = (RectTransform)_root.Find("Pointer")!;
        Hide();
    }

    /// <summary>Works without being seen.</summary>
    public bool IsHide { get; set; }

    public void SetActive(bool enabled)
    {
        _isEnabled = enabled;
        if (!enabled || !GameGlobalSetting.FightGmState)
            Hide();
    }

    public void Clear()
    {
        _lastDirection = _lastPoint = Vector2.Zero;
        _hasInput = _isStart = _isSteeredByKeys = false;
    }

    public void Destroy()
    {
        if (_root.Alive())
            _root.SceneObject.DestroyNow();
    }

    public void Update(float deltaTime)
    {
        if (!_isEnabled)
            return;
        Vector2 keys = ReadKeys();
        if (keys != Vector2.Zero)
            HandleKeys(keys);
        else
            HandleTouch();
        bool isHeld = _lastDirection != Vector2.Zero;
        if (isHeld || _hasInput)
            _joystickRoll(_lastDirection, _lastDirection1);
        _hasInput = isHeld;
    }

    /// <summary>It goes with the finger also when the battle was halted meanwhile and nobody calls <see cref="Update"/>.</summary>
    public void HideReleased()
    {
        if (_root.SceneObject.ActiveSelf && Platform.Input.Touches.Count == 0)
            Hide();
    }

    /// <summary>Shows which way it goes.</summary>
    public void SetPinterDirection(float radians)
    {
        _pointer.SceneObject.SetActive(true);
        _pointer.LocalEulerAngles = new(0f, 0f, float.RadiansToDegrees(radians) + PointerTurn);
    }

    private static Vector2 ReadKeys() => PointerEvents.IsTyping
        ? Vector2.Zero
        : new(Axis(Key.A, Key.Left, Key.D, Key.Right), Axis(Key.S, Key.Down, Key.W, Key.Up));

    private static int Axis(Key less, Key less2, Key more, Key more2)
    {
        InputState input = Platform.Input;
        return (input.IsKeyDown(more) || input.IsKeyDown(more2) ? 1 : 0) - (input.IsKeyDown(less) || input.IsKeyDown(less2) ? 1 : 0);
    }

    private void HandleKeys(Vector2 keys)
    {
        _isSteeredByKeys = true;
        Roll(keys, keys * KeyMovement);
        if (!Platform.Input.WasMouseReleased(0))
            return;
        _isStart = false;
        Hide();
    }

    private void HandleTouch()
    {
        if (_isSteeredByKeys)
            Roll(Vector2.Zero, Vector2.Zero);
        _isSteeredByKeys = false;
        IReadOnlyList<Touch> touches = Platform.Input.Touches;
        if (touches.Count > 1)
            return;
        Touch touch = touches.Count == 1 ? touches[0] : default;
        if (touches.Count == 1 && touch.Phase == TouchPhase.Began)
        {
            if (PointerEvents.IsOverCanvas(touch.FingerId) && !IsHide)
                return;
            _isStart = true;
            Show(touch.Position);
        }
        if (!_isStart)
            return;
        if (touches.Count == 0 || touch.Phase is TouchPhase.Ended or TouchPhase.Canceled)
        {
            _isStart = false;
            Roll(Vector2.Zero, Vector2.Zero);
            Hide();
            return;
        }
        Vector2 way = touch.Position - _lastPoint;
        way = way.Length() > 1e-5f ? Vector2.Normalize(way) : Vector2.Zero;
        Vector2 movement = (touch.Position - _lastPoint1) / (_canvas?.ScaleFactor ?? 1f);
        _lastPoint1 = touch.Position;
        _handle.AnchoredPosition = way * _radians;
        Roll(way, movement);
    }

    private void Roll(Vector2 direction, Vector2 movement)
    {
        _lastDirection = direction;
        _lastDirection1 = movement;
    }

    private void Show(Vector2 point)
    {
        _lastPoint = _lastPoint1 = point;
        if (((RectTransform)_root.Parent!).ScreenToLocal(point, _uiCamera, out Vector2 place))
            _root.LocalPosition = new(place, 0f);
        _handle.AnchoredPosition = Vector2.Zero;
        if (!IsHide)
            _root.SceneObject.SetActive(GameGlobalSetting.FightGmState);
    }

    private void Hide()
    {
        _pointer.SceneObject.SetActive(false);
        _root.SceneObject.SetActive(false);
    }
}
