namespace ClientOnly.UI;

/// <summary>Tells the scripts of drags on its object.</summary>
public sealed class DragTrigger : Component, IDragBegin, IDrag, IDragEnd
{
    private ScriptFunction? _onLuaBeginDrag, _onLuaOnDrag, _onLuaEndDrag;

    public void SetLuaBeginDragAction(ScriptFunction? function) => _onLuaBeginDrag = function;

    public void SetLuaOnDragAction(ScriptFunction? function) => _onLuaOnDrag = function;

    public void SetLuaEndDragAction(ScriptFunction? function) => _onLuaEndDrag = function;

    public void OnDragBegin(PointerData e) => _onLuaBeginDrag?.CallBack(ScriptValue.Host(e));

    public void OnDrag(PointerData e) => _onLuaOnDrag?.CallBack(ScriptValue.Host(e));

    public void OnDragEnd(PointerData e) => _onLuaEndDrag?.CallBack(ScriptValue.Host(e));
}
