using System.Numerics;

namespace ClientOnly.UI;

// From buttons and fingers to gestures.
public sealed partial class InputManager
{
    public const float DefaultMoveTolerace = 20f;

    private const float SqrDoubleClickDistance = 2500f, LongPressTime = 0.5f, ClickWindow = 0.5f;

    /// <summary>Scale of a step of the wheel.</summary>
    private const float WheelStep = 0.1f;

    private readonly List<Touch> _fingers = [];

    /// <summary>Who listened to a key when it was let go.</summary>
    private readonly List<(int Key, Action<int> Listener)> _heard = [];

    private bool _isTouch, _isMove, _isScale, _hasSendLongPress, _dontResponseClick, _isClicked;
    private float _timer, _clickTimer;
    private Vector2 _lastClickPos, _pointPos, _realPos;

    /// <summary>The step, and how far the fingers are apart.</summary>
    private Vector2 _scaleDelta;

    /// <summary>The second finger as it last was while there were two.</summary>
    private Touch _touchScale;

    private void OnUpdate(float elapsed)
    {
        if (!_active)
            return;
        _fingers.Clear();
        IReadOnlyList<Touch> touches = Platform.Input.Touches;
        for (int i = 0; i < touches.Count; i++)
        {
            // Finger 0 is the mouse.
            if (touches[i].FingerId != 0)
                _fingers.Add(touches[i]);
        }
        if (_fingers.Count > 0)
            StepFingers();
        else
            StepMouse();
        StepKeys();
        StepClickWindow();
    }

    private void StepMouse()
    {
        _dontResponseClick = false;
        InputState input = Platform.Input;
        if (input.WasMousePressed(0))
            Begin(input.MousePosition, 0);
        if (_isTouch && input.IsMouseDown(0))
            Hold(input.MousePosition);
        if (_isTouch && input.WasMouseReleased(0))
            End(input.MousePosition);
        if (input.Wheel.Y == 0f)
            return;
        _scaleDelta.X = input.Wheel.Y * WheelStep;
        Send(InputType.OnScale, _scaleDelta);
    }

    private void StepFingers()
    {
        Touch touch = _fingers[0];
        if (_fingers.Count == 1)
        {
            if (touch.Phase == TouchPhase.Began)
                Begin(touch.Position, touch.FingerId);
            else if (_isTouch && touch.Phase is TouchPhase.Stationary or TouchPhase.Moved)
                Hold(touch.Position);
            else if (_isTouch)
                End(touch.Position);
        }
        else if (_fingers.Count == 2)
        {
            _dontResponseClick = true;
            _touchScale = _fingers[1];
            if (_touchScale.Phase == TouchPhase.Began)
            {
                _scaleDelta.Y = Vector2.Distance(touch.Position, _touchScale.Position);
                _isScale = true;
            }
        }
        Pinch(touch);
    }

    private void Pinch(Touch touch)
    {
        if (!_isScale)
            return;
        if (_scaleDelta.Y > 0f && (touch.Phase == TouchPhase.Moved || _touchScale.Phase == TouchPhase.Moved))
        {
            float distance = Vector2.Distance(touch.Position, _touchScale.Position);
            _scaleDelta = new(distance / _scaleDelta.Y - 1f, distance);
            Send(InputType.OnScale, _scaleDelta);
        }
        _isScale = !IsOver(touch) && !IsOver(_touchScale);
    }

    private static bool IsOver(Touch touch) => touch.Phase is TouchPhase.Ended or TouchPhase.Canceled;

    private void Begin(Vector2 position, int finger)
    {
        (_isTouch, _isMove, _hasSendLongPress) = (true, false, false);
        (_pointPos, _timer) = (position, 0f);
        IsTouchOnUI = PointerEvents.IsOverCanvas(finger);
        TouchObject = IsTouchOnUI ? PointerEvents.Selected : null;
        Send(InputType.OnTouchBegin, _pointPos);
    }

    private void Hold(Vector2 position)
    {
        _timer += Clock.DeltaTime;
        _realPos = position;
        if (_isMove)
        {
            Send(InputType.OnMove, _realPos);
        }
        else if (Vector2.Distance(_realPos, _pointPos) > MoveTolerace)
        {
            _isMove = true;
            Send(InputType.OnMoveBegin, _realPos);
        }
        else if (!_hasSendLongPress && _timer > LongPressTime)
        {
            _hasSendLongPress = true;
            Send(InputType.OnLongPress, _realPos);
        }
    }

    private void End(Vector2 position)
    {
        _realPos = position;
        if (_isMove)
            Send(InputType.OnMoveEnd, _realPos);
        else if (_timer > LongPressTime)
            Send(InputType.OnEndLongPress, _realPos);
        else if (!_dontResponseClick)
            Click();
        if (_isMove)
            (_isClicked, _clickTimer) = (false, 0f);
        _isTouch = _isMove = false;
        Send(InputType.OnTouchEnd, _realPos);
        (TouchObject, IsTouchOnUI) = (null, false);
    }

    /// <summary>The scripts hear of a click first. Only the host's handlers make double clicks possible.</summary>
    private void Click()
    {
        SendToScripts(InputType.OnClick, _realPos);
        if (_handlers[(int)InputType.OnClick] is not { } handlers)
            return;
        handlers(_realPos);
        bool isSecond = _isClicked && Vector2.DistanceSquared(_realPos, _lastClickPos) <= SqrDoubleClickDistance;
        (_isClicked, _clickTimer) = (!isSecond, 0f);
        if (isSecond)
            Send(InputType.OnDoubleClick, _realPos);
        else
            _lastClickPos = _realPos;
    }

    private void StepKeys()
    {
        if (PointerEvents.IsTyping)
            return;
        _heard.Clear();
        foreach (int key in _keys)
        {
            if (!Platform.Input.WasKeyReleased((Key)key))
                continue;
            foreach (Action<int> listener in _onKeyPressed[key])
                _heard.Add((key, listener));
        }
        foreach ((int key, Action<int> listener) in _heard)
        {
            // It may have gone meanwhile; who came in its place waits for the next press.
            if (_onKeyPressed.TryGetValue(key, out List<Action<int>>? listeners) && listeners.Contains(listener))
                listener(key);
        }
    }

    private void StepClickWindow()
    {
        if (!_isClicked)
            return;
        _clickTimer += Clock.DeltaTime;
        if (_clickTimer >= ClickWindow)
            (_isClicked, _clickTimer) = (false, 0f);
    }
}
