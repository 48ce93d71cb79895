namespace ClientOnly.Bullet.View;

public sealed class BulletStraightLineView(string assetName, Transform parent) : BulletBaseView(assetName, parent)
{
    public override void Update(float dt) => SyncPosition(dt);
}
