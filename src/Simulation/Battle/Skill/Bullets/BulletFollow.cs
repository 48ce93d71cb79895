namespace CSCommon.Bullet.Data;

/// <summary>Flies after its target, or to where that died. Without one it flies straight ahead.</summary>
public sealed class BulletFollow : MovingBullet
{
    private bool _isContact;
    private bool _isTargetDead;
    private fix3 _destination;

    /// <summary>On its way it hits only when it has a life time.</summary>
    public override bool CanAttack => base.CanAttack && (Data.FinishByLifeTime || _isContact);

    public override void Clear()
    {
        base.Clear();
        _isContact = false;
        _isTargetDead = false;
        _destination = fix3.zero;
    }

    public override void Init(BulletData bullet, BulletProxy proxy)
    {
        base.Init(bullet, proxy);
        if (bullet.Target == null)
            SetOut(FreeDistance);
    }

    public override bool EnterFrame(fix dt)
    {
        if (base.EnterFrame(dt))
            return true;
        return Data.Target is { } target ? FollowTarget(target, dt) : FlyStraight();
    }

    // A piercing bullet goes on following after it has reached its target.
    private bool FollowTarget(RoleData target, fix dt)
    {
        if (Data.IsPiercing || !_isContact)
        {
            if (!_isTargetDead)
            {
                _isTargetDead = target.IsDead;
                _destination = target.Position;
            }
            if (!FlyTo(_destination, dt))
                return false;
            _isContact = true;
        }
        return !Data.FinishByLifeTime;
    }
}
