namespace CSCommon.Bullet.Data;

/// <summary>Flies an arc to where its target stood, and hits there. Neither its owner's death nor a life time ends it.</summary>
public sealed class BulletParabolaLine : BulletBase
{
    private static readonly fix ShortestDistance = (fix)1 / 100;

    private readonly Parabola _parabola = new();
    private fix _duration;
    private fix _offsetMove;

    public override bool CanAttack => Elapse >= _duration;

    public override void Clear()
    {
        base.Clear();
        _duration = fix.Zero;
        _offsetMove = fix.Zero;
    }

    public override void Init(BulletData bullet, BulletProxy proxy)
    {
        base.Init(bullet, proxy);
        if (bullet.Target is not { } target)
            return;
        fix distance = (target.Position - bullet.Position).length;
        BulletData.ParabolaParam shape = Shape(bullet.TypeParams!, proxy);
        bullet.ParabolaParams = shape;
        if (distance == fix.Zero)
            distance = ShortestDistance;
        if (bullet.Speed > fix.Zero)
        {
            _duration = distance / bullet.Speed * shape.BulletSpeedFactor;
            _offsetMove = fix.One / _duration;
        }
        _parabola.Reset(bullet.Position, target.Position, shape.XPersent, shape.Height);
        bullet.TargetPosition = target.Position;
    }

    public override bool EnterFrame(fix dt)
    {
        base.EnterFrame(dt);
        if (_duration == fix.Zero)
            return true;
        Data.Position = _parabola.GetPoint(Elapse * _offsetMove);
        return _duration < Elapse;
    }

    private static BulletData.ParabolaParam Shape(fix[] values, BulletProxy proxy) => values[0] == fix.One
        ? new BulletData.ParabolaParam
        {
            BulletSpeedFactor = proxy.Random.NextFix(values[1], values[2]),
            XPersent = proxy.Random.NextFix(values[3], values[4]),
            Height = proxy.Random.NextFix(values[5], values[6]),
        }
        : new BulletData.ParabolaParam { BulletSpeedFactor = values[1], XPersent = values[2], Height = values[3] };
}
