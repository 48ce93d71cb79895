namespace CSCommon.Bullet.Data;

/// <summary>
/// A bullet in flight, with attack numbers of its own. The kinds differ in their way, and in when they may hit; this one
/// stays where it is.
/// </summary>
public class BulletBase : FightDamage
{
    private fix _attackElapse;

    /// <summary>The record of this flight.</summary>
    public BulletData Data { get; private set; } = null!;

    /// <summary>Units hit since the last reset; they are not hit again.</summary>
    public List<RoleData> HitTargets { get; } = [];

    /// <summary>Hits of the whole flight.</summary>
    public int HitCount { get; set; }

    public fix Elapse { get; set; }

    // Shares that rogue-like abilities add.
    public fix RadiusIncMul { get; set; }
    public fix LifetimeIncMul { get; set; }

    public fix Radius => Increase(Data.Radius, RadiusIncMul);
    public fix Lifetime => Increase(Data.LifeTime, LifetimeIncMul);

    /// <summary>Asked once a frame, after the move.</summary>
    public virtual bool CanAttack => _attackElapse >= Data.AttackInterval;

    public virtual void Clear()
    {
        HitTargets.Clear();
        HitCount = 0;
        Elapse = fix.Zero;
        RadiusIncMul = fix.Zero;
        LifetimeIncMul = fix.Zero;
    }

    /// <summary>Begins the flight that the record describes. The first attempt to hit need not wait.</summary>
    public virtual void Init(BulletData bullet, BulletProxy proxy)
    {
        Data = bullet;
        _attackElapse = bullet.AttackInterval;
    }

    /// <returns>Whether the flight is over.</returns>
    public virtual bool EnterFrame(fix dt)
    {
        Elapse += dt;
        if (Data.AttackInterval > fix.Zero)
            _attackElapse += dt;
        return Data.Owner.IsDead || (Data.FinishByLifeTime && Elapse >= Lifetime);
    }

    /// <summary>With an interval, the next attempt may hit the same units again.</summary>
    public void ResetAttackInterval()
    {
        if (Data.AttackInterval == fix.Zero)
            return;
        _attackElapse = fix.Zero;
        HitTargets.Clear();
    }

    private static fix Increase(fix value, fix share) => share != fix.Zero ? value * (fix.One + share) : value;
}
