using System.Reflection;

namespace Ombrel.Engine;

/// <summary>All component classes by name, for templates.</summary>
public static class ComponentRegistry
{
    private static readonly Dictionary<string, Type?> Types = [];
    private static int _knownAssemblies;

    /// <summary>By class name, or with its namespace where two share one; null when there is none.</summary>
    public static Type? Find(string name)
    {
        if (!Types.TryGetValue(name, out Type? type) && AppDomain.CurrentDomain.GetAssemblies().Length != _knownAssemblies)
        {
            Collect();
            Types.TryGetValue(name, out type);
        }
        return type;
    }

    private static void Collect()
    {
        Assembly[] assemblies = AppDomain.CurrentDomain.GetAssemblies();
        _knownAssemblies = assemblies.Length;
        Types.Clear();
        string engine = typeof(Component).Assembly.GetName().Name!;
        foreach (Assembly assembly in assemblies)
        {
            if (assembly.GetName().Name != engine && !assembly.GetReferencedAssemblies().Any(used => used.Name == engine))
                continue;
            foreach (Type type in assembly.GetTypes())
            {
                if (!type.IsAbstract && type.IsSubclassOf(typeof(Component)))
                    Add(type);
            }
        }
    }

    private static void Add(Type type)
    {
        string fullName = type.FullName!.Replace('+', '.');
        // Two classes of one name: only the full one tells them apart.
        if (fullName != type.Name && !Types.TryAdd(type.Name, type))
            Types[type.Name] = null;
        Types[fullName] = type;
    }
}
