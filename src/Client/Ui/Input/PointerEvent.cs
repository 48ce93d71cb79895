using System.Numerics;

namespace ClientOnly.UI;

/// <summary>Tells the scripts of the left mouse button, wherever the pointer is.</summary>
public sealed class PointerEvent : Component
{
    private ScriptFunction? m_MouseDownFunc, m_MousePressFunc, m_MouseUpFunc;
    private bool mouseDown;

    public void SetMouseDownAction(ScriptFunction? function) => m_MouseDownFunc = function;

    public void SetMousePressAction(ScriptFunction? function) => m_MousePressFunc = function;

    public void SetMouseUpAction(ScriptFunction? function) => m_MouseUpFunc = function;

    protected override void OnFrame()
    {
        var input = Platform.Input;
        if (input.WasMousePressed(0))
        {
            mouseDown = true;
            Tell(m_MouseDownFunc);
        }
        else if (mouseDown && input.IsMouseDown(0))
        {
            Tell(m_MousePressFunc);
        }
        else if (mouseDown && input.WasMouseReleased(0))
        {
            Tell(m_MouseUpFunc);
            mouseDown = false;
        }
    }

    private static void Tell(ScriptFunction? function) =>
        function?.CallBack(ScriptValue.Host(PointerEvents.Selected), new Vector3(Platform.Input.MousePosition, 0f));
}
