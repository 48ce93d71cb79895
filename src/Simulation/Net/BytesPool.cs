namespace CSCommon.Network;

/// <summary>Byte arrays by exact length, shared by all threads of the network.</summary>
public sealed class BytesPool
{
    /// <summary>Servers choose the lengths: unused ones mustn't pile up.</summary>
    private const int MostBytes = 4 << 20;

    public static readonly BytesPool Instance = new();

    private readonly Dictionary<int, Queue<byte[]>> _pool = [];
    private int _bytes;

    public byte[] Get(int length)
    {
        lock (_pool)
        {
            if (!QueueFor(length).TryDequeue(out byte[]? free))
                return new byte[length];
            _bytes -= length;
            return free;
        }
    }

    public void Recycle(byte[] garbage)
    {
        lock (_pool)
        {
            if (_bytes + garbage.Length > MostBytes)
            {
                _pool.Clear();
                _bytes = 0;
            }
            QueueFor(garbage.Length).Enqueue(garbage);
            _bytes += garbage.Length;
        }
    }

    private Queue<byte[]> QueueFor(int length)
    {
        if (!_pool.TryGetValue(length, out Queue<byte[]>? queue))
            _pool.Add(length, queue = []);
        return queue;
    }
}
