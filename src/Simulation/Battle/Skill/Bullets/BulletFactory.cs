namespace CSCommon.Bullet;

/// <summary>Reads the bullet table.</summary>
public class BulletFactory
{
    private readonly DesignTable<BulletData> _bulletConfig = new("Bullet", BulletData.Columns, cells => new BulletData(cells));

    public BulletFactory() => ReadBulletConfig();

    public void ReadBulletConfig() => _bulletConfig.Load();

    /// <summary>The table's own record, to be copied. None for a row that is missing or can't be read.</summary>
    public BulletData? GetBulletConfig(int id)
    {
        if (!_bulletConfig.Contains(id))
            Log.Error("客户端技能配置表没有这个 子弹 配置， id: " + id);
        return _bulletConfig.Get(id);
    }
}
