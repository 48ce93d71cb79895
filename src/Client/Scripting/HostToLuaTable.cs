namespace ClientOnly.Scripting;

/// <summary>The scripts' global table "HostToLua" as the host's interface.</summary>
internal sealed class HostToLuaTable(LuaRuntime lua, int table) : IHostToLua
{
    public static HostToLuaTable? Find(LuaRuntime lua) =>
        lua.Find("HostToLua", isTable: true) is not 0 and int table ? new(lua, table) : null;

    public void OnCreate() => Call(nameof(OnCreate));

    /// <summary>Fails with the scripts: who has asked for it sees whether it is there.</summary>
    public void ShowOverlay(string name)
    {
        if (TryCall(nameof(ShowOverlay), name) is { } error)
            throw new ScriptException(error);
    }

    public void UpdateMaxAngle(string name) => Call(nameof(UpdateMaxAngle), name);

    public void IsOpenPvpShop(int monsterGroupId, bool isOpen) => Call(nameof(IsOpenPvpShop), monsterGroupId, isOpen);

    private void Call(string name, params ReadOnlySpan<ScriptValue> arguments)
    {
        if (TryCall(name, arguments) is { } error)
            Log.Error(error);
    }

    private string? TryCall(string name, params ReadOnlySpan<ScriptValue> arguments)
    {
        int function = lua.Find(name, table);
        string? error = function == 0 ? "there is no such function" : lua.TryCall(function, arguments, 0);
        lua.Drop(function);
        return error == null ? null : $"HostToLua.{name}: {error}";
    }
}
