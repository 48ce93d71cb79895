namespace ClientOnly.UI;

/// <summary>Tells the scripts of drags on its object.</summary>
public sealed class DragTrigger : Component, IDragBegin, IDrag, IDragEnd
{
    private ScriptFunction? m_onLuaBeginDrag, m_onLuaOnDrag, m_onLuaEndDrag;

    public void SetLuaBeginDragAction(ScriptFunction? function) => m_onLuaBeginDrag = function;

    public void SetLuaOnDragAction(ScriptFunction? function) => m_onLuaOnDrag = function;

    public void SetLuaEndDragAction(ScriptFunction? function) => m_onLuaEndDrag = function;

    public void OnDragBegin(PointerData e) => m_onLuaBeginDrag?.CallBack(ScriptValue.Host(e));

    public void OnDrag(PointerData e) => m_onLuaOnDrag?.CallBack(ScriptValue.Host(e));

    public void OnDragEnd(PointerData e) => m_onLuaEndDrag?.CallBack(ScriptValue.Host(e));
}
