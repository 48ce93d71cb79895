namespace ClientOnly.UI;

/// <summary>Keeps a few free objects; more than these are let go.</summary>
public sealed class SimpleObjPool<T>(int size, Action<T>? recycle = null, Func<T>? make = null) where T : class
{
    private readonly Stack<T> _free = new(size);

    public int UsedCount { get; private set; }

    public T Get()
    {
        UsedCount++;
        return _free.TryPop(out T? free) ? free : make?.Invoke() ?? Activator.CreateInstance<T>();
    }

    /// <summary>False when there are enough free ones.</summary>
    public bool Recycle(T item)
    {
        recycle?.Invoke(item);
        UsedCount--;
        if (_free.Count >= size)
            return false;
        _free.Push(item);
        return true;
    }

    public override string ToString() =>
        $"SimpleObjPool: item=[{typeof(T)}], inUse=[{UsedCount}], restInPool=[{_free.Count}/{size}] ";
}
