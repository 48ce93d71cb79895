namespace ClientOnly.Scripting;

/// <summary>The scripts' global table "HostToLua" as the host's interface.</summary>
internal sealed class HostToLuaTable(LuaRuntime lua, int table) : IHostToLua
{
    public static HostToLuaTable? Find(LuaRuntime lua) =>
        lua.Find("HostToLua", isTable: true) is not 0 and int table ? new(lua, table) : null;

    public void OnCreate() => Call(nameof(OnCreate));

    public void ShowOverlay(string name) => Call(nameof(ShowOverlay), name);

    public void UpdateMaxAngle(string name) => Call(nameof(UpdateMaxAngle), name);

    public void IsOpenPvpShop(int monsterGroupId, bool isOpen) => Call(nameof(IsOpenPvpShop), monsterGroupId, isOpen);

    private void Call(string name, params ReadOnlySpan<ScriptValue> arguments)
    {
        int function = lua.Find(name, table);
        string? error = function == 0 ? "there is no such function" : lua.TryCall(function, arguments, 0);
        if (error != null)
            Log.Error($"HostToLua.{name}: {error}");
        lua.Drop(function);
    }
}
