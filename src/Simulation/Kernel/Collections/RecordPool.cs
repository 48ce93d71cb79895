namespace Utilities;

/// <summary>
/// Short-lived records by kind, each used again after its end, but not at once: whoever ended one may still be at work with
/// it, or have it on a list for this frame. The owner frees them at the end of its step.
/// </summary>
public sealed class RecordPool<TKind, TRecord>(Func<TRecord, TKind> kindOf) where TKind : notnull where TRecord : class
{
    private readonly Dictionary<TKind, Queue<TRecord>> _free = [];
    private readonly List<TRecord> _ended = [];

    /// <summary>None when all of that kind are in use. Whoever takes one sets it up.</summary>
    public TRecord? Take(TKind kind) => _free.TryGetValue(kind, out Queue<TRecord>? free) && free.TryDequeue(out TRecord? record) ? record : null;

    public void End(TRecord record) => _ended.Add(record);

    public void FreeEnded()
    {
        foreach (TRecord record in _ended)
        {
            TKind kind = kindOf(record);
            if (!_free.TryGetValue(kind, out Queue<TRecord>? free))
                _free.Add(kind, free = []);
            free.Enqueue(record);
        }
        _ended.Clear();
    }

    public void Clear()
    {
        _free.Clear();
        _ended.Clear();
    }
}
