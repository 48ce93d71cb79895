namespace CSCommon.Bullet;

/// <summary>Hands out the records of flights and keeps those that are over, each for the next bullet of its kind.</summary>
public class BulletManager
{
    private const int FirstId = 1000;

    private readonly BulletFactory _factory = new();
    private readonly RecordPool<int, BulletData> _pool = new(data => data.SerialNumber);
    private int _bulletId = FirstId;
    private int _flights;

    /// <returns>None for a bullet that the table lacks.</returns>
    public BulletData? AddBullet(int bulletId)
    {
        BulletData? data = CreateBulletData(bulletId);
        if (data != null)
            data.Flight = ++_flights;
        return data;
    }

    public void RemoveBullet(BulletData data) => _pool.End(data);

    public void FreeEnded() => _pool.FreeEnded();

    /// <summary>The rows that were read stay.</summary>
    public void Clear()
    {
        _bulletId = FirstId;
        _flights = 0;
        _pool.Clear();
    }

    private BulletData? CreateBulletData(int bulletId)
    {
        BulletData? data = _pool.Take(bulletId, out BulletData? predecessor);
        data?.Clear();
        data ??= _factory.GetBulletConfig(bulletId)?.Clone();
        // In the order of their ids they move and hit.
        data?.Id = predecessor?.Id ?? _bulletId++;
        return data;
    }
}
