namespace CSCommon.Network;

/// <summary>Byte arrays by exact length, shared by all threads of the network.</summary>
public sealed class BytesPool
{
    public static readonly BytesPool Instance = new();

    private readonly Dictionary<int, Queue<byte[]>> pool = [];

    public byte[] Get(int length)
    {
        lock (pool)
            return QueueFor(length).TryDequeue(out byte[]? free) ? free : new byte[length];
    }

    public void Recycle(byte[] garbage)
    {
        lock (pool)
            QueueFor(garbage.Length).Enqueue(garbage);
    }

    private Queue<byte[]> QueueFor(int length)
    {
        if (!pool.TryGetValue(length, out Queue<byte[]>? queue))
            pool.Add(length, queue = []);
        return queue;
    }
}
