namespace ClientOnly.UI;

/// <summary>The functions that scripts have given to a widget: one for each channel and id, as a rule the widget's own.</summary>
public sealed class CallBackListener
{
    private readonly Dictionary<CallBackType, Dictionary<int, LuaCall>> _registerLuaCallDic = [];

    /// <summary>Takes the place of the function that was there; one that is switched off stays off.</summary>
    public void AddLua(CallBackType type, int id, ScriptFunction? function)
    {
        if (!_registerLuaCallDic.TryGetValue(type, out Dictionary<int, LuaCall>? calls))
            _registerLuaCallDic[type] = calls = [];
        if (!calls.TryGetValue(id, out LuaCall? call))
            calls[id] = call = LuaCall.Create(null);
        _ = call + function;
    }

    /// <summary>Of every id.</summary>
    public void RemoveLua(CallBackType type)
    {
        if (_registerLuaCallDic.TryGetValue(type, out Dictionary<int, LuaCall>? calls))
            Release(calls);
    }

    public LuaCall? GetCallBack(CallBackType type, int id) =>
        _registerLuaCallDic.TryGetValue(type, out Dictionary<int, LuaCall>? calls) ? calls.GetValueOrDefault(id) : null;

    /// <summary>Also true for one that was given none as its function.</summary>
    public bool HasCallBack(CallBackType type, int id) => GetCallBack(type, id) != null;

    public void ActiveCallBack(CallBackType type, int id, bool active)
    {
        if (GetCallBack(type, id) is { } call)
            call.EnableLuaCall = active;
    }

    /// <summary>The function always gets three arguments.</summary>
    public void CallLua(CallBackType type, int id, ScriptValue arg1 = default, ScriptValue arg2 = default, ScriptValue arg3 = default) =>
        GetCallBack(type, id)?.CallWith(arg1, arg2, arg3);

    /// <summary>A tutorial that listens takes the usual function's place: it gets that along and decides itself whether to call it.</summary>
    public bool TryCallGuide(CallBackType guide, CallBackType usual, int id, ScriptValue widget, ScriptValue state = default)
    {
        if (!HasCallBack(guide, id))
            return false;
        CallLua(guide, id, widget, ScriptValue.Host(GetCallBack(usual, id)), state);
        return true;
    }

    public void Release()
    {
        foreach (Dictionary<int, LuaCall> calls in _registerLuaCallDic.Values)
            Release(calls);
        _registerLuaCallDic.Clear();
    }

    private static void Release(Dictionary<int, LuaCall> calls)
    {
        foreach (LuaCall call in calls.Values)
            ReferencePool.Release(call);
        calls.Clear();
    }
}
