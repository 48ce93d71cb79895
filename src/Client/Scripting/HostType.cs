using System.Linq.Expressions;
using System.Reflection;

namespace ClientOnly.Scripting;

/// <summary>Reads a field or property of an object, or of a class when there is none.</summary>
internal delegate ScriptValue HostReader(object? owner);

/// <summary>What scripts may use of a type: its public members, those of its objects or those of the class.</summary>
internal sealed class HostType(Type type, bool isStatic)
{
    private readonly BindingFlags _flags = BindingFlags.Public | BindingFlags.FlattenHierarchy | (isStatic ? BindingFlags.Static : BindingFlags.Instance);

    public bool IsStatic => isStatic;

    public HostMethods Constructors => field ??= new(type.Name, [.. type.GetConstructors()], firstArgument: 2);

    /// <summary>By what a dictionary of this type finds its items.</summary>
    public Type KeyType => field ??=
        Array.Find(type.GetInterfaces(), static face => face.IsGenericType && face.GetGenericTypeDefinition() == typeof(IDictionary<,>))
            ?.GetGenericArguments()[0] ?? typeof(object);

    /// <summary>Compiled, so that reading numbers makes no garbage.</summary>
    public HostReader? FindReader(string name)
    {
        if (FindValue(name) is not { } member || member is PropertyInfo { GetMethod: not { IsPublic: true } }
            or PropertyInfo { PropertyType: { IsByRef: true } or { IsByRefLike: true } })
        {
            return null;
        }
        ParameterExpression owner = Expression.Parameter(typeof(object));
        Expression value = Expression.MakeMemberAccess(isStatic ? null : Expression.Convert(owner, member.DeclaringType!), member);
        return Expression.Lambda<HostReader>(ToScript(value), owner).Compile();
    }

    /// <summary>What nil is as a text: the empty one where the host always wants one.</summary>
    public static string? NoText(NullabilityInfo wanted) => wanted.WriteState == NullabilityState.NotNull ? "" : null;

    public HostMethods? FindMethods(string name)
    {
        MethodBase[] methods = Array.FindAll(type.GetMethods(_flags), method =>
            method.Name == name && !method.IsSpecialName && !method.IsGenericMethodDefinition && method.DeclaringType != typeof(object)
            && !Array.Exists(method.GetParameters(), static parameter => parameter.ParameterType.IsByRef || parameter.ParameterType.IsByRefLike));
        methods = [.. methods, .. FindSharedMethods(name, methods)];
        return methods.Length == 0 ? null : new(name, methods, firstArgument: isStatic ? 1 : 2);
    }

    /// <summary>Those that its interfaces bring along, unless the type has its own in their place.</summary>
    private IEnumerable<MethodBase> FindSharedMethods(string name, MethodBase[] own) =>
        from face in isStatic ? [] : type.GetInterfaces()
        from method in face.GetMethods()
        where method.Name == name && !method.IsAbstract && !method.IsSpecialName && !method.IsGenericMethodDefinition
        let kinds = method.GetParameters().Select(static parameter => parameter.ParameterType).ToArray()
        where !own.Any(other => other.GetParameters().Select(static parameter => parameter.ParameterType).SequenceEqual(kinds))
        select method;

    /// <param name="index">Where the value stands on the stack.</param>
    public void Set(LuaRuntime lua, object? owner, string name, int index)
    {
        MemberInfo? member = FindValue(name);
        Type? kind = member switch
        {
            FieldInfo { IsInitOnly: false, IsLiteral: false } field => field.FieldType,
            PropertyInfo { SetMethod.IsPublic: true } property => property.PropertyType,
            _ => null,
        };
        if (kind == null)
            throw new MissingMemberException($"{type.Name} has no {name} that can be set");
        if (lua.Read(index, kind, out object? value) >= LuaRuntime.Refused)
            throw new ArgumentException($"{type.Name}.{name} is a {LuaRuntime.KindOf(kind)}, not a {lua.KindAt(index)}");
        if (value == null && kind == typeof(string))
        {
            var context = new NullabilityInfoContext();
            value = NoText(member is FieldInfo text ? context.Create(text) : context.Create((PropertyInfo)member!));
        }
        if (member is FieldInfo field2)
            field2.SetValue(owner, value);
        else
            ((PropertyInfo)member!).SetValue(owner, value, BindingFlags.DoNotWrapExceptions, null, null, null);
    }

    /// <summary>Of members that hide each other, the one of the nearest class.</summary>
    private MemberInfo? FindValue(string name)
    {
        for (Type? owner = type; owner != null; owner = owner.BaseType)
        {
            BindingFlags own = _flags | BindingFlags.DeclaredOnly;
            MemberInfo? member = owner.GetField(name, own);
            member ??= Array.Find(owner.GetProperties(own), property => property.Name == name && property.GetIndexParameters().Length == 0);
            if (member != null)
                return member;
            if (Array.Exists(owner.GetMethods(own), method => method.Name == name))
                return null;
        }
        return isStatic ? null : type.GetInterfaces().Select(face => face.GetProperty(name)).FirstOrDefault(static shared => shared?.GetMethod is { IsAbstract: false });
    }

    private static Expression ToScript(Expression value)
    {
        if (value.Type.IsEnum)
            value = Expression.Convert(value, typeof(int));
        bool isPlain = value.Type.IsValueType && typeof(ScriptValue).GetMethods()
            .Any(method => method.Name == "op_Implicit" && method.GetParameters()[0].ParameterType == value.Type);
        return isPlain
            ? Expression.Convert(value, typeof(ScriptValue))
            : Expression.Call(typeof(ScriptValue), nameof(ScriptValue.From), null, Expression.Convert(value, typeof(object)));
    }
}
