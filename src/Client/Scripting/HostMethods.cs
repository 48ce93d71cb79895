using System.Reflection;
using CSCommon.Scripting;

namespace ClientOnly.Scripting;

/// <summary>All methods of one name; the first that takes the given arguments is called.</summary>
internal sealed class HostMethods(string name, MethodBase[] methods, int firstArgument)
{
    private readonly (MethodBase Method, ParameterInfo[] Parameters)[] _methods =
        Array.ConvertAll(methods, static method => (method, method.GetParameters()));

    public int Call(LuaRuntime lua)
    {
        int given = lua.ArgumentCount - firstArgument + 1;
        foreach (var (method, parameters) in _methods)
        {
            if (given > parameters.Length || !TryReadArguments(lua, parameters, given, out object?[] arguments))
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

    private bool TryReadArguments(LuaRuntime lua, ParameterInfo[] parameters, int given, out object?[] arguments)
    {
        arguments = new object?[parameters.Length];
        for (int i = 0; i < parameters.Length; i++)
        {
            if (i >= given && parameters[i].HasDefaultValue)
                arguments[i] = parameters[i].DefaultValue;
            else if (!lua.TryRead(firstArgument + i, parameters[i].ParameterType, out arguments[i]))
                return false;
        }
        return true;
    }
}
