using System.Numerics;
using ClientOnly.Movement;

namespace ClientOnly.Bullet.View;

/// <summary>Flies an arc of its own to where the target stood, and waits there for the battle.</summary>
public sealed class BulletParabolaLineView(string assetName, Transform parent) : BulletBaseView(assetName, parent)
{
    private static readonly fix LeastDistance = (fix)1 / 100;

    private readonly Parabola _parabola = new();
    private float _elapse, _offsetMove;
    private bool _hasArc;

    public override void Init(BulletData bulletData, BulletBase bulletBase)
    {
        base.Init(bulletData, bulletBase);
        _elapse = 0f;
        _hasArc = bulletData.Target != null;
        if (bulletData.Target is not { } target)
            return;
        fix3 way = target.Position - bulletData.Position;
        way.y = fix.Zero;
        fix distance = way.length;
        if (distance == fix.Zero)
            distance = LeastDistance;
        BulletData.ParabolaParam shape = bulletData.ParabolaParams;
        if (bulletData.Speed > fix.Zero)
            _offsetMove = fix.One / (distance / bulletData.Speed * shape.BulletSpeedFactor);
        _parabola.Reset(bulletData.Position.ToFloatVec(), target.Position.ToFloatVec(), shape.XPersent, shape.Height);
    }

    public override void Update(float dt)
    {
        if (!_hasArc)
            return;
        _elapse += dt;
        Vector3 point = _parabola.GetPoint(_elapse * _offsetMove), way = point - Position;
        if (way.X != 0f || way.Z != 0f)
            LookAlong(way);
        Position = point;
    }
}
