namespace ClientOnly.Scripting;

/// <summary>
/// A table or another value of the scripts that the host only keeps. It goes back to them as what it was, and the same value
/// is the same object here. The scripts' side is held until nobody here holds this one.
/// </summary>
public class ScriptReference(LuaRuntime lua, int reference, nint address)
{
    ~ScriptReference() => lua.Drop(reference, address);

    internal LuaRuntime Lua => lua;

    internal int Reference => reference;
}
