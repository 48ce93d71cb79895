namespace ClientOnly.UI;

/// <summary>
/// What was found in a table of named and numbered widgets. A widget that was found once is found again, whatever the table
/// says by then; what wasn't found is looked for anew.
/// </summary>
internal sealed class WidgetCache
{
    private readonly Dictionary<string, Dictionary<Type, EngineObject>> _componentCache = new(5);
    private readonly Dictionary<int, Dictionary<int, Component>> _componentIdCache = new(5);

    public static SceneObject? Find<TKey>(SerializableDictionary<TKey, SceneObject?> table, TKey key) where TKey : notnull =>
        table.TryGetValue(key, out SceneObject? found) && found.Alive() ? found : null;

    public static void Add<TKey>(SerializableDictionary<TKey, SceneObject?> table, TKey key, SceneObject value) where TKey : notnull
    {
        if (!table.ContainsKey(key))
            table.Add(key, value);
    }

    /// <summary>Scripts get widgets by their class or number, never by the name of a class.</summary>
    public static Component? Refuse(string key, string typeName)
    {
        Log.Info($"不能使用字符串获取组件，请使用类型获取，参数GameConst.lua文件中类型定义:{key}  {typeName}");
        return null;
    }

    public SceneObject? Get(MyDictionary table, string key) =>
        (SceneObject?)Get(table, key, typeof(SceneObject), static (found, _) => found);

    public Component? Get(MyDictionary table, string key, Type comType) =>
        (Component?)Get(table, key, comType, static (found, type) => found.GetComponent(type));

    public Component? Get(IntDictionary table, int key, int typeName)
    {
        if (Find(table, key) is not { } found)
            return null;
        if (_componentIdCache.TryGetValue(key, out Dictionary<int, Component>? known) && known.TryGetValue(typeName, out Component? component) && component.Alive())
            return component;
        component = UIExtension.GetComponentById(found, typeName);
        if (component == null)
            return null;
        if (known == null)
            _componentIdCache[key] = known = [];
        return known[typeName] = component;
    }

    private EngineObject? Get(MyDictionary table, string key, Type type, Func<SceneObject, Type, EngineObject?> find)
    {
        if (Find(table, key) is not { } found)
            return null;
        if (_componentCache.TryGetValue(key, out Dictionary<Type, EngineObject>? known) && known.TryGetValue(type, out EngineObject? thing) && thing.Alive())
            return thing;
        thing = find(found, type);
        if (thing == null)
            return null;
        if (known == null)
            _componentCache[key] = known = [];
        return known[type] = thing;
    }
}
