namespace CSCommon.Bullet;

/// <summary>Hands out the records of flights and keeps those that are over, each for the next bullet of its kind.</summary>
public class BulletManager
{
    private const int FirstId = 1000;

    private readonly BulletFactory _factory = new();
    private readonly RecordPool<int, BulletData> _pool = new(data => data.SerialNumber);
    private int _bulletId = FirstId;

    /// <returns>None for a bullet that the table lacks.</returns>
    public BulletData? AddBullet(int bulletId) => CreateBulletData(bulletId);

    public void RemoveBullet(BulletData data) => _pool.End(data);

    public void FreeEnded() => _pool.FreeEnded();

    /// <summary>The rows that were read stay.</summary>
    public void Clear()
    {
        _bulletId = FirstId;
        _pool.Clear();
    }

    private BulletData? CreateBulletData(int bulletId)
    {
        if (_pool.Take(bulletId) is { } data)
        {
            data.Clear();
            return data;
        }
        if (_factory.GetBulletConfig(bulletId) is not { } config)
            return null;
        config.Id = _bulletId++;
        return config.Clone();
    }
}
