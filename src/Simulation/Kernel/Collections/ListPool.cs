/*
 * Keeps released lists in a first-in, first-out queue: Create reuses the oldest or makes a new
 * one, and Release empties it and queues it. The shared count rises and falls with them.
 */
namespace Utilities;

/// <summary>Empty lists to borrow, with a count that shows lists never given back.</summary>
public sealed class ListPool<T>
{
    private readonly Queue<List<T>> _pool = [];
    private int _refCount;

    public List<T> Create()
    {
        _refCount++;
        return _pool.TryDequeue(out List<T>? free) ? free : [];
    }

    public void Release(List<T> list)
    {
        if (_refCount < 1)
            LogLeak();
        else
            _refCount--;
        // Create does not clear, so the list must be emptied here; the caller must stop using it
        // now.
        list.Clear();
        _pool.Enqueue(list);
    }

    public void CheckMemoryLeak()
    {
        if (_refCount != 0)
            LogLeak();
    }

    public void Reset()
    {
        _refCount = 0;
        _pool.Clear();
    }

    private void LogLeak() => Log.Error("List reference count error, it caused memory leak, refCount: " + _refCount);
}
