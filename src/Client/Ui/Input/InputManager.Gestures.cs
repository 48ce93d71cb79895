using System.Numerics;

namespace ClientOnly.UI;

// From buttons and fingers to gestures.
public sealed partial class InputManager
{
    public const float DefaultMoveTolerace = 20f;

    private const float SqrDoubleClickDistance = 2500f, m_longPressTime = 0.5f, ClickWindow = 0.5f;

    /// <summary>Scale of a step of the wheel.</summary>
    private const float WheelStep = 0.1f;

    private readonly List<Touch> _fingers = [];
    private bool m_isTouch, m_isMove, m_isScale, m_hasSendLongPress, m_dontResponseClick, m_isClicked;
    private float m_timer, m_clickTimer;
    private Vector2 m_lastClickPos, m_pointPos, m_realPos;

    /// <summary>The step, and how far the fingers are apart.</summary>
    private Vector2 m_scaleDelta;

    /// <summary>The second finger as it last was while there were two.</summary>
    private Touch m_touchScale;

    private void OnUpdate(float elapsed)
    {
        if (!m_active)
            return;
        _fingers.Clear();
        var touches = Platform.Input.Touches;
        for (int i = 0; i < touches.Count; i++)
        {
            // finger 0 is the mouse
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
        m_dontResponseClick = false;
        var input = Platform.Input;
        if (input.WasMousePressed(0))
            Begin(input.MousePosition, 0);
        if (m_isTouch && input.IsMouseDown(0))
            Hold(input.MousePosition);
        if (m_isTouch && input.WasMouseReleased(0))
            End(input.MousePosition);
        if (input.Wheel.Y == 0f)
            return;
        m_scaleDelta.X = input.Wheel.Y * WheelStep;
        Send(InputType.OnScale, m_scaleDelta);
    }

    private void StepFingers()
    {
        var touch = _fingers[0];
        if (_fingers.Count == 1)
        {
            if (touch.Phase == TouchPhase.Began)
                Begin(touch.Position, touch.FingerId);
            else if (m_isTouch && touch.Phase is TouchPhase.Stationary or TouchPhase.Moved)
                Hold(touch.Position);
            else if (m_isTouch)
                End(touch.Position);
        }
        else if (_fingers.Count == 2)
        {
            m_dontResponseClick = true;
            m_touchScale = _fingers[1];
            if (m_touchScale.Phase == TouchPhase.Began)
            {
                m_scaleDelta.Y = Vector2.Distance(touch.Position, m_touchScale.Position);
                m_isScale = true;
            }
        }
        Pinch(touch);
    }

    private void Pinch(Touch touch)
    {
        if (!m_isScale)
            return;
        if (m_scaleDelta.Y > 0f && (touch.Phase == TouchPhase.Moved || m_touchScale.Phase == TouchPhase.Moved))
        {
            float distance = Vector2.Distance(touch.Position, m_touchScale.Position);
            m_scaleDelta = new(distance / m_scaleDelta.Y - 1f, distance);
            Send(InputType.OnScale, m_scaleDelta);
        }
        m_isScale = !IsOver(touch) && !IsOver(m_touchScale);
    }

    private static bool IsOver(Touch touch) => touch.Phase is TouchPhase.Ended or TouchPhase.Canceled;

    private void Begin(Vector2 position, int finger)
    {
        (m_isTouch, m_isMove, m_hasSendLongPress) = (true, false, false);
        (m_pointPos, m_timer) = (position, 0f);
        IsTouchOnUI = PointerEvents.IsOverCanvas(finger);
        TouchObject = IsTouchOnUI ? PointerEvents.Selected : null;
        Send(InputType.OnTouchBegin, m_pointPos);
    }

    private void Hold(Vector2 position)
    {
        m_timer += Clock.DeltaTime;
        m_realPos = position;
        if (m_isMove)
        {
            Send(InputType.OnMove, m_realPos);
        }
        else if (Vector2.Distance(m_realPos, m_pointPos) > MoveTolerace)
        {
            m_isMove = true;
            Send(InputType.OnMoveBegin, m_realPos);
        }
        else if (!m_hasSendLongPress && m_timer > m_longPressTime)
        {
            m_hasSendLongPress = true;
            Send(InputType.OnLongPress, m_realPos);
        }
    }

    private void End(Vector2 position)
    {
        m_realPos = position;
        if (m_isMove)
            Send(InputType.OnMoveEnd, m_realPos);
        else if (m_timer > m_longPressTime)
            Send(InputType.OnEndLongPress, m_realPos);
        else if (!m_dontResponseClick)
            Click();
        if (m_isMove)
            (m_isClicked, m_clickTimer) = (false, 0f);
        m_isTouch = m_isMove = false;
        Send(InputType.OnTouchEnd, m_realPos);
        (TouchObject, IsTouchOnUI) = (null, false);
    }

    /// <summary>The scripts hear of a click first. Only the host's handlers make double clicks possible.</summary>
    private void Click()
    {
        SendToScripts(InputType.OnClick, m_realPos);
        if (_handlers[(int)InputType.OnClick] is not { } handlers)
            return;
        handlers(m_realPos);
        bool isSecond = m_isClicked && Vector2.DistanceSquared(m_realPos, m_lastClickPos) <= SqrDoubleClickDistance;
        (m_isClicked, m_clickTimer) = (!isSecond, 0f);
        if (isSecond)
            Send(InputType.OnDoubleClick, m_realPos);
        else
            m_lastClickPos = m_realPos;
    }

    private void StepKeys()
    {
        if (PointerEvents.IsTyping)
            return;
        // listeners may come and go meanwhile
        for (int i = 0; i < keys.Count; i++)
        {
            int key = keys[i];
            if (!Platform.Input.WasKeyReleased((Key)key))
                continue;
            var listeners = m_onKeyPressed[key];
            for (int k = 0; k < listeners.Count; k++)
                listeners[k](key);
        }
    }

    private void StepClickWindow()
    {
        if (!m_isClicked)
            return;
        m_clickTimer += Clock.DeltaTime;
        if (m_clickTimer >= ClickWindow)
            (m_isClicked, m_clickTimer) = (false, 0f);
    }
}
