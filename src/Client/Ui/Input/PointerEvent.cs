using System.Numerics;

namespace ClientOnly.UI;

/// <summary>Tells the scripts of the left mouse button, wherever the pointer is.</summary>
public sealed class PointerEvent : Component
{
    private ScriptFunction? _mouseDownFunc, _mousePressFunc, _mouseUpFunc;
    private bool _mouseDown;

    public void SetMouseDownAction(ScriptFunction? function) => _mouseDownFunc = function;

    public void SetMousePressAction(ScriptFunction? function) => _mousePressFunc = function;

    public void SetMouseUpAction(ScriptFunction? function) => _mouseUpFunc = function;

    protected override void OnFrame()
    {
        InputState input = Platform.Input;
        if (input.WasMousePressed(0))
        {
            _mouseDown = true;
            Tell(_mouseDownFunc);
        }
        else if (_mouseDown && input.IsMouseDown(0))
        {
            Tell(_mousePressFunc);
        }
        else if (_mouseDown && input.WasMouseReleased(0))
        {
            Tell(_mouseUpFunc);
            _mouseDown = false;
        }
    }

    private static void Tell(ScriptFunction? function) =>
        function?.CallBack(ScriptValue.Host(PointerEvents.Selected), new Vector3(Platform.Input.MousePosition, 0f));
}
