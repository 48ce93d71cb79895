namespace ClientOnly.UI;

/// <summary>Finds a component's class by the name that a script gives: a full one or just the class.</summary>
public static class ComponentTypeLookup
{
    private static readonly string[] Namespaces = ["GameSpace.", "UI.", "ClientOnly.UI."];

    private static readonly Dictionary<string, Type> _cache = [];

    public static Type? FindType(string name)
    {
        if (_cache.TryGetValue(name, out Type? type))
            return type;
        type = ComponentRegistry.Find(name);
        for (int i = 0; type == null && i < Namespaces.Length && !name.Contains('.'); i++)
            type = ComponentRegistry.Find(Namespaces[i] + name);
        if (type == null)
            Log.Error("找不到类：" + name);
        else
            _cache[name] = type;
        return type;
    }
}
