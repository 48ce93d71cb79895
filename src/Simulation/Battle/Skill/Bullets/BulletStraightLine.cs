namespace CSCommon.Bullet.Data;

/// <summary>Flies along its rotation. A target only says how far, and to a piercing bullet not even that.</summary>
public sealed class BulletStraightLine : MovingBullet
{
    public override void Init(BulletData bullet, BulletProxy proxy)
    {
        base.Init(bullet, proxy);
        SetOut(bullet.Target is { } target && !bullet.IsPiercing ? (target.Position - bullet.Position).length : FreeDistance);
    }

    public override bool EnterFrame(fix dt) => base.EnterFrame(dt) || FlyStraight();
}
