using System.Numerics;

namespace ClientOnly.Bullet.View;

/// <summary>Turns to where it flies.</summary>
public sealed class BulletFollowView(string assetName, Transform parent) : BulletBaseView(assetName, parent)
{
    private const float LeastTurn = 0.01f;

    public override void Update(float dt)
    {
        SyncPosition(dt);
        Vector3 way = Data.Position.ToFloatVec() - Position;
        if (!Data.IgnoreRotation && !Data.IsDie && MathF.Abs(way.Z) >= LeastTurn)
            LookAlong(way);
    }
}
