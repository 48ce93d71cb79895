using System.Numerics;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Ombrel.Engine;

/// <summary>Finds properties by name once and hands out plain calls, so that animations cost no reflection while they run.</summary>
internal static class PropertyAccess
{
    /// <summary>null and a log line when the component has no such property.</summary>
    public static Action<T>? Setter<T>(Component owner, string name)
    {
        PropertyInfo? property = Find(owner, name);
        if (property?.PropertyType == typeof(T) && property.SetMethod is { } set)
            return set.CreateDelegate<Action<T>>(owner);
        return Fail<Action<T>>(owner, name);
    }

    /// <summary>For a float, an on-off switch, or a part such as "LocalPosition.X" or "Color.A".</summary>
    public static Action<float>? NumberSetter(Component owner, string name)
    {
        int dot = name.IndexOf('.');
        PropertyInfo? property = Find(owner, dot < 0 ? name : name[..dot]);
        if (property is not { CanRead: true, CanWrite: true })
            return Fail<Action<float>>(owner, name);
        if (dot < 0)
        {
            if (property.PropertyType == typeof(float))
                return property.SetMethod!.CreateDelegate<Action<float>>(owner);
            if (property.PropertyType != typeof(bool))
                return Fail<Action<float>>(owner, name);
            Action<bool> switchOn = property.SetMethod!.CreateDelegate<Action<bool>>(owner);
            return value => switchOn(value >= 0.5f);
        }
        int part = (property.PropertyType == typeof(Color) ? "RGBA" : "XYZW").IndexOf(name[(dot + 1)..], StringComparison.OrdinalIgnoreCase);
        if (part >= 0)
        {
            if (property.PropertyType == typeof(Vector3))
                return PartSetter<Vector3>(owner, property, part);
            if (property.PropertyType == typeof(Vector2))
                return PartSetter<Vector2>(owner, property, part);
            if (property.PropertyType == typeof(Color))
                return PartSetter<Color>(owner, property, part);
        }
        return Fail<Action<float>>(owner, name);
    }

    private static PropertyInfo? Find(Component owner, string name) =>
        owner.GetType().GetProperty(name, BindingFlags.Instance | BindingFlags.Public | BindingFlags.IgnoreCase);

    private static Action<float>? PartSetter<T>(Component owner, PropertyInfo property, int part) where T : struct
    {
        if (part * sizeof(float) >= Unsafe.SizeOf<T>())
            return Fail<Action<float>>(owner, property.Name);
        Func<T> get = property.GetMethod!.CreateDelegate<Func<T>>(owner);
        Action<T> set = property.SetMethod!.CreateDelegate<Action<T>>(owner);
        return value =>
        {
            T whole = get();
            Unsafe.Add(ref Unsafe.As<T, float>(ref whole), part) = value;
            set(whole);
        };
    }

    private static T? Fail<T>(Component owner, string name) where T : class
    {
        Log.Error($"{owner.GetType().Name} on {owner.SceneObject.Path} has no property {name} to animate");
        return null;
    }
}
