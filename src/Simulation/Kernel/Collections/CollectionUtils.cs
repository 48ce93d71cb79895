namespace CSCommon.Common;

public static class CollectionUtils
{
    /// <summary>Looks through the first <paramref name="count"/> elements; -1 means all.</summary>
    public static bool Contains(int[] array, int item, int count)
    {
        int end = count == -1 ? array.Length : count;
        for (int i = 0; i < end; i++)
        {
            if (array[i] == item)
                return true;
        }
        return false;
    }

    /// <summary>The default for an index outside the array.</summary>
    public static T? Get<T>(T[] array, int index) => (uint)index < (uint)array.Length ? array[index] : default;

    public static void AddAll<T>(ICollection<T> collection, IEnumerable<T> data)
    {
        foreach (T item in data)
            collection.Add(item);
    }
}
