using CSCommon.Fight;
using CSCommon.Role.Data;

namespace CSCommon.Bullet.Data;

/// <summary>A bullet in flight, with attack numbers of its own. The kinds differ in their way.</summary>
// TODO bullets
public abstract class BulletBase : FightDamage
{
    /// <summary>The record of this flight.</summary>
    public BulletData Data { get; protected set; } = null!;

    /// <summary>Units hit since the last reset; they are not hit again.</summary>
    public List<RoleData> HitTargets { get; } = [];

    /// <summary>Hits of the whole flight.</summary>
    public int HitCount { get; set; }

    public fix Elapse { get; set; }
    public fix RadiusIncMul { get; set; }
    public fix LifetimeIncMul { get; set; }
    public fix Radius => Increase(Data.Radius, RadiusIncMul);
    public fix Lifetime => Increase(Data.LifeTime, LifetimeIncMul);

    private static fix Increase(fix value, fix share) => share != fix.Zero ? value * (fix.One + share) : value;
}
