using System.Collections;

namespace Utilities;

/// <summary>
/// A pool that also holds the objects in use, in the order they were taken. Objects aren't reset: whoever takes one
/// sets it up.
/// </summary>
public sealed class ObjectPool<T>(Func<T>? newMethod = null) : IEnumerable<T> where T : class
{
    private readonly List<T> _list = [];
    private readonly Queue<T> _cache = [];
    private readonly Func<T> _newMethod = newMethod ?? Activator.CreateInstance<T>;

    public int Count => _list.Count;
    public T this[int index] => _list[index];

    public List<T> Content => _list;
    public Queue<T> Cache => _cache;

    public T Add()
    {
        T item = _cache.TryDequeue(out T? free) ? free : _newMethod();
        _list.Add(item);
        return item;
    }

    public bool Remove(T item)
    {
        int index = _list.IndexOf(item);
        if (index < 0)
            return false;
        _list.RemoveAt(index);
        _cache.Enqueue(item);
        return true;
    }

    public bool Remove(int index)
    {
        if ((uint)index < (uint)_list.Count)
            return Remove(_list[index]);
        Log.Error($"ObjectPool:Remove index {index} of {_list.Count}");
        return false;
    }

    public void Sort(Comparison<T> comparison) => BattleSort.Sort(_list, comparison);

    /// <summary>Lets go of objects without keeping them for later.</summary>
    public void RemoveRange(int index, int count) => _list.RemoveRange(index, count);

    public void Clear()
    {
        foreach (T item in _list)
            _cache.Enqueue(item);
        _list.Clear();
    }

    public void Reset()
    {
        _cache.Clear();
        _list.Clear();
    }

    public List<T>.Enumerator GetEnumerator() => _list.GetEnumerator();

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => _list.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => _list.GetEnumerator();
}
