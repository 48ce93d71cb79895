/*
 * Turns the time a movement has run into a new position of its source. Update adds the frame's
 * time and calls HandleMotionPattern, which waits out the delay, queues the source for
 * PositionChanged and picks the pattern; true makes Update complete the movement. Straight and
 * parabola compute the place from the elapsed time, so a shift from elsewhere is overwritten;
 * direction, curve, chase and destination step on from the current position and keep it.
 */
namespace CSCommon.Motion;

// The patterns. Products stand in the grouping of the rules: each one cuts off bits.
public partial class MotionHandler
{
    /// <summary>The exponent of both eases.</summary>
    private static readonly fix Power = 3;

    /// <summary>Whether the movement has reached its end.</summary>
    private bool HandleMotionPattern(fix dt, MovementData data, Queue<IMovable> activeObjects)
    {
        MotionProxy.MotionParams movement = data.MovementParams;
        if (data.Elapse < movement.Delay)
            return false;

        // Queued before the step, so the frame that ends a movement is reported too.
        activeObjects.Enqueue(movement.Source);
        // After a delay the start position is taken only here, whereas a parabola's arc was
        // already laid out in Move.
        if (!data.IsStart)
            Begin(data);

        fix elapse = data.Elapse - movement.Delay;
        switch (movement.Pattern)
        {
            // Has no end of its own, like the orbit: it runs until it is stopped, replaced or
            // cleared.
            case Pattern.Direction:
                MoveByDirection(dt, data);
                return false;
            case Pattern.Straight:
                return StraightLineHandler(data, elapse);
            case Pattern.Curve:
                return CurveLineHandler(dt, elapse, movement);
            case Pattern.Chase:
                return ChaseHandler(dt, elapse, movement);
            case Pattern.Satellite:
                SatelliteHandler(dt, data);
                return false;
            case Pattern.Destination:
                return DestinationHandler(dt, movement);
            case Pattern.Parabola:
                return ParabolaHandler(elapse, data);
            default:
                return true;
        }
    }

    /// <summary>
    /// Only direction and destination movements come through here; the other patterns may cross the
    /// border.
    /// </summary>
    private fix3 Clamp(fix3 position, IMovable movable) => mapProxy.Manager.Current.Clamp(position, movable.Radius);

    private void MoveByDirection(fix dt, MovementData data)
    {
        IMovable source = data.MovementParams.Source;
        fix3 direction = data.MovementParams.Direction;
        fix way = dt * source.Speed;
        source.Position = Clamp(source.Position + new fix3(direction.x * way, fix.Zero, direction.z * way), source);
    }

    private static bool StraightLineHandler(MovementData data, fix elapse)
    {
        MotionProxy.MotionParams movement = data.MovementParams;
        // Ends before the division, leaving the source where it stands.
        if (movement.Duration == fix.Zero)
            return true;

        // Halfway, Out has covered 1 - 0.5³ = 0.875 of the distance and In 0.125.
        fix t = fixMath.min(elapse / movement.Duration, fix.One);
        if (movement.Ease == Ease.Out)
            t = fix.One - fix.Pow(fix.One - t, Power);
        else if (movement.Ease == Ease.In)
            t = fix.Pow(t, Power);
        movement.Source.Position = data.StartPosition + movement.Direction * (t * movement.Distance);
        return t >= fix.One;
    }

    private static bool CurveLineHandler(fix dt, fix elapse, MotionProxy.MotionParams movement)
    {
        IMovable source = movement.Source;
        fix3 position = source.Position;
        fix3 way = movement.Destination - position;

        fix3 drift = default;
        if (movement.DeflectionStrength != fix.Zero)
        {
            // The strength decays in the handler's own copy, not the caller's record: 10 with
            // attenuation 0.5 loses 0.5 in 0.1 seconds. The floor of zero keeps the drift from
            // reversing.
            fix lost = dt * (movement.DeflectionStrength * movement.DeflectionAttenuation);
            movement.DeflectionStrength = fixMath.max(movement.DeflectionStrength - lost, fix.Zero);
            drift = movement.DeflectionDirection * movement.DeflectionStrength;
        }

        // Grows with the cube of time, a chase with its square: speed 5 and acceleration 2 give 21
        // here after two seconds, 13 there.
        fix speed = source.Speed + ((elapse * elapse) * elapse) * movement.Acceleration;
        fix3 step = (way.normalized * speed + drift) * dt;
        // Compares lengths only, drift included; a source already at the destination arrives at
        // once.
        bool arrives = step.lengthSquared >= way.lengthSquared;
        source.Position = arrives ? movement.Destination : position + step;
        return arrives;
    }

    private static bool ChaseHandler(fix dt, fix elapse, MotionProxy.MotionParams movement)
    {
        IMovable source = movement.Source;
        fix3 position = source.Position;
        fix3 target = movement.Target!.Position;
        fix3 way = target - position;
        // Height counts neither for the distance nor the step, but a catch takes over the target's
        // height.
        way.y = fix.Zero;

        fix speed = source.Speed + (elapse * elapse) * movement.Acceleration;
        fix3 step = (way.normalized * speed) * dt;
        bool catches = step.lengthSquared >= way.lengthSquared;
        source.Position = catches ? target : position + step;
        // Without AutoStop the source goes on following its target after the catch.
        return catches && movement.AutoStop;
    }

    private static void SatelliteHandler(fix dt, MovementData data)
    {
        MotionProxy.MotionParams movement = data.MovementParams;
        // The angle starts at zero, on the target's positive x side.
        data.Radians += dt * movement.AngularSpeed;
        fix3 target = movement.Target!.Position;
        movement.Source.Position = new fix3(
            target.x + movement.Distance * fixMath.cos(data.Radians),
            target.y,
            target.z + movement.Distance * fixMath.sin(data.Radians));
    }

    private bool DestinationHandler(fix dt, MotionProxy.MotionParams movement)
    {
        IMovable source = movement.Source;
        fix3 position = source.Position;
        fix3 way = movement.Destination - position;
        way.y = fix.Zero;

        fix step = dt * source.Speed;
        // Squares spare a root: a step of 3 with 2 left (9 >= 4) lands exactly on the destination,
        // unclamped.
        if (step * step >= way.lengthSquared)
        {
            source.Position = movement.Destination;
            return true;
        }
        position += way.normalized * step;
        source.Position = source.IgnoreMapLimit ? position : Clamp(position, source);
        return false;
    }

    private static bool ParabolaHandler(fix elapse, MovementData data)
    {
        // Capped, so a late last frame still asks for the arc's end: 2.1 of 2 seconds gives 1.
        fix t = fixMath.min(elapse / data.MovementParams.Duration, fix.One);
        data.MovementParams.Source.Position = data.Parabola.GetPoint(t);
        return t >= fix.One;
    }
}
