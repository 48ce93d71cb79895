namespace CSCommon.GroupAdapter.Data;

public abstract partial class GroupData
{
    public bool IsFarAwayTarget(GroupData? target, fix distance)
    {
        if (target == null || target.IsDead || target.IsStealth)
            return true;
        fix reach = distance + target.AttackRadius;
        return reach * reach < (Position - target.Position).lengthSquared;
    }

    public bool IsFarAwayTarget(fix distance) => IsFarAwayTarget(Target, distance);

    public MotionProxy.MotionParams Move(MotionProxy motion, fix3 destination, Action<bool, IMovable>? moveEndCallback)
    {
        _motionParams.Clear();
        _motionParams.Source = this;
        _motionParams.Destination = destination;
        _motionParams.EndCallback = moveEndCallback;
        _motionParams.Pattern = Pattern.Destination;
        _motionParams.Ease = Ease.None;
        fix3 way = destination - Position;
        Rotation = fix.Atan2(way.z, way.x);
        motion.Move(_motionParams);
        return _motionParams;
    }

    /// <summary>Moves on in a direction until somebody stops it.</summary>
    public MotionProxy.MotionParams Move(MotionProxy motion, fix angle, fix3 direction)
    {
        _motionParams.Clear();
        _motionParams.Source = this;
        _motionParams.Angle = angle;
        _motionParams.Direction = direction;
        _motionParams.Pattern = Pattern.Direction;
        _motionParams.Ease = Ease.None;
        _motionParams.Duration = fix.MaxValue;
        Rotation = angle;
        motion.Move(_motionParams);
        return _motionParams;
    }

    /// <summary>A straight push over a distance in a time.</summary>
    public MotionProxy.MotionParams Move(
        MotionProxy motion, fix duration, fix3 direction, fix distance, Action<bool, IMovable>? moveEndCallback)
    {
        _motionParams.Clear();
        _motionParams.Source = this;
        _motionParams.Duration = duration;
        _motionParams.Pattern = Pattern.Straight;
        _motionParams.Ease = Ease.In;
        _motionParams.Direction = direction;
        _motionParams.Distance = distance;
        _motionParams.EndCallback = moveEndCallback;
        Rotation = fix.Atan2(direction.z, direction.x);
        motion.Move(_motionParams);
        return _motionParams;
    }

    public void StopMove(MotionProxy motion) => motion.Stop(this);
}
