using CSCommon.Bullet.Data;

namespace CSCommon.Bullet;

// TODO bullets
public class BulletManager
{
    public BulletData? AddBullet(int bulletId) => null;

    public void RemoveBullet(BulletData data)
    {
    }

    public void Clear()
    {
    }
}
