namespace Utilities;

/// <summary>
/// Short-lived records by kind, each used again after its end, but not before everybody is done with it: whoever ended one may
/// still be at work with it. The owner knows when: it frees them one by one, or those that ended at the end of its step.
/// </summary>
public sealed class RecordPool<TKind, TRecord>(Func<TRecord, TKind> kindOf) where TKind : notnull where TRecord : class
{
    private readonly Dictionary<TKind, Queue<TRecord>> _free = [];
    private readonly List<TRecord> _ended = [];

    /// <summary>None when all of that kind are in use. Whoever takes one sets it up.</summary>
    public TRecord? Take(TKind kind) => _free.TryGetValue(kind, out Queue<TRecord>? free) && free.TryDequeue(out TRecord? record) ? record : null;

    /// <param name="predecessor">
    /// Whose place is taken, for what it leaves to the next: the answer itself, or one with which somebody may still be at work and
    /// which then never serves again. None when no place is free.
    /// </param>
    public TRecord? Take(TKind kind, out TRecord? predecessor)
    {
        TRecord? free = predecessor = Take(kind);
        for (int i = 0; i < _ended.Count && predecessor == null; i++)
        {
            if (!EqualityComparer<TKind>.Default.Equals(kindOf(_ended[i]), kind))
                continue;
            predecessor = _ended[i];
            _ended.RemoveAt(i);
        }
        return free;
    }

    public void End(TRecord record) => _ended.Add(record);

    public void FreeEnded()
    {
        foreach (TRecord record in _ended)
            Free(record);
        _ended.Clear();
    }

    /// <summary>Does nothing for one that hasn't ended.</summary>
    public void FreeEnded(TRecord record)
    {
        if (_ended.Remove(record))
            Free(record);
    }

    public void Clear()
    {
        _free.Clear();
        _ended.Clear();
    }

    private void Free(TRecord record)
    {
        TKind kind = kindOf(record);
        if (!_free.TryGetValue(kind, out Queue<TRecord>? free))
            _free.Add(kind, free = []);
        free.Enqueue(record);
    }
}
