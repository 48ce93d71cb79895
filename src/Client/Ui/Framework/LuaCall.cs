namespace ClientOnly.UI;

/// <summary>A function of the scripts that the interface calls back later. What fails in it is logged and goes no further.</summary>
public sealed class LuaCall : IReference
{
    private ScriptFunction? _luaFunction;

    /// <summary>While off, no function of the scripts is called.</summary>
    public static bool EnableAllLuaCall { get; set; } = true;

    public bool EnableLuaCall { get; set; } = true;

    public ScriptFunction? Get => _luaFunction;

    public bool IsEmpty => _luaFunction == null;

    public static LuaCall Create(ScriptFunction? function)
    {
        LuaCall call = ReferencePool.Acquire<LuaCall>();
        call._luaFunction = function;
        call.EnableLuaCall = true;
        return call;
    }

    /// <summary>Takes the function in place of the held one. The switch stays as it is.</summary>
    public static LuaCall operator +(LuaCall call, ScriptFunction? function)
    {
        call._luaFunction = function;
        return call;
    }

    public void Call(params object?[] arguments) =>
        CallWith(Array.ConvertAll(arguments, ScriptValue.From));

    /// <summary>For calls in every frame: plain values make no garbage here.</summary>
    public void CallWith(params ReadOnlySpan<ScriptValue> arguments)
    {
        if (!EnableLuaCall || !EnableAllLuaCall || _luaFunction == null)
            return;
        try
        {
            _luaFunction.Call(arguments);
        }
        catch (Exception error)
        {
            string form = arguments.Length switch
            {
                0 => "",
                1 => "arg1",
                _ => $"object arg{arguments.Length}",
            };
            Log.Error($"LuaCall:Call({form}) {error}");
        }
    }

    public void Clear()
    {
        EnableLuaCall = true;
        _luaFunction = null;
    }
}
