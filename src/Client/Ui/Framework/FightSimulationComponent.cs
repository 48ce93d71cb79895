namespace ClientOnly.UI;

/// <summary>Carries numbered messages with a text to the scripts, and to a listener of the host's.</summary>
public sealed class FightSimulationComponent : Component
{
    private LuaCall? _luaCallBack;
    private Action<int, string>? _msgHandle;

    public void SetCallBack(ScriptFunction? function) => _luaCallBack = (_luaCallBack ?? LuaCall.Create(null)) + function;

    public void SendLuaMsg(int id, string text)
    {
        if (_luaCallBack == null)
            Log.Error("没有设置Lua回调");
        else
            _luaCallBack.CallWith(id, text);
    }

    public void SetMsgHandle(Action<int, string>? handler) => _msgHandle = handler;

    public void SendMsg(int id, string text) => _msgHandle?.Invoke(id, text);
}
