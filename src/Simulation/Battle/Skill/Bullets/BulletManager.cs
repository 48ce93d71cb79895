namespace CSCommon.Bullet;

/// <summary>Hands out the records of flights and keeps those that are over, each for the next bullet of its kind.</summary>
public class BulletManager
{
    private const int FirstId = 1000;

    private readonly BulletFactory _factory = new();
    private readonly RecordPool<int, BulletData> _pool = new(data => data.SerialNumber);
    private readonly Dictionary<int, Queue<int>> _freeIds = [];
    private int _bulletId = FirstId;
    private int _flights;

    /// <returns>None for a bullet that the table lacks.</returns>
    public BulletData? AddBullet(int bulletId)
    {
        if (CreateBulletData(bulletId) is not { } data)
            return null;
        data.Id = _freeIds.TryGetValue(bulletId, out Queue<int>? free) && free.TryDequeue(out int id) ? id : _bulletId++;
        data.Flight = ++_flights;
        return data;
    }

    /// <summary>
    /// The next bullet of its kind gets its id, by which they move and hit. That one may come at once, while somebody is still at
    /// work with the record.
    /// </summary>
    public void RemoveBullet(BulletData data)
    {
        if (!_freeIds.TryGetValue(data.SerialNumber, out Queue<int>? free))
            _freeIds.Add(data.SerialNumber, free = []);
        free.Enqueue(data.Id);
        _pool.End(data);
    }

    public void FreeEnded() => _pool.FreeEnded();

    /// <summary>The rows that were read stay.</summary>
    public void Clear()
    {
        _bulletId = FirstId;
        _flights = 0;
        _freeIds.Clear();
        _pool.Clear();
    }

    private BulletData? CreateBulletData(int bulletId)
    {
        if (_pool.Take(bulletId) is { } data)
        {
            data.Clear();
            return data;
        }
        return _factory.GetBulletConfig(bulletId)?.Clone();
    }
}
