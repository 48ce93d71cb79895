namespace ClientOnly.Scripting;

/// <summary>The scripts' global table "LuaHostBridge". Its functions are looked up once and then kept.</summary>
public sealed class ScriptTable(LuaRuntime lua) : IScriptFunctions
{
    private readonly Dictionary<string, int> _luaFuncDic = [];

    /// <summary>Functions that answer something are missed once only.</summary>
    private readonly HashSet<string> _missing = [];

    private int _luaTable;

    /// <summary>The scripts have published the table.</summary>
    public bool IsPublished
    {
        get
        {
            if (_luaTable == 0)
                _luaTable = lua.Find("LuaHostBridge", isTable: true);
            return _luaTable != 0;
        }
    }

    public void CallFunction(string name, ReadOnlySpan<ScriptValue> arguments)
    {
        if (!TryFind(name, out int function))
            return;
        if (lua.TryCall(function, arguments, 0) is { } error)
            Log.Error($"call luaFunction error, function name: {name} exception: {error}");
    }

    public string CallForText(string name, ScriptValue argument) => (string?)CallFor(typeof(string), name, argument) ?? "";

    public object? CallForObject(string name, ScriptValue argument) => CallFor(typeof(object), name, argument);

    /// <summary>Later calls find nobody and say so.</summary>
    internal void Close()
    {
        _luaFuncDic.Clear();
        _missing.Clear();
        _luaTable = 0;
    }

    private object? CallFor(Type type, string name, ScriptValue argument)
    {
        if (_missing.Contains(name))
            return null;
        if (TryFind(name, out int function))
            return lua.CallFor(type, function, argument);
        if (_luaTable != 0)
            _missing.Add(name);
        return null;
    }

    private bool TryFind(string name, out int function)
    {
        if (_luaFuncDic.TryGetValue(name, out function))
            return true;
        function = GetFunction(name);
        if (function == 0)
            return false;
        _luaFuncDic.Add(name, function);
        return true;
    }

    private int GetFunction(string name)
    {
        if (!lua.IsOpen)
        {
            Log.Error("Call lua function after LuaEnv was disposed, function name : " + name);
            return 0;
        }
        if (!IsPublished)
        {
            Log.Error("Call lua function too early, function name : " + name);
            return 0;
        }
        int function = lua.Find(name, _luaTable);
        if (function == 0)
            Log.Error("LuaHostBridge.lua中找不到：" + name);
        return function;
    }
}
