using System.Linq.Expressions;

namespace ClientOnly.Scripting;

/// <summary>A function of the scripts in the hands of the host. Two that are the same function there are equal.</summary>
public sealed class ScriptFunction(LuaRuntime lua, int reference) : IDisposable, IEquatable<ScriptFunction>
{
    /// <summary>By the callback's type: scripts hand over many of the same few types.</summary>
    private static readonly Dictionary<Type, Func<ScriptFunction, Delegate>> Wrappers = [];

    private int _reference = reference;

    ~ScriptFunction() => Release();

    /// <summary>Raises a <see cref="ScriptException"/> when the function fails.</summary>
    public void Call(params ReadOnlySpan<ScriptValue> arguments)
    {
        if (lua.IsOpen && _reference != 0)
            lua.Call(_reference, arguments);
    }

    public void Dispose()
    {
        Release();
        GC.SuppressFinalize(this);
    }

    /// <summary>The same function for somebody else, who lets go of it by himself.</summary>
    public ScriptFunction Share() => new(lua, lua.IsOpen && _reference != 0 ? lua.Share(_reference) : 0);

    public bool Equals(ScriptFunction? other) =>
        ReferenceEquals(this, other) || (other != null && lua.IsOpen && _reference != 0 && other._reference != 0 && lua.IsSame(_reference, other._reference));

    public override bool Equals(object? other) => Equals(other as ScriptFunction);

    public override int GetHashCode() => 0;

    /// <summary>As a callback of the host's. A failure is logged, and play goes on; the answer is then the type's default.</summary>
    internal Delegate As(Type type)
    {
        if (!Wrappers.TryGetValue(type, out var wrap))
            Wrappers.Add(type, wrap = CompileWrapper(type));
        return wrap(this);
    }

    private static Func<ScriptFunction, Delegate> CompileWrapper(Type type)
    {
        var signature = type.GetMethod("Invoke")!;
        bool answers = signature.ReturnType != typeof(void);
        var function = Expression.Parameter(typeof(ScriptFunction));
        var parameters = Array.ConvertAll(signature.GetParameters(), static parameter => Expression.Parameter(parameter.ParameterType));
        var values = Array.ConvertAll(parameters, static parameter =>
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
            return lua.IsOpen && _reference != 0 ? (T?)lua.CallFor(typeof(T), _reference, arguments) : default;
        }
        catch (ScriptException error)
        {
            Log.Error("call luaFunction error, callback exception: " + error.Message);
            return default;
        }
    }

    /// <summary>For the last time.</summary>
    internal void CallAndDispose(params ScriptValue[] arguments)
    {
        CallBack(arguments);
        Dispose();
    }

    private void Release()
    {
        if (Interlocked.Exchange(ref _reference, 0) is not 0 and int held)
            lua.Drop(held);
    }
}
