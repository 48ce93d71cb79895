using System.Reflection;

namespace ClientOnly.Scripting;

/// <summary>All methods of one name; the first that takes the given arguments is called.</summary>
internal sealed class HostMethods(string name, MethodBase[] methods, int firstArgument)
{
    /// <summary>A script function is rather taken as itself than as a callback of the host's.</summary>
    private readonly (MethodBase Method, ParameterInfo[] Parameters)[] _methods =
        [.. methods.Select(static method => (Method: method, Parameters: method.GetParameters()))
            .OrderBy(static method => method.Parameters.Any(static parameter => parameter.ParameterType.IsSubclassOf(typeof(Delegate))))];

    public int Call(LuaRuntime lua)
    {
        int given = lua.ArgumentCount - firstArgument + 1;
        foreach (var (method, parameters) in _methods)
        {
            bool takesMore = parameters.Length > 0 && parameters[^1].ParameterType == typeof(object[])
                && parameters[^1].IsDefined(typeof(ParamArrayAttribute));
            if ((given > parameters.Length && !takesMore) || !TryReadArguments(lua, parameters, given, takesMore, out object?[] arguments))
                continue;
            object? owner = method.IsStatic || method.IsConstructor ? null : OwnerOf(lua, method);
            object? result;
            try
            {
                result = method is ConstructorInfo constructor ? constructor.Invoke(arguments) : method.Invoke(owner, arguments);
            }
            catch (TargetInvocationException error) when (error.InnerException != null)
            {
                throw error.InnerException;
            }
            return method is MethodInfo { ReturnType: var type } && type == typeof(void) ? 0 : lua.Return(ScriptValue.From(result));
        }
        throw new ArgumentException($"{name} doesn't take these arguments");
    }

    private object OwnerOf(LuaRuntime lua, MethodBase method) =>
        lua.TryRead(1, method.DeclaringType!, out object? owner) && owner != null
            ? owner
            : throw new ArgumentException($"call {name} with a colon, on a {method.DeclaringType!.Name}");

    private bool TryReadArguments(LuaRuntime lua, ParameterInfo[] parameters, int given, bool takesMore, out object?[] arguments)
    {
        arguments = new object?[parameters.Length];
        int single = takesMore ? parameters.Length - 1 : parameters.Length;
        if (takesMore)
        {
            var rest = new object?[Math.Max(0, given - single)];
            arguments[^1] = rest;
            for (int i = 0; i < rest.Length; i++)
            {
                if (!lua.TryRead(firstArgument + single + i, typeof(object), out rest[i]))
                    return false;
            }
        }
        for (int i = 0; i < single; i++)
        {
            if (i >= given && parameters[i].HasDefaultValue)
                arguments[i] = parameters[i].DefaultValue;
            else if (!lua.TryRead(firstArgument + i, parameters[i].ParameterType, out arguments[i]))
                return false;
        }
        return true;
    }
}
