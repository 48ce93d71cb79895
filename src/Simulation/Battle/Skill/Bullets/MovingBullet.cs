namespace CSCommon.Bullet.Data;

/// <summary>The two ways that most kinds share: straight ahead, and towards a point.</summary>
public abstract class MovingBullet : BulletBase
{
    private fix3 _direction;
    private fix3 _startPoint;
    private fix _duration;
    private fix _distance;

    public override void Clear()
    {
        base.Clear();
        _direction = fix3.zero;
        _startPoint = fix3.zero;
        _duration = fix.Zero;
        _distance = fix.Zero;
    }

    /// <summary>How far a bullet flies that has nobody to fly to.</summary>
    protected fix FreeDistance => Data.Skill.FreeHitPos > fix.Zero ? Data.Skill.FreeHitPos : Data.Skill.Distance;

    /// <summary>Sets out from here along the bullet's rotation.</summary>
    protected void SetOut(fix distance)
    {
        _direction = new fix3(fixMath.cos(Data.Rotation), fix.Zero, fixMath.sin(Data.Rotation));
        _startPoint = Data.Position;
        _distance = distance;
        if (Data.Speed > fix.Zero)
            _duration = distance / Data.Speed;
    }

    /// <returns>Whether the flight is over; a bullet with a life time waits at the end of its way.</returns>
    protected bool FlyStraight()
    {
        if (_duration != fix.Zero)
        {
            fix share = fixMath.min(Elapse / _duration, fix.One);
            Data.Position = _startPoint + _direction * _distance * share;
            if (share < fix.One)
                return false;
        }
        return !Data.FinishByLifeTime;
    }

    /// <returns>Whether the bullet has arrived.</returns>
    protected bool FlyTo(fix3 destination, fix dt)
    {
        fix3 way = destination - Data.Position;
        way.y = fix.Zero;
        fix step = dt * Data.Speed;
        if (step * step < way.lengthSquared)
        {
            Data.Position += way.normalized * step;
            return false;
        }
        Data.Position = destination;
        return true;
    }
}
