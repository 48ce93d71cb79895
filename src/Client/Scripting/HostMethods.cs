using System.Reflection;

namespace ClientOnly.Scripting;

/// <summary>All methods of one name; the one that takes the given arguments best is called.</summary>
internal sealed class HostMethods(string name, MethodBase[] methods, int firstArgument)
{
    private readonly Candidate[] _methods = Array.ConvertAll(methods, static method => new Candidate(method));

    public int Call(LuaRuntime lua)
    {
        if (firstArgument > 1 && lua.IsGone(1))
            return 0;
        Candidate? nearestMethod = null;
        object?[] arguments = [];
        int nearest = LuaRuntime.Refused;
        foreach (Candidate method in _methods)
        {
            int distance = ReadArguments(lua, method.Parameters, out object?[] read);
            if (distance < nearest)
                (nearestMethod, arguments, nearest) = (method, read, distance);
        }
        if (nearestMethod == null)
            throw new ArgumentException(Refusal(lua));
        if (arguments.Contains(null))
            nearestMethod.FillTexts(arguments);
        MethodBase best = nearestMethod.Method;
        object? owner = best.IsStatic || best.IsConstructor ? null : OwnerOf(lua, best);
        object? result;
        try
        {
            result = best is ConstructorInfo constructor
                ? constructor.Invoke(BindingFlags.DoNotWrapExceptions, null, arguments, null)
                : best.Invoke(owner, BindingFlags.DoNotWrapExceptions, null, arguments, null);
        }
        catch (Exception error) when (error is NullReferenceException or ArgumentNullException && nearestMethod.Misses(arguments))
        {
            throw new ArgumentException(Refusal(lua), error);
        }
        return best is MethodInfo { ReturnType: var type } && type == typeof(void) ? 0 : lua.Return(ScriptValue.From(result));
    }

    private object OwnerOf(LuaRuntime lua, MethodBase method) =>
        lua.Read(1, method.DeclaringType!, out object? owner) < LuaRuntime.Refused && owner != null
            ? owner
            : throw new ArgumentException($"call {name} with a colon, on a {method.DeclaringType!.Name}");

    /// <summary>How far they are from what the parameters want. What is missing is nil, and nobody looks at what is too much.</summary>
    private int ReadArguments(LuaRuntime lua, ParameterInfo[] parameters, out object?[] arguments)
    {
        int given = lua.ArgumentCount - firstArgument + 1, single = parameters.Length, distance = 0;
        arguments = new object?[parameters.Length];
        if (single > 0 && parameters[^1].ParameterType == typeof(object[]) && parameters[^1].IsDefined(typeof(ParamArrayAttribute)))
        {
            single--;
            object?[] rest = new object?[Math.Max(0, given - single)];
            arguments[^1] = rest;
            for (int i = 0; i < rest.Length && distance < LuaRuntime.Refused; i++)
                distance += lua.Read(firstArgument + single + i, typeof(object), out rest[i]);
        }
        else if (given > single)
        {
            distance = LuaRuntime.Truth * (given - single);
        }
        for (int i = 0; i < single && distance < LuaRuntime.Refused; i++)
        {
            if (parameters[i].HasDefaultValue && lua.IsNil(firstArgument + i))
                arguments[i] = parameters[i].DefaultValue;
            else
                distance += lua.Read(firstArgument + i, parameters[i].ParameterType, out arguments[i]);
        }
        return distance;
    }

    /// <summary>What was given, and what would fit.</summary>
    private string Refusal(LuaRuntime lua)
    {
        IEnumerable<string> given = Enumerable.Range(firstArgument, Math.Max(0, lua.ArgumentCount - firstArgument + 1)).Select(lua.KindAt);
        IEnumerable<string> fitting = _methods.Select(method =>
            $"{name}({string.Join(", ", method.Parameters.Select(static parameter => $"{LuaRuntime.KindOf(parameter.ParameterType)} {parameter.Name}"))})");
        return $"{name} doesn't take ({string.Join(", ", given)}) but {string.Join(" or ", fitting)}";
    }

    private sealed class Candidate(MethodBase method)
    {
        /// <summary>What nil is for each parameter that wants a text. Asking the runtime is slow, and most calls have no need.</summary>
        private string?[] NoTexts => field ??= Array.ConvertAll(Parameters, static parameter =>
            parameter.ParameterType == typeof(string) ? HostType.NoText(new NullabilityInfoContext().Create(parameter)) : null);

        public MethodBase Method => method;
        public ParameterInfo[] Parameters { get; } = method.GetParameters();

        public void FillTexts(object?[] arguments)
        {
            for (int i = 0; i < arguments.Length; i++)
                arguments[i] ??= NoTexts[i];
        }

        /// <summary>Something that it can't do without is nil.</summary>
        public bool Misses(object?[] arguments)
        {
            var context = new NullabilityInfoContext();
            return Parameters.Where((parameter, i) => arguments[i] == null && context.Create(parameter).WriteState == NullabilityState.NotNull).Any();
        }
    }
}
