namespace ClientOnly.UI;

/// <summary>Small records that the interface uses again and again.</summary>
public static class ReferencePool
{
    private static readonly Dictionary<Type, Stack<IReference>> Free = [];

    public static T Acquire<T>() where T : class, IReference, new() =>
        Free.TryGetValue(typeof(T), out Stack<IReference>? records) && records.TryPop(out IReference? record) ? (T)record : new T();

    public static void Release(IReference? record)
    {
        if (record == null)
            return;
        record.Clear();
        if (!Free.TryGetValue(record.GetType(), out Stack<IReference>? records))
            Free[record.GetType()] = records = [];
        records.Push(record);
    }

    /// <summary>Drops the free records; those in use stay with their users.</summary>
    public static void ClearAll() => Free.Clear();
}
