using System.Linq.Expressions;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace ClientOnly.Scripting;

/// <summary>A function of the scripts in the hands of the host. The same function is the same object, and the same callback.</summary>
public sealed class ScriptFunction(LuaRuntime lua, int reference, nint address) : ScriptReference(lua, reference, address)
{
    /// <summary>By the callback's type: scripts hand over many of the same few types.</summary>
    private static readonly Dictionary<Type, Func<ScriptFunction, Delegate>> Wrappers = [];

    private static readonly ConditionalWeakTable<Delegate, ScriptFunction> Origins = [];

    private readonly Dictionary<Type, Delegate> _callbacks = [];

    /// <summary>Raises a <see cref="ScriptException"/> when the function fails.</summary>
    public void Call(params ReadOnlySpan<ScriptValue> arguments)
    {
        if (Lua.IsOpen)
            Lua.Call(Reference, arguments);
    }

    /// <summary>The function behind a callback that <see cref="As"/> has made.</summary>
    internal static ScriptFunction? Behind(Delegate callback) => Origins.TryGetValue(callback, out ScriptFunction? function) ? function : null;

    /// <summary>As a callback of the host's. A failure is logged, and play goes on; the answer is then the type's default.</summary>
    internal Delegate As(Type type)
    {
        if (_callbacks.TryGetValue(type, out Delegate? callback))
            return callback;
        if (!Wrappers.TryGetValue(type, out Func<ScriptFunction, Delegate>? wrap))
            Wrappers.Add(type, wrap = CompileWrapper(type));
        _callbacks.Add(type, callback = wrap(this));
        Origins.Add(callback, this);
        return callback;
    }

    private static Func<ScriptFunction, Delegate> CompileWrapper(Type type)
    {
        MethodInfo signature = type.GetMethod("Invoke")!;
        bool answers = signature.ReturnType != typeof(void);
        ParameterExpression function = Expression.Parameter(typeof(ScriptFunction));
        ParameterExpression[] parameters = Array.ConvertAll(signature.GetParameters(), static parameter => Expression.Parameter(parameter.ParameterType));
        Expression[] values = Array.ConvertAll(parameters, static parameter =>
            (Expression)Expression.Call(typeof(ScriptValue), nameof(ScriptValue.From), null, Expression.Convert(parameter, typeof(object))));
        Expression call = Expression.Call(
            function, answers ? nameof(Ask) : nameof(CallBack), answers ? [signature.ReturnType] : null,
            Expression.NewArrayInit(typeof(ScriptValue), values));
        return Expression.Lambda<Func<ScriptFunction, Delegate>>(Expression.Lambda(type, call, parameters), function).Compile();
    }

    /// <summary>A failure is logged, and play goes on.</summary>
    internal void CallBack(params ScriptValue[] arguments)
    {
        try
        {
            Call(arguments);
        }
        catch (ScriptException error)
        {
            Log.Error("call luaFunction error, callback exception: " + error.Message);
        }
    }

    internal T? Ask<T>(params ScriptValue[] arguments)
    {
        try
        {
            return Lua.IsOpen ? (T?)Lua.CallFor(typeof(T), Reference, arguments) : default;
        }
        catch (ScriptException error)
        {
            Log.Error("call luaFunction error, callback exception: " + error.Message);
            return default;
        }
    }
}
