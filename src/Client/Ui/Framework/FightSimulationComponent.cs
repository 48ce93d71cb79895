namespace ClientOnly.UI;

/// <summary>Carries numbered messages with a text to the scripts, and to a listener of the host's.</summary>
public sealed class FightSimulationComponent : Component
{
    private LuaCall? m_LuaCallBack;
    private Action<int, string>? m_MsgHandle;

    public void SetCallBack(ScriptFunction? function) => m_LuaCallBack = (m_LuaCallBack ?? LuaCall.Create(null)) + function;

    public void SendLuaMsg(int id, string text)
    {
        if (m_LuaCallBack == null)
            Log.Error("没有设置Lua回调");
        else
            m_LuaCallBack.CallWith(id, text);
    }

    public void SetMsgHandle(Action<int, string>? handler) => m_MsgHandle = handler;

    public void SendMsg(int id, string text) => m_MsgHandle?.Invoke(id, text);
}
